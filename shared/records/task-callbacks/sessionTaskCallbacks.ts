import type { TaskCallbackResult } from "../chat/index.ts"
import {
  buildAskUserConfirmationOptimisticResult,
  type ConfirmationAnswer
} from "./askUserConfirmation.ts"
import {
  getPendingTaskCallbackChunks,
  isPendingTaskCallbackChunk,
  isTaskCallbackChunk,
  type TaskCallbackChunk
} from "./pendingTaskCallbacks.ts"

/** What is read here of a message of a coding session. */
export interface WaitingSessionMessage {
  readonly role: string
  readonly status: string
  readonly contentChunks: readonly { readonly type: string }[]
  /** Since then the page waits for the agent to take an answer. In milliseconds. */
  readonly awaitingAcknowledgementSince?: number | undefined
}

export interface WaitingSession<Message extends WaitingSessionMessage = WaitingSessionMessage> {
  readonly messages: readonly Message[]
  /** What the agent says that it waits for, in its order. */
  readonly pendingCallbackIds?: readonly string[] | undefined
}

/** What the user answers: a confirmation, an option, or words to each question. */
export type SessionCallbackAnswer =
  | ConfirmationAnswer
  | { readonly optionId: string }
  | { readonly canceled: boolean }

/** An answer that the agent has not taken yet. */
export interface OptimisticTaskCallbackResponse<
  Answer extends SessionCallbackAnswer = SessionCallbackAnswer
> {
  readonly callbackId: string
  readonly result: Answer
  readonly awaitingAcknowledgementSince?: number | undefined
}

/** The first of these callbacks that still waits. */
export function getPendingTaskCallbackById(
  messages: readonly WaitingSessionMessage[],
  callbackIds: readonly string[]
): TaskCallbackChunk | undefined {
  const pending = messages.flatMap(({ contentChunks }) =>
    getPendingTaskCallbackChunks(contentChunks)
  )
  for (const id of callbackIds) {
    const chunk = pending.find(({ callbackId }) => callbackId === id)
    if (chunk) return chunk
  }
  return undefined
}

/** What the session waits for. Without word from the agent, what its last answer asks. */
export function getPendingCodeSessionTaskCallback(
  session: WaitingSession | undefined
): TaskCallbackChunk | undefined {
  if (!session) return undefined
  const { messages, pendingCallbackIds } = session
  if (pendingCallbackIds) return getPendingTaskCallbackById(messages, pendingCallbackIds)
  const answer = messages.findLast(({ role }) => role === "assistant")
  return answer?.contentChunks.find(isPendingTaskCallbackChunk)
}

/** The messages as they are once the agent has taken the answers. Others stay the same objects. */
export function applyOptimisticTaskCallbackResponses<Message extends WaitingSessionMessage>(
  messages: readonly Message[],
  responses: readonly OptimisticTaskCallbackResponse[]
): readonly Message[] {
  if (responses.length === 0) return messages
  return messages.map((message) => {
    if (message.role !== "assistant") return message
    const contentChunks = message.contentChunks.map((chunk) =>
      applyOptimisticResponseToChunk(chunk, responses)
    )
    if (contentChunks.every((chunk, index) => chunk === message.contentChunks[index])) {
      return message
    }
    const asked = new Set(
      contentChunks.map((chunk) => (isTaskCallbackChunk(chunk) ? chunk.callbackId : undefined))
    )
    const since = responses
      .filter(({ callbackId }) => asked.has(callbackId))
      .findLast((response) => response.awaitingAcknowledgementSince !== undefined)
    return {
      ...message,
      contentChunks,
      status: "generating",
      awaitingAcknowledgementSince:
        since?.awaitingAcknowledgementSince ?? message.awaitingAcknowledgementSince
    }
  })
}

function applyOptimisticResponseToChunk(
  chunk: { readonly type: string },
  responses: readonly OptimisticTaskCallbackResponse[]
): { readonly type: string } {
  if (!isPendingTaskCallbackChunk(chunk)) return chunk
  const response = responses.find(({ callbackId }) => callbackId === chunk.callbackId)
  return response ? Object.assign({}, chunk, { result: toResult(chunk, response.result) }) : chunk
}

function toResult(
  { callbackName }: TaskCallbackChunk,
  answer: SessionCallbackAnswer
): TaskCallbackResult {
  if (callbackName === "ask_user_confirmation" && "confirmed" in answer) {
    return buildAskUserConfirmationOptimisticResult(answer)
  }
  return "canceled" in answer && answer.canceled
    ? { status: "canceled" }
    : { status: "submitted", value: answer }
}
