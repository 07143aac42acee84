import {
  APPROVAL_MODES,
  DEFAULT_APPROVAL_MODE,
  type ApprovalMode
} from "#shared/desktop/files-layer/approvals.ts"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"

const isApprovalMode = (stored: unknown): stored is ApprovalMode =>
  Object.values<unknown>(APPROVAL_MODES).includes(stored)

/** What somebody has chosen last, in whichever chat. Nobody else gets it: it may be to ask nothing. */
export const lastApprovalModeStore = defineLocalSyncedStore<ApprovalMode | null, readonly [string]>(
  {
    key: "last-approval-mode",
    scopeKey: (userId) => userId,
    defaultValue: null,
    isValue: isApprovalMode
  }
)

export const chatApprovalModeStore = defineLocalSyncedStore<ApprovalMode | null, readonly [string]>(
  {
    key: "chat-approval-mode",
    scopeKey: (chatId) => chatId,
    defaultValue: null,
    isValue: isApprovalMode
  }
)

/** Null as its id for a new chat. */
export function readApprovalMode(chatId: string | null, userId: string): ApprovalMode {
  return (
    (chatId === null ? null : getLocalSyncedStore(chatApprovalModeStore, chatId).getItem()) ??
    getLocalSyncedStore(lastApprovalModeStore, userId).getItem() ??
    DEFAULT_APPROVAL_MODE
  )
}
