/*
 * Turns a decision that stops a change set into an outcome for the host and a code and message for
 * the assistant. The outcome is "refused" except while the user is still being asked. toFailure
 * then packs the code and message as the failed result of a tool.
 */
import {
  encodeFileToolFailure,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import type { ChangeSetOutcome } from "#shared/desktop/files-layer/messages.ts"
import {
  CHANGE_SET_FAILURE_CODES,
  type ChangeSetDecision,
  describeRejection
} from "../../folder-rules/index.ts"

const NOTHING_CHANGED = "Nothing changed on the user's computer."

/** Why a change set is not applied: for the host, and for the assistant. */
export interface Refusal {
  readonly outcome: ChangeSetOutcome
  readonly code: string
  readonly message: string
}

/**
 * Leaves out the decisions that let the changes through, so passing an approval to describeRefusal
 * doesn't compile.
 */
export type RefusingDecision = Exclude<
  ChangeSetDecision,
  "apply" | { readonly type: "approved" | "approved_for_chat" | "approved_for_project" }
>

/**
 * The plain string and null cases have to be settled before the switch, which reads
 * `decision.type`.
 */
export function describeRefusal(decision: RefusingDecision | "failed" | null): Refusal {
  const { refused, awaitingApproval, needsApproval, undecided } = CHANGE_SET_FAILURE_CODES
  if (decision === null || decision === "failed") {
    return {
      outcome: "refused",
      code: undecided,
      message: `The user couldn't be asked about these changes. ${NOTHING_CHANGED} Try again in a new call; if it happens again, tell the user.`
    }
  }
  if (decision === "refuse") {
    return { outcome: "refused", code: refused, message: describeRejection("") }
  }
  switch (decision.type) {
    case "rejected":
      return { outcome: "refused", code: refused, message: describeRejection(decision.words) }
    case "awaiting_approval":
      return {
        outcome: "awaiting_approval",
        code: awaitingApproval,
        message: `Oska is asking the user to approve these changes. ${NOTHING_CHANGED} End your turn here: the call runs again when they have answered.`
      }
    // Has the same code as the default branch, so only the message tells the assistant which of
    // the two it met.
    case "inside_program":
      return {
        outcome: "refused",
        code: needsApproval,
        message: `These changes need the user's approval, for which a program can't wait. ${NOTHING_CHANGED} Make them with a tool call of their own.`
      }
    case "oska_data_refused":
      return {
        outcome: "refused",
        code: refused,
        message: `\`${decision.mountPath}\` holds Oska's own data, which you can't change. ${NOTHING_CHANGED} Don't try again.`
      }
    case "read_only_refused":
      return {
        outcome: "refused",
        code: refused,
        message: `The user lets you read \`${decision.mountPath}\`, and not change it. ${NOTHING_CHANGED} Tell the user if the task needs it.`
      }
    // The protected changes differ from the approved ones.
    default:
      // Any type without a case of its own lands here, so one added to ChangeSetDecision would get
      // this message without a compile error.
      return {
        outcome: "refused",
        code: needsApproval,
        message: `These are not the changes of protected files that the user approved. ${NOTHING_CHANGED} Make the call again to ask the user.`
      }
  }
}

/**
 * The outcome is not part of the result; a caller that has to report it must take it from the
 * Refusal.
 */
export function toFailure({ code, message }: Refusal, tool: string): FileToolResult {
  return encodeFileToolFailure({ code, message, details: { tool } })
}
