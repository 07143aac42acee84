/*
 * Joins two synced stores, the chat's own mode and the user's last choice, into one mode and one
 * setter.
 */
import { chatApprovalModeStore } from "#shared/desktop/computer-access/chatChoices.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import { DEFAULT_APPROVAL_MODE, type ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { lastApprovalModeStore } from "./approvalModeStores.ts"

export interface ApprovalModeChoice {
  readonly mode: ApprovalMode
  readonly select: (mode: ApprovalMode) => void
}

/** How freely the assistant changes files in a chat. A new one goes by the last choice. */
export function useApprovalMode(chat: ChatReference): ApprovalModeChoice {
  const { user } = useAuthenticatedSession().session
  const last = useLocalSyncedStore(lastApprovalModeStore, user.id)
  const ofChat = useLocalSyncedStore(chatApprovalModeStore, user.id, chat)
  // Reading stores nothing: a chat without its own mode follows the last choice, even when that
  // changes later, and takes the default if there is none.
  return {
    mode: ofChat.value ?? last.value ?? DEFAULT_APPROVAL_MODE,
    select: useSivoStableCallback((mode: ApprovalMode) => {
      // Both are written: the chat's own value would hide a change of the last one, and the last
      // one serves chats that have none.
      ofChat.setItem(mode)
      last.setItem(mode)
    })
  }
}
