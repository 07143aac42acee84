/*
 * Writes the user's answers into the callbacks they belong to, and clears the pending mark of the
 * tool calls those callbacks ask about.
 */
import type { ContentChunk } from "#shared/records/chat/index.ts"

/** Shows callbacks as answered while the service does not know of the answers yet. */
export function markTaskCallbacksSubmitted({
  contentChunks,
  submittedResultsByCallbackId
}: {
  readonly contentChunks: readonly ContentChunk[] | null
  readonly submittedResultsByCallbackId: ReadonlyMap<string, unknown>
}): ContentChunk[] | null {
  if (!contentChunks) return null
  // Collected first, since a call may stand before the callback that names it.
  const confirmedCalls = new Set(
    contentChunks.flatMap((chunk) =>
      chunk.type === "task_callback" &&
      chunk.callbackName === "ask_user_confirmation" &&
      submittedResultsByCallbackId.has(chunk.callbackId)
        ? [chunk.input.taskCallId]
        : []
    )
  )
  return contentChunks.map((chunk): ContentChunk => {
    if (chunk.type === "tool_call") {
      // The mark goes whatever the answer was: a refusal clears it just as well.
      const { confirmationStatus, ...call } = chunk
      return confirmationStatus === "pending" && confirmedCalls.has(chunk.id) ? call : chunk
    }
    if (chunk.type !== "task_callback") return chunk
    // Asks for the key, not the value, so an answer of `undefined` still counts as given.
    if (!submittedResultsByCallbackId.has(chunk.callbackId)) return chunk
    const value = submittedResultsByCallbackId.get(chunk.callbackId)
    return { ...chunk, result: { status: "submitted", value } }
  })
}
