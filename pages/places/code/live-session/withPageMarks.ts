import { mergeAndDedupeMessages } from "../session-model/messageOrder.ts"
import type { SessionMessage } from "../session-model/SessionMessage.ts"
import {
  applyOptimisticTaskCallbackResponses,
  type OptimisticTaskCallbackResponse
} from "./answeredCallbacks.ts"
import { markAwaitingResponseUserMessage } from "./awaitingResponse.ts"
import type { SentMessage, SentMessages } from "./SentMessages.ts"
import type { RenderedSessionState } from "./SessionSubscriptionController.ts"

/** What the service has told of a session, with what was done here since. */
export function withPageMarks(
  state: RenderedSessionState | null,
  { messages: sent, awaiting }: ReturnType<SentMessages["getSnapshot"]>,
  responses: readonly OptimisticTaskCallbackResponse[]
): RenderedSessionState | null {
  if (!state) return null
  const all = sent.length === 0 ? state.messages : withSentMessages(state.messages, sent)
  const marked = markAwaitingResponseUserMessage(all, state.status, awaiting)
  const messages = applyOptimisticTaskCallbackResponses(marked, responses)
  return messages === state.messages ? state : { ...state, messages }
}

/** They come last: when a message was sent, the page may not have known the newest turn. */
function withSentMessages(
  messages: readonly SessionMessage[],
  sent: readonly SentMessage[]
): readonly SessionMessage[] {
  const nextTurn = (messages.at(-1)?.turn ?? -1) + 1
  const last = sent.map(({ message }) =>
    message.turn >= nextTurn ? message : Object.assign({}, message, { turn: nextTurn })
  )
  return mergeAndDedupeMessages([...last, ...messages])
}
