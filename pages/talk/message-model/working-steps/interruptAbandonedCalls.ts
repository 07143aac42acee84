import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import { getCanceledConfirmationTaskCallIds } from "../messages/getCanceledConfirmationTaskCallIds.ts"

const interrupted = new WeakMap<ContentChunk, ContentChunk>()

/**
 * Marks the calls that nobody will finish: those that the user did not confirm and, once an answer was
 * cut short, all that still ran. Without the mark they would count as done when the turn is over.
 */
export function interruptAbandonedCalls(
  chunks: readonly ContentChunk[],
  isCutShort: boolean
): readonly ContentChunk[] {
  const unconfirmed = getCanceledConfirmationTaskCallIds(chunks)
  if (!isCutShort && unconfirmed.size === 0) return chunks
  return chunks.map((chunk) =>
    chunk.type === "tool_call" && !chunk.isDone && (isCutShort || unconfirmed.has(chunk.id))
      ? interrupt(chunk)
      : chunk
  )
}

/** The same call gives the same object, so that its step is not drawn again. */
function interrupt(call: ChunkOf<"tool_call">): ContentChunk {
  const { confirmationStatus: _unanswered, ...rest } = call
  const known = interrupted.get(call) ?? { ...rest, isInterrupted: true }
  interrupted.set(call, known)
  return known
}
