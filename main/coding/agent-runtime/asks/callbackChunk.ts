/*
 * Makes the chunk that presents a callback: what is asked, and how it stands. The kind of detail
 * picks the name and the input, while the result is worked out the same way for each kind. Reading
 * goes from state to result, and the stored output is parsed only once it is known to be an answer
 * that wasn't dismissed.
 */
import {
  ApprovalCallbackOutputSchema,
  UserQuestionOutputSchema
} from "#shared/desktop/agent-runtime/callbacks.ts"
import type { CallbackAnswer, PermissionRequest } from "#shared/service/code/callbacks.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import type { AppServerPublicCallback } from "../replica/ReplicaState.ts"
import { isQuestionCanceledOutput } from "./pendingAskOutcome.ts"
import { permissionEffect } from "./permissionEffect.ts"
import { permissionOptions } from "./permissionOptions.ts"
import { userQuestionCallbackInput } from "./userQuestionCallbackInput.ts"

type Callback = Pick<AppServerPublicCallback, "callbackId" | "detail" | "state">

/** What a transcript and the list of open asks show for a callback. None for a kind that is new here. */
export function callbackChunk(callback: Callback): ChunkOf<"task_callback"> | undefined {
  const { callbackId, detail } = callback
  const common = { type: "task_callback" as const, callbackId, result: resultOf(callback) }
  switch (detail.kind) {
    case "approval": {
      // mayHaveRun is set only when true, so its absence means no.
      const input: PermissionRequest = {
        ...(detail.mayHaveRun && { mayHaveRun: true }),
        effect: permissionEffect(detail),
        options: permissionOptions(detail)
      }
      return { ...common, callbackName: "ask_user_permission", input }
    }
    case "user_input": {
      const questions = detail.questions.map(userQuestionCallbackInput)
      return { ...common, callbackName: "ask_user_question", input: { questions } }
    }
    default:
      return undefined
  }
}

function resultOf(callback: Callback): ChunkOf<"task_callback">["result"] {
  const { status } = callback.state
  if (status === "open") return { status: "pending" }
  // Whatever is neither open nor answered, such as an expired callback, shows as canceled, as do
  // questions the user dismissed.
  if (status !== "answered" || isQuestionCanceledOutput(callback)) return { status: "canceled" }
  // The value is undefined when the output can't be read; the status still says submitted.
  return { status: "submitted", value: answerOf(callback) }
}

/** The answer as the user gave it, as far as this version can read it. */
function answerOf({ detail, state: { output } }: Callback): CallbackAnswer | undefined {
  if (detail.kind !== "approval") {
    // canceled can be a fixed false, because resultOf has already sorted out dismissed questions.
    const result = UserQuestionOutputSchema.safeParse(output).data?.result
    return result && { answers: result.answers.map(toAnswer), canceled: false }
  }
  const approval = ApprovalCallbackOutputSchema.safeParse(output).data
  if (!approval) return undefined
  const { decision, feedback } = approval
  // Feedback wins over the decision: a deny with "Not there" reads as { confirmed: false, reason:
  // "Not there" }. Without feedback, an approve reads as { optionId: "approve" }.
  return feedback ? { confirmed: false, reason: feedback } : { optionId: decision.type }
}

const toAnswer = ({
  question,
  answer
}: {
  readonly question: string
  readonly answer: string
}) => ({
  question,
  answer
})
