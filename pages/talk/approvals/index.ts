export { ChatApprovals, PendingApproval } from "./lateApprovals.ts"
export { awaitsDesktopApproval } from "./prompts/chatApprovalPrompts.ts"
export { useCloseChatApprovalPrompts } from "./prompts/useCloseChatApprovalPrompts.ts"
export { ChangeLine } from "./words/ChangeLine.tsx"
