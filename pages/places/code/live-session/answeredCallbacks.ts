/*
 * Lays the user's answers over the messages that the service has told, so that a question looks
 * answered before the service confirms it. Each pending callback chunk with a matching response
 * gets a result made from the answer, and its message turns to "generating". `keepUnacknowledged`
 * is the other half: it drops a response once its question no longer waits in the messages.
 * Nothing is changed in place, and a message without a change keeps its identity.
 */
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import type { SessionMessage } from "../session-model/SessionMessage.ts"

/** What the user has answered to a question of the agent, until the service says so too. */
export interface OptimisticTaskCallbackResponse {
  readonly callbackId: string
  readonly result: CallbackAnswer
  /** Milliseconds since the epoch. */
  readonly awaitingAcknowledgementSince?: number
}

type Callback = ChunkOf<"task_callback">

/** Shows answered questions as answered, and that the agent goes on. */
export const applyOptimisticTaskCallbackResponses = (
  messages: readonly SessionMessage[],
  responses: readonly OptimisticTaskCallbackResponse[]
): readonly SessionMessage[] =>
  responses.length === 0 ? messages : messages.map((message) => applyToMessage(message, responses))

function applyToMessage(
  message: SessionMessage,
  responses: readonly OptimisticTaskCallbackResponse[]
): SessionMessage {
  // Callbacks are looked for in the agent's messages only.
  if (message.role !== "assistant") return message
  const contentChunks = message.contentChunks.map((chunk) =>
    applyOptimisticResponseToChunk(chunk, responses)
  )
  // Without a new chunk the old object goes back, so a comparison by identity sees no change and
  // the status stays as it was.
  if (contentChunks.every((chunk, index) => chunk === message.contentChunks[index])) return message
  const ids = new Set(contentChunks.flatMap((chunk) => (isCallback(chunk) ? chunk.callbackId : [])))
  // The last response in the list that has a time wins, not the greatest time: with 1000, none and
  // 2000 in this order it is 2000. If none has one, the field is left out below.
  const since = responses
    .filter(({ callbackId }) => ids.has(callbackId))
    .findLast(
      (response) => response.awaitingAcknowledgementSince !== undefined
    )?.awaitingAcknowledgementSince
  return {
    ...message,
    contentChunks,
    status: "generating",
    ...(since !== undefined && { awaitingAcknowledgementSince: since })
  }
}

function applyOptimisticResponseToChunk(
  chunk: ContentChunk,
  responses: readonly OptimisticTaskCallbackResponse[]
): ContentChunk {
  // A result from the service wins: once the chunk isn't pending, the local answer no longer
  // touches it.
  if (!isCallback(chunk) || chunk.result.status !== "pending") return chunk
  const response = responses.find(({ callbackId }) => callbackId === chunk.callbackId)
  return response ? { ...chunk, result: toOptimisticResult(response.result) } : chunk
}

/**
 * The order of the checks decides: a confirmation is recognised by its key even when it is false,
 * whereas `canceled: false` falls through and is submitted as a value.
 */
function toOptimisticResult(answer: CallbackAnswer): Callback["result"] {
  if ("confirmed" in answer) return buildAskUserConfirmationOptimisticResult(answer)
  if ("canceled" in answer && answer.canceled) return { status: "canceled" }
  return { status: "submitted", value: answer }
}

/**
 * `{ confirmed: false, reason: "too risky" }` becomes `{ confirmation: "deny", reason: "too risky"
 * }`. An empty reason is left out, and one given with a yes is dropped.
 */
const buildAskUserConfirmationOptimisticResult = ({
  confirmed,
  reason
}: Extract<CallbackAnswer, { readonly confirmed: boolean }>): Callback["result"] => ({
  status: "submitted",
  value: confirmed ? { confirmation: "allow" } : { confirmation: "deny", ...(reason && { reason }) }
})

/** The responses whose questions still wait as far as the service has told. */
export function keepUnacknowledged(
  responses: readonly OptimisticTaskCallbackResponse[],
  messages: readonly SessionMessage[]
): readonly OptimisticTaskCallbackResponse[] {
  if (responses.length === 0) return responses
  // Built from pending chunks alone, so a response goes both when its question is settled and when
  // its message isn't in the list.
  const pending = new Set(
    messages.flatMap(({ contentChunks }) =>
      contentChunks.flatMap((chunk) =>
        isCallback(chunk) && chunk.result.status === "pending" ? chunk.callbackId : []
      )
    )
  )
  const kept = responses.filter(({ callbackId }) => pending.has(callbackId))
  // `filter` makes a new array even if it drops nothing. Giving back the old one lets a caller see
  // that nothing has changed.
  return kept.length === responses.length ? responses : kept
}

const isCallback = (chunk: ContentChunk): chunk is Callback => chunk.type === "task_callback"
