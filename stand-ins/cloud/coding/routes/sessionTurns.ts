/*
 * Hands requests about messages, turns and callbacks on to `turns` and `queue`. Those that go
 * through `once` do their work a single time for each session and idempotency key, and a repeated
 * request gets the first answer. The others reach the queue or the turns each time they come.
 */
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"

type SessionTurns = Pick<
  Handlers<"sessions">,
  | "sendMessage"
  | "steerMessage"
  | "enqueueMessage"
  | "replaceQueuedMessage"
  | "startQueuedMessageEdit"
  | "saveQueuedMessageEdit"
  | "cancelQueuedMessageEdit"
  | "steerQueuedMessage"
  | "removeQueuedMessage"
  | "resumeQueue"
  | "interrupt"
  | "retryTurn"
  | "respondToCallback"
>

export function sessionTurns({ queue, sessions, turns }: Coding): SessionTurns {
  /** However often a message comes, it is taken once. */
  const once = <Answer>(
    { sessionId, idempotencyKey }: { sessionId: string; idempotencyKey: string },
    work: () => Answer
  ): Answer => {
    // Comes first because kept answers outlive a removed session: without it a repeated request
    // would still be answered from them.
    sessions.find(sessionId)
    // The key doesn't name the kind of request, so a key used for sending can't serve for steering
    // in the same session. Work that throws leaves no answer behind, and the same key may try
    // again.
    return sessions.once(`${sessionId}/${idempotencyKey}`, work)
  }
  return {
    sendMessage: (message) => once(message, () => turns.send(message)),
    steerMessage: (message) => once(message, () => turns.steer(message)),
    enqueueMessage: (message) => once(message, () => queue.add(message)),
    replaceQueuedMessage: ({ sessionId, idempotencyKey, ...change }) =>
      once({ sessionId, idempotencyKey }, () => queue.replace(sessionId, change)),
    startQueuedMessageEdit: ({ sessionId, queueItemId, editId }, gone) =>
      queue.edit(sessionId, queueItemId, editId, gone),
    saveQueuedMessageEdit: ({ sessionId, idempotencyKey, editId, ...change }) =>
      once({ sessionId, idempotencyKey }, () => queue.replace(sessionId, change, editId)),
    cancelQueuedMessageEdit: ({ sessionId, queueItemId, editId }) =>
      queue.endEdit(sessionId, queueItemId, editId),
    steerQueuedMessage: ({ sessionId, queueItemId, expectedTurnId }) =>
      queue.steer(sessionId, queueItemId, expectedTurnId),
    removeQueuedMessage: ({ sessionId, queueItemId }) => queue.remove(sessionId, queueItemId),
    resumeQueue: ({ sessionId }) => queue.resume(sessionId),
    interrupt({ sessionId, idempotencyKey }) {
      const interrupt = (): void => void turns.interrupt(sessionId)
      // The key is optional here. Without one, every request interrupts anew, and the session
      // isn't looked up by `once` beforehand.
      if (idempotencyKey === undefined) interrupt()
      else once({ sessionId, idempotencyKey }, interrupt)
    },
    retryTurn: (retry) => once(retry, () => turns.retry(retry.sessionId, retry.turnId)),
    respondToCallback: ({ sessionId, callbackId, result }) =>
      turns.respond(sessionId, callbackId, result)
  }
}
