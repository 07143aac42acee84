/*
 * Collects the task call ids of canceled "ask_user_confirmation" callbacks; repeats fall together
 * in the set, which is empty when no chunk matches.
 */
import type { ContentChunk } from "#shared/records/chat/index.ts"

/** The tool calls whose confirmation was given up. */
export function getCanceledConfirmationTaskCallIds(chunks: readonly ContentChunk[]): Set<string> {
  return new Set(
    chunks.flatMap((chunk) =>
      chunk.type === "task_callback" &&
      chunk.callbackName === "ask_user_confirmation" &&
      chunk.result.status === "canceled"
        ? [chunk.input.taskCallId]
        : []
    )
  )
}
