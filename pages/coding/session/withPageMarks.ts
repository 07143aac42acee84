import { applyOptimisticTaskCallbackResponses } from "#shared/records/task-callbacks/index.ts"
import { mergeAndDedupeMessages } from "../session-records/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import type { AnsweredCallback } from "./answeredCallbacks.ts"
import { markAwaitingResponseUserMessage } from "./awaitingResponse.ts"
import type { SentMessage, SentMessages } from "./SentMessages.ts"
import type { RenderedSessionState } from "./SessionSubscriptionController.ts"

/** What the service has told of a session, with what was done here since. */
export function withPageMarks(
  state: RenderedSessionState | null,
  { messages: sent, awaiting }: ReturnType<SentMessages["getSnapshot"]>,
  responses: readonly AnsweredCallback[]
): RenderedSessionState | null {
  if (!state) return null
  const all = withSentMessages(state.messages, sent)
  const marked = markAwaitingResponseUserMessage(all, state.status, awaiting)
  const messages = applyOptimisticTaskCallbackResponses(marked, responses)
  return messages === state.messages ? state : { ...state, messages }
}

/** They come last: when a message was sent, the page may not have known the newest turn. */
export function withSentMessages(
  messages: readonly SessionMessage[],
  sent: readonly SentMessage[]
): readonly SessionMessage[] {
  if (sent.length === 0) return messages
  const nextTurn = (messages.at(-1)?.turn ?? -1) + 1
  const last = sent.map(({ message }) =>
    message.turn >= nextTurn ? message : Object.assign({}, message, { turn: nextTurn })
  )
  const merged = mergeAndDedupeMessages([...last, ...messages])
  const refused = merged.filter(({ deliveryStatus }) => deliveryStatus === "error")
  return refused.reduce(moveToItsTime, merged)
}

/** Whoever goes on without a message that was refused finds the answer below, and not above it. */
function moveToItsTime(
  messages: readonly SessionMessage[],
  refused: SessionMessage
): readonly SessionMessage[] {
  const { createdAt } = refused
  const next = messages.find(
    (message) =>
      message.role === "user" && message.createdAt && createdAt && message.createdAt > createdAt
  )
  if (!next) return messages
  const others = messages.filter((message) => message !== refused)
  return others.toSpliced(others.indexOf(next), 0, { ...refused, turn: next.turn })
}
