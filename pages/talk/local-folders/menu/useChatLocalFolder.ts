/*
 * Connects a chat's place to the items of its composer. The desktop interface is fetched first,
 * because finding the chat for the place needs it, and both then go on to the shared hook. Without
 * an interface the result is null.
 */
import { useReportingLocalFolderApi } from "../desktop/usePageLocalFolderApi.ts"
import { useLocalFolderChat } from "../requests/draftFolders.ts"
import type { ChatLocalFolderOptions } from "../requests/useChatLocalFolderForRequests.ts"
import {
  useLocalFolderComposerItems,
  type LocalFolderComposerItems,
  type LocalFolderComposerItemsOptions
} from "./useLocalFolderComposerItems.tsx"
import { useMarkLocalFolderIntroSeen } from "./useLocalFolderIntro.tsx"

/** What the composer of a chat offers of the folders that it may work in. */
export function useChatLocalFolder({
  isOffered,
  hasComputerCall,
  ...place
}: ChatLocalFolderOptions &
  Pick<LocalFolderComposerItemsOptions, "hasComputerCall">): LocalFolderComposerItems | null {
  const { api } = useReportingLocalFolderApi(isOffered)
  return useLocalFolderComposerItems({
    api,
    chat: useLocalFolderChat(api, place),
    hasComputerCall,
    onViewed: useMarkLocalFolderIntroSeen(),
    // Nothing is left to do: the new list is in the query cache before this is called.
    onPicked: () => {}
  })
}
