/*
 * Reads the result of a task callback as one of the outcomes a view can show, and throws if it
 * holds neither a cancellation nor a known answer.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"

/** What came of a question for a yes or a no. */
export type ConfirmationViewState =
  | { readonly type: "canceled" }
  | { readonly type: "confirmed" }
  | { readonly type: "denied"; readonly reason: string }
  | { readonly type: "denied_silently" }

export function getConfirmationViewState(
  result: ChunkOf<"task_callback">["result"]
): ConfirmationViewState {
  if (result.status === "canceled") return { type: "canceled" }
  // Anything unreadable becomes an empty object, so that it reaches the throw below and never
  // passes for a yes or a no.
  const value = result.status === "submitted" && isRecord(result.value) ? result.value : {}
  const { confirmation, reason } = value
  if (confirmation === "allow") return { type: "confirmed" }
  if (confirmation !== "deny") throw new Error("The confirmation has no known answer")
  // " No " gives the reason "No"; "  " or 3 leaves no words, and the denial is silent.
  const words = typeof reason === "string" ? reason.trim() : ""
  return words ? { type: "denied", reason: words } : { type: "denied_silently" }
}
