import type { CodeSessionState } from "#shared/service/code/messages.ts"
import {
  createAssistantMessageIdempotencyKey,
  isOptimisticMessage,
  makeProjectedMessageId,
  isTerminalSessionStatus
} from "../../session-records/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"

/** Null before the service has told it. */
export type SessionStatus = CodeSessionState["status"] | null

/** Whether the user has asked, and nothing of the answer is there yet. */
export function isAwaitingAssistantResponse(
  messages: readonly SessionMessage[],
  sessionStatus: SessionStatus
): boolean {
  if (messages.some(isAnswering)) return false
  const last = findLastConversationMessage(messages)
  if (last?.role !== "user") return false
  if (last.deliveryStatus === "error" || isTerminalSessionStatus(sessionStatus)) return false
  return (
    isOptimisticMessage(last) ||
    last.awaitingResponse === true ||
    sessionStatus === "starting" ||
    sessionStatus === "running"
  )
}

const isAnswering = ({ role, status }: SessionMessage): boolean =>
  role === "assistant" && status === "generating"

/** Stands for the answer until its first word is there. */
export function buildOptimisticAssistantMessage(
  messages: readonly SessionMessage[],
  sessionStatus: SessionStatus
): SessionMessage | null {
  const last = findLastConversationMessage(messages)
  if (!last || !isAwaitingAssistantResponse(messages, sessionStatus)) return null
  const { sessionId, turn, createdAt } = last
  const isOnItsWay = isOptimisticMessage(last) && last.deliveryStatus === "pending"
  return {
    id: makeProjectedMessageId({ role: "assistant", turn }),
    idempotencyKey: createAssistantMessageIdempotencyKey(sessionId, turn),
    sessionId,
    turn,
    role: "assistant",
    status: "generating",
    contentChunks: [],
    // Until the service has the question, the wait counts from when it was asked.
    ...(isOnItsWay && createdAt && { awaitingAcknowledgementSince: Date.parse(createdAt) })
  }
}

const findLastConversationMessage = (
  messages: readonly SessionMessage[]
): SessionMessage | undefined =>
  messages.findLast(({ role }) => role === "user" || role === "assistant")
