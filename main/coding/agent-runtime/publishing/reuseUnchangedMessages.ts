import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"

/** Gives messages that say the same as before as the same records, so that nothing has to be compared or sent. */
export function reuseUnchangedMessages(
  previous: CodeSessionState | undefined,
  next: CodeSessionState
): CodeSessionState {
  const known = previous?.messages ?? []
  const isReused = next.messages.map(
    (message, place) =>
      known[place] !== undefined &&
      known[place] !== message &&
      isSameCompletedMessage(known[place], message)
  )
  if (!isReused.includes(true)) return next
  return {
    ...next,
    messages: next.messages.map((message, place) => (isReused[place] ? known[place]! : message))
  }
}

const plainFields = ["id", "idempotencyKey", "role", "turn", "createdAt", "sessionId"] as const
const otherFields = [
  "source",
  "messageContext",
  "origin",
  "turnError",
  "turnHookStop",
  "turnId",
  "forkEntryId"
] as const

/** Chunks count as the same only when they are the same records. */
export const isSameCompletedMessage = (
  previous: CodeSessionMessage,
  next: CodeSessionMessage
): boolean =>
  previous.status === "complete" &&
  next.status === "complete" &&
  plainFields.every((field) => previous[field] === next[field]) &&
  otherFields.every((field) => isEqual(previous[field], next[field])) &&
  previous.contentChunks.length === next.contentChunks.length &&
  previous.contentChunks.every((chunk, place) => chunk === next.contentChunks[place])
