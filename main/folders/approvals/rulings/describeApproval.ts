import { APPROVAL_ENDS, toApprovalEnd } from "#shared/desktop/computer-access/approvalEnds.ts"
import type { ApprovalDiagnostics } from "../../files-layer-host/index.ts"
import { type AnsweredRecord, isCovering } from "../prompts/ApprovalRecord.ts"

/** How a question ended, and how long that took, as the diagnostics of its call tell it. */
export function describeApproval({ askedAt, answer }: AnsweredRecord): ApprovalDiagnostics {
  return {
    approvalEnd: isCovering(answer)
      ? APPROVAL_ENDS.allowedForChat
      : toApprovalEnd({ optionId: answer.optionId, hasWords: answer.words !== undefined }),
    approvalWaitMs: answer.answeredAt - askedAt
  }
}
