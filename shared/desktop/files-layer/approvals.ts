/** How much of what the assistant does in a chat the user wants to be asked about. */
export const APPROVAL_MODES = {
  askAlways: "ask_always",
  acceptEdits: "accept_edits",
  acceptAll: "accept_all"
} as const
export type ApprovalMode = (typeof APPROVAL_MODES)[keyof typeof APPROVAL_MODES]
export const DEFAULT_APPROVAL_MODE: ApprovalMode = APPROVAL_MODES.acceptEdits

/** What the user has set for a folder, whatever the chat. */
export const FOLDER_TIERS = {
  readOnly: "read_only",
  autoApprove: "auto_approve",
  ask: "ask"
} as const
export type FolderTier = (typeof FOLDER_TIERS)[keyof typeof FOLDER_TIERS]
