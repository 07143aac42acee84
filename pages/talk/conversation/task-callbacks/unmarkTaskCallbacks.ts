import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { ChatMessage, ContentChunk } from "#shared/records/chat/index.ts"

type Answer = Pick<ChatMessage, "contentChunks" | "generationStatus">

/** Shows callbacks as open again whose answers the service did not take. */
export function unmarkTaskCallbacks<Message extends Answer>(
  message: Message,
  before: Answer,
  submittedResultsByCallbackId: ReadonlyMap<string, unknown>
): Message {
  const isOwnMark = (chunk: ContentChunk): boolean =>
    chunk.type === "task_callback" &&
    chunk.result.status === "submitted" &&
    submittedResultsByCallbackId.has(chunk.callbackId) &&
    isEqual(chunk.result.value, submittedResultsByCallbackId.get(chunk.callbackId))
  const marks = message.contentChunks?.filter(isOwnMark) ?? []
  // The service's own state has come in between.
  const isOwn = marks.length === submittedResultsByCallbackId.size
  return isOwn && message.generationStatus === "in-progress" ? { ...message, ...before } : message
}
