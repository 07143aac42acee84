/** Why a call's changes were not made. */
export const CHANGE_SET_FAILURE_CODES = {
  refused: "changes_refused",
  awaitingApproval: "awaiting_approval",
  needsApproval: "approval_needed",
  undecided: "changes_undecided",
  conflict: "changes_conflict",
  noSpace: "no_space",
  notApplied: "changes_not_applied"
} as const
