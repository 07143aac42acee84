import type { ChatMessage } from "#shared/records/chat/index.ts"

type Answer = Pick<ChatMessage, "contentChunks" | "generationStatus">

/** Whether all of these calls still wait to be allowed, as far as the page knows by now. */
export function messageAwaitsToolCallConfirmations({
  cachedMessage,
  shownMessage,
  toolCallIds
}: {
  readonly cachedMessage: Answer | undefined
  /** What the question was asked of. */
  readonly shownMessage: Answer
  readonly toolCallIds: readonly string[]
}): boolean {
  if (!cachedMessage) return false
  const isCanceledSince =
    cachedMessage.generationStatus === "canceled" && shownMessage.generationStatus !== "canceled"
  if (isCanceledSince) return false
  const pending = new Set(
    cachedMessage.contentChunks?.flatMap((chunk) =>
      chunk.type === "tool_call" && chunk.confirmationStatus === "pending" ? [chunk.id] : []
    )
  )
  return toolCallIds.every((id) => pending.has(id))
}
