import type { CodeSessionState } from "#shared/service/code/messages.ts"
import {
  isOptimisticMessage,
  isPersistedHistoricalMessage,
  isProjectedMessageId
} from "./messageIds.ts"
import type { SessionMessage } from "./SessionMessage.ts"

type Copy = Pick<SessionMessage, "id" | "idempotencyKey" | "role" | "source" | "turn">

/**
 * The same for every copy of one message, whoever has made it: the page before it was sent, the live
 * session, or the stored history. Ids differ between copies.
 */
export function getMessageReconciliationKey({
  id,
  idempotencyKey,
  role,
  source,
  turn
}: Copy): string {
  // A turn has one answer.
  if (role === "assistant") return `assistant:${turn}`
  if (idempotencyKey !== undefined) return `${role}:${idempotencyKey}`
  // A turn has one question, and any number of words said while it runs.
  return role === "user" && source !== "turn_steer" ? `user-turn:${turn}` : `${role}:${id}`
}

/** The oldest first; within a turn the question before the answer, and what has arrived before what has not. */
export const compareMessageOrder = (a: Copy, b: Copy): number =>
  a.turn - b.turn ||
  Number(b.role === "user") - Number(a.role === "user") ||
  Number(isOptimisticMessage(a)) - Number(isOptimisticMessage(b))

interface MergeOptions {
  /** Which of several copies stays. */
  readonly pickWinner?: "last" | "first"
}

/** One copy of each message, in their order. */
export function mergeAndDedupeMessages<Message extends Copy>(
  messages: readonly Message[],
  { pickWinner = "last" }: MergeOptions = {}
): Message[] {
  const byKey = new Map<string, Message>()
  for (const message of messages) {
    const key = getMessageReconciliationKey(message)
    if (pickWinner === "last" || !byKey.has(key)) byKey.set(key, message)
  }
  const kept = [...byKey.values()]
  const confirmed = kept.filter((message) => !isOptimisticMessage(message))
  const highestTurn = confirmed.reduce((highest, { turn }) => Math.max(highest, turn), -1)
  const takenTurns = new Set(
    confirmed.filter(({ role }) => role === "user").map(({ turn }) => turn)
  )
  /** The page has guessed the turn of its own message, and another one got it. */
  const move = (message: Message): Message => {
    const isOwn = isOptimisticMessage(message) && message.role === "user"
    return isOwn && takenTurns.has(message.turn) ? { ...message, turn: highestTurn + 1 } : message
  }
  return kept.map(move).toSorted(compareMessageOrder)
}

/** The live messages that the history does not have yet. */
export function dropLiveMessagesResolvedByHistory<Message extends Copy>(
  historicalMessages: readonly Copy[],
  liveMessages: readonly Message[]
): Message[] {
  const persisted = new Set(
    historicalMessages.filter(isPersistedHistoricalMessage).map(getMessageReconciliationKey)
  )
  return liveMessages.filter(
    (message) =>
      !isProjectedMessageId(message.id) || !persisted.has(getMessageReconciliationKey(message))
  )
}

export const haveSameMaterializedMessageCreatedAt = (
  currentMessages: readonly SessionMessage[],
  nextMessages: readonly SessionMessage[]
): boolean =>
  currentMessages.length === nextMessages.length &&
  currentMessages.every((message, place) => {
    const next = nextMessages[place]!
    return (
      message.createdAt === next.createdAt &&
      getMessageReconciliationKey(message) === getMessageReconciliationKey(next)
    )
  })

/** The session does nothing more until it is told to. */
export const isTerminalSessionStatus = (status: CodeSessionState["status"] | null): boolean =>
  status !== null && status !== "starting" && status !== "running" && status !== "waiting"

/** The turn that the session works on, or waits in for the user. */
export function getActiveTurn(
  state: { readonly status: string; readonly messages: readonly Copy[] } | null,
  { hasPendingTaskCallback = false }: { readonly hasPendingTaskCallback?: boolean } = {}
): number | null {
  const isMidTurn =
    state?.status === "running" || (state?.status === "waiting" && hasPendingTaskCallback)
  if (!state || !isMidTurn) return null
  return state.messages.findLast((message) => !isOptimisticMessage(message))?.turn ?? null
}
