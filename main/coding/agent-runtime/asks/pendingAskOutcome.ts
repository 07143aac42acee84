import {
  ApprovalCallbackOutputSchema,
  UserQuestionOutputSchema
} from "#shared/desktop/agent-runtime/callbacks.ts"
import type { SettledAsk } from "#shared/service/code/callbacks.ts"
import type { AppServerPublicCallback } from "../replica/ReplicaState.ts"

type SettledCallback = Pick<AppServerPublicCallback, "detail" | "state">

/** How something that the agent waited for has ended. */
export function pendingAskOutcome(callback: SettledCallback): SettledAsk["outcome"] {
  const { status, reason, output } = callback.state
  if (status === "expired" || status === "cancelled") {
    return { kind: status, reason: reason || null }
  }
  if (status !== "answered" || isQuestionCanceledOutput(callback)) {
    return { kind: "cancelled", reason: null }
  }
  if (callback.detail.kind !== "approval") return { kind: "answered", isDeclined: false }
  // An answer that can't be read has allowed nothing.
  const decision = ApprovalCallbackOutputSchema.safeParse(output).data?.decision.type ?? "deny"
  return { kind: "answered", isDeclined: decision === "deny" || decision === "cancel_turn" }
}

/** The user has closed the questions without an answer. */
export function isQuestionCanceledOutput({ detail, state }: SettledCallback): boolean {
  if (detail.kind !== "user_input" || state.status !== "answered") return false
  const result = UserQuestionOutputSchema.safeParse(state.output).data?.result
  return result?.cancelled === true || result?.canceled === true
}
