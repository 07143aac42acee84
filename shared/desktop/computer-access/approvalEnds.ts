import type { ApprovalOptionId } from "./ApprovalPrompt.ts"

/** What became of a question, for those who look after the service. */
export const APPROVAL_ENDS = {
  allowedOnce: "allowed_once",
  allowedForChat: "allowed_for_chat",
  allowedForProject: "allowed_for_project",
  refused: "refused",
  refusedWithWords: "refused_with_words"
} as const
export type ApprovalEnd = (typeof APPROVAL_ENDS)[keyof typeof APPROVAL_ENDS]

export function toApprovalEnd({
  optionId,
  hasWords
}: {
  readonly optionId: ApprovalOptionId
  /** The person wrote why not. */
  readonly hasWords: boolean
}): ApprovalEnd {
  switch (optionId) {
    case "allow_once":
      return APPROVAL_ENDS.allowedOnce
    case "allow_for_chat":
      return APPROVAL_ENDS.allowedForChat
    case "allow_for_project":
      return APPROVAL_ENDS.allowedForProject
    default:
      return hasWords ? APPROVAL_ENDS.refusedWithWords : APPROVAL_ENDS.refused
  }
}
