import { APPROVAL_MODES, type ApprovalMode } from "../files-layer/approvals.ts"
import { defineLocalSyncedStore } from "../synced-store/index.ts"
import type { ChatReference } from "./ChatReference.ts"

// What a person has chosen for one chat. It holds nowhere else, and for nobody else.

export type ScopeOfChoice = readonly [userId: string, chat: ChatReference]

const scopeKey = (...[userId, chat]: ScopeOfChoice): string =>
  `${userId} ${"chatId" in chat ? chat.chatId : chat.draftKey}`

export const isApprovalMode = (stored: unknown): stored is ApprovalMode =>
  Object.values<unknown>(APPROVAL_MODES).includes(stored)

/** How freely the assistant changes files. Null before the first question. */
export const chatApprovalModeStore = defineLocalSyncedStore<ApprovalMode | null, ScopeOfChoice>({
  key: "chat-approval-mode",
  scopeKey,
  defaultValue: null,
  isValue: isApprovalMode
})

/** The assistant reads the folders that are shared and nothing else, whatever the settings let it read. */
export const chatReadsOnlySharedStore = defineLocalSyncedStore<boolean, ScopeOfChoice>({
  key: "chat-reads-only-shared",
  scopeKey,
  defaultValue: false,
  isValue: (stored) => typeof stored === "boolean"
})
