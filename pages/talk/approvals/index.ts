export { ChatApprovals, PendingApproval } from "./lateApprovals.ts"
export { useCloseChatApprovalPrompts } from "./prompts/useCloseChatApprovalPrompts.ts"
export { useIsWaitingForDesktopApproval } from "./prompts/useIsWaitingForDesktopApproval.ts"
export { ChangeLine } from "./words/ChangeLine.tsx"
