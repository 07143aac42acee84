import {
  chatApprovalModeStore,
  isApprovalMode
} from "#shared/desktop/computer-access/chatChoices.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import { DEFAULT_APPROVAL_MODE, type ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"

/** What somebody has chosen last, in whichever chat. Nobody else gets it: it may be to ask nothing. */
export const lastApprovalModeStore = defineLocalSyncedStore<ApprovalMode | null, readonly [string]>(
  {
    key: "last-approval-mode",
    scopeKey: (userId) => userId,
    defaultValue: null,
    isValue: isApprovalMode
  }
)

/** What counts for a question. It stays the chat's, whatever is chosen elsewhere later. */
export function settleApprovalMode(userId: string, chat: ChatReference): ApprovalMode {
  const ofChat = getLocalSyncedStore(chatApprovalModeStore, userId, chat)
  const chosen = ofChat.getItem()
  if (chosen) return chosen
  const last = getLocalSyncedStore(lastApprovalModeStore, userId).getItem()
  const mode = last ?? DEFAULT_APPROVAL_MODE
  ofChat.setItem(mode)
  return mode
}
