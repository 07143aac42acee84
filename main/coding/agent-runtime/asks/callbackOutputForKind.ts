/*
 * Translates the user's answer into the output that the runtime expects for a callback. The kind
 * is matched first and then the shape of the answer; a mismatch throws, so no half-fitting output
 * is returned.
 */
import {
  AppServerApprovalDecisionSchema,
  type AppServerCallbackOutput
} from "#shared/desktop/agent-runtime/callbacks.ts"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"

/** The user's answer in the runtime's words. Fails when it answers something else. */
export function callbackOutputForKind(
  kind: string,
  answer: CallbackAnswer
): AppServerCallbackOutput {
  if (kind === "approval") return approvalOutput(answer)
  // Every kind but "approval" is handled as questions from here on.
  if (!("answers" in answer)) throw new Error("User-input callback requires question answers")
  // Typed text wins and keeps its spaces. If it is blank, the selected labels are used: " " with A
  // and B gives "A, B", and with none selected an empty answer.
  return {
    type: "user_input",
    result: {
      answers: answer.answers.map(({ question, answer: typed, selected = [] }) => ({
        question,
        answer: typed.trim() ? typed : selected.join(", "),
        isOther: false
      })),
      cancelled: answer.canceled
    }
  }
}

function approvalOutput(answer: CallbackAnswer): AppServerCallbackOutput {
  if ("optionId" in answer) {
    // An option id has to be one of the runtime's own decisions, whether or not it was offered.
    const decision = AppServerApprovalDecisionSchema.safeParse(answer.optionId).data
    if (!decision) throw new Error(`Unknown permission option: ${answer.optionId}`)
    return { type: "approval", decision: { type: decision } }
  }
  if (!("confirmed" in answer)) throw new Error("Approval callback requires a permission result")
  if (answer.confirmed) return { type: "approval", decision: { type: "approve" } }
  return {
    type: "approval",
    decision: { type: "deny" },
    ...(answer.reason && { feedback: answer.reason })
  }
}
