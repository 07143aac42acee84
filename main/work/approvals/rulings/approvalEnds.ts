/*
 * Turns an answered approval into what diagnostics report: how it ended and how long the question
 * waited.
 */
import type { ApprovalDiagnostics } from "../../files-layer-host/index.ts"
import { type AnsweredRecord, isCovering, type OwnAnswer } from "../prompts/ApprovalRecord.ts"

/** What became of a question, for those who look after the service. */
export const APPROVAL_ENDS = {
  allowedOnce: "allowed_once",
  allowedForChat: "allowed_for_chat",
  allowedForProject: "allowed_for_project",
  refused: "refused",
  refusedWithWords: "refused_with_words"
} as const
type ApprovalEnd = (typeof APPROVAL_ENDS)[keyof typeof APPROVAL_ENDS]

export function toApprovalEnd({ optionId, words }: Omit<OwnAnswer, "answeredAt">): ApprovalEnd {
  switch (optionId) {
    case "allow_once":
      return APPROVAL_ENDS.allowedOnce
    case "allow_for_chat":
      return APPROVAL_ENDS.allowedForChat
    case "allow_for_project":
      return APPROVAL_ENDS.allowedForProject
    // Whatever is not one of the three options above counts as a refusal.
    default:
      return words === undefined ? APPROVAL_ENDS.refused : APPROVAL_ENDS.refusedWithWords
  }
}

export function describeApproval({ askedAt, answer }: AnsweredRecord): ApprovalDiagnostics {
  // A covering answer is told apart first, since toApprovalEnd reads an option that only the
  // user's own answers are sure to have. Asked at 1000 and answered at 4500 gives a wait of 3500.
  return {
    approvalEnd: isCovering(answer) ? APPROVAL_ENDS.allowedForChat : toApprovalEnd(answer),
    approvalWaitMs: answer.answeredAt - askedAt
  }
}
