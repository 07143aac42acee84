import { chatReadsOnlySharedStore } from "#shared/desktop/computer-access/chatChoices.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { ReadScope } from "#shared/desktop/files-layer/readScopes.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { ipc } from "../../../base/rpc/index.ts"
import { useFolderSettings } from "../../../parts/folder-settings/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

export interface ReadScopeChoice {
  /** In all chats. */
  readonly ofSettings: ReadScope
  /** This chat has no more than the folders that are shared. */
  readonly isNarrowed: boolean
  readonly narrow: (isNarrowed: boolean) => void
}

/** How far the assistant reads in a chat. Null until it is known. */
export function useReadScope(chat: ChatReference): ReadScopeChoice | null {
  const { user } = useAuthenticatedSession().session
  const { settings } = useFolderSettings(ipc)
  const { value, setItem } = useLocalSyncedStore(chatReadsOnlySharedStore, user.id, chat)
  return settings ? { ofSettings: settings.readScope, isNarrowed: value, narrow: setItem } : null
}
