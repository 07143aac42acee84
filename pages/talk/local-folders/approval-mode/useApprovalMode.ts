import { DEFAULT_APPROVAL_MODE, type ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { chatApprovalModeStore, lastApprovalModeStore } from "./approvalModeStores.ts"

export interface ApprovalModeChoice {
  readonly mode: ApprovalMode
  readonly select: (mode: ApprovalMode) => void
}

/** How freely the assistant changes files in a chat. A new chat has no id, and goes by the last choice. */
export function useApprovalMode(chatId: string | null): ApprovalModeChoice {
  const { user } = useAuthenticatedSession().session
  const last = useLocalSyncedStore(lastApprovalModeStore, user.id)
  const ofChat = useLocalSyncedStore(chatApprovalModeStore, chatId ?? "new chat")
  const own = chatId === null ? null : ofChat
  return {
    mode: own?.value ?? last.value ?? DEFAULT_APPROVAL_MODE,
    select: useSivoStableCallback((mode: ApprovalMode) => {
      own?.setItem(mode)
      last.setItem(mode)
    })
  }
}
