/*
 * Copies the approval mode and the read scope of a draft to its new chat, under the signed-in
 * user's id. Copying happens at once, while the draft's values stay until the returned function is
 * called, so a caller whose move fails can try again without losing them.
 */
import {
  chatApprovalModeStore,
  chatReadsOnlySharedStore,
  type ScopeOfChoice
} from "#shared/desktop/computer-access/chatChoices.ts"
import type { LocalSyncedStoreDefinition } from "#shared/desktop/synced-store/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { USER_SESSION_QUERY_KEY } from "../../../service/account/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** What was chosen for a draft holds for the chat that it becomes. Gives what forgets the draft's choices. */
export function takeChoicesAlong(draftKey: string, chatId: string): () => void {
  const userId = queryClient.getQueryData(USER_SESSION_QUERY_KEY)?.user.id
  if (userId === undefined) return () => {}
  const copy = <Value>(choice: LocalSyncedStoreDefinition<Value, ScopeOfChoice>): (() => void) => {
    const ofDraft = getLocalSyncedStore(choice, userId, { draftKey })
    const ofChat = getLocalSyncedStore(choice, userId, { chatId })
    const chosen = ofDraft.getItem()
    // A value other than the default already set for the chat wins over the draft's.
    const isNew = ofChat.getItem() === choice.defaultValue
    if (isNew && chosen !== choice.defaultValue) ofChat.setItem(chosen)
    return ofDraft.removeItem
  }
  const forgets = [copy(chatApprovalModeStore), copy(chatReadsOnlySharedStore)]
  return () => forgets.forEach((forget) => forget())
}
