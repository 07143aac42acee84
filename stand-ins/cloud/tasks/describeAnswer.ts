/*
 * Derives the status of a run from its answer, with a reason where there is one. The order of the
 * checks decides: first how the generation stands, then a question that is still open, and last
 * the latest tool call.
 */
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { TaskExecution } from "#shared/records/scheduled-tasks/taskRecord.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"

/** How a run stands whose answer this is. */
export function describeAnswer({
  generationStatus,
  contentChunks
}: Pick<ChatMessage, "generationStatus" | "contentChunks">): Pick<
  TaskExecution,
  "status" | "reason"
> {
  const chunks = contentChunks ?? []
  if (generationStatus === "in-progress") return { status: "running" }
  if (generationStatus === "canceled") return { status: "canceled" }
  if (generationStatus === "error") return { status: "failed", reason: { type: "answer_failed" } }

  // Only the first open question counts, whatever else is pending.
  const [pending] = getPendingTaskCallbackChunks(chunks)
  if (pending?.callbackName === "ask_user_confirmation") {
    const connectorName = pending.input.metadata?.displayName
    const reason = {
      type: "connector_not_allowed",
      ...(connectorName && { connectorName })
    } as const
    return { status: "waiting", reason }
  }
  if (pending?.callbackName === "ask_enable_connector") {
    return { status: "waiting", reason: { type: "connector_not_connected" } }
  }
  if (pending) return { status: "waiting", reason: { type: "question" } }

  // An earlier failure is forgotten when a later call went well. No call at all, or a failed one
  // without an integration, also counts as success.
  const call = chunks.findLast((chunk) => chunk.type === "tool_call")
  if (call?.type !== "tool_call" || call.success !== false || !call.integration) {
    return { status: "succeeded" }
  }
  // A call gets here only with success false, so a refusal must be told apart before it passes for
  // a failure.
  if (call.confirmationStatus === "denied") return { status: "canceled" }
  const connectorName = call.integration.displayName
  const reason = { type: "connector_failed", ...(connectorName && { connectorName }) } as const
  return { status: "failed", reason }
}
