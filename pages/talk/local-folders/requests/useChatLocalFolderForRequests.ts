import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useReportingLocalFolderApi } from "../desktop/usePageLocalFolderApi.ts"
import { getLocalFolderChat, keepNewChatFolders, type LocalFolderPlace } from "./draftFolders.ts"
import { readLocalFolderForRequest, type ComputerAccessPart } from "./readLocalFolderForRequest.ts"

export interface ChatLocalFolderOptions extends LocalFolderPlace {
  /** Whether the chat may have folders at all. */
  readonly isOffered: boolean
}

/** Gives what reads what the chat's next request says of this computer. */
export function useChatLocalFolderForRequests({
  isOffered,
  ...place
}: ChatLocalFolderOptions): () => Promise<ComputerAccessPart> {
  const { api, isUnasked } = useReportingLocalFolderApi(isOffered)
  return useSivoStableCallback(async () => {
    if (api) await keepNewChatFolders(api, place)
    const chat = getLocalFolderChat(place)
    return readLocalFolderForRequest({ api, isUnasked, chat, queryClient })
  })
}
