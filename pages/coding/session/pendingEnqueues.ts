import type { CodeSessionState, QueueItem } from "#shared/service/code/messages.ts"
import { isTerminalSessionStatus } from "../session-records/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import type { PendingSteer } from "./pendingSteer.ts"

/** What the service tells of a session's turns and of the messages that wait for theirs. */
export interface QueueProjection {
  readonly activeTurn: CodeSessionState["activeTurn"] | null
  readonly authoritativeQueueItems: readonly QueueItem[]
  readonly messages: readonly SessionMessage[]
  readonly status: CodeSessionState["status"] | null
  /** Nothing leaves the queue by itself. */
  readonly turnQueuePaused: boolean
}

/** A message that was queued here, for as long as the service's own queue and transcript may lack it. */
export interface PendingEnqueue extends Pick<QueueItem, "content"> {
  /** The message's idempotency key. */
  readonly clientMessageId: string
  /** Once the service has taken it. */
  readonly queueItemId?: string | undefined
  /** Of a message that did not have to wait. */
  readonly turnId?: string | undefined
  /** The service's queue has had it. */
  readonly wasQueued?: boolean
}

type RunningTurn = Pick<QueueProjection, "activeTurn">

/** Its answer has begun, or it can have none any more. */
export function isPendingEnqueueFinished(
  pending: PendingEnqueue,
  { activeTurn, messages, status }: Pick<QueueProjection, "activeTurn" | "messages" | "status">
): boolean {
  const message = findUserMessage(messages, pending.clientMessageId)
  if (!message) return isTerminalSessionStatus(status)
  const hasAnswer = messages.some(
    ({ role, turn, contentChunks }) =>
      role === "assistant" &&
      turn === message.turn &&
      contentChunks.some((chunk) => chunk.type === "text" && chunk.text.trim() !== "")
  )
  return hasAnswer || !isOfRunningTurn(pending, { activeTurn }) || isTerminalSessionStatus(status)
}

/** It has left the queue, and is becoming the turn that runs. */
export const isPendingEnqueueInHandoff = (
  pending: PendingEnqueue,
  {
    activeTurn,
    authoritativeQueueItems
  }: RunningTurn & Pick<QueueProjection, "authoritativeQueueItems">
): boolean =>
  !authoritativeQueueItems.some((item) => isSameQueueItem(pending, item)) &&
  isOfRunningTurn(pending, { activeTurn })

/** The very same list when nothing has changed. */
export function reconcilePendingEnqueues(
  items: readonly PendingEnqueue[],
  projection: QueueProjection,
  pendingSteer: PendingSteer | null
): readonly PendingEnqueue[] {
  const next = items.flatMap((pending) => {
    // The service has not answered yet, whatever its state says.
    const isOnItsWay = pending.queueItemId === undefined
    if (isOnItsWay && !findUserMessage(projection.messages, pending.clientMessageId)) return pending
    if (isPendingEnqueueFinished(pending, projection)) return []
    if (projection.authoritativeQueueItems.some((item) => isSameQueueItem(pending, item))) {
      return pending.wasQueued ? pending : { ...pending, wasQueued: true }
    }
    const isSteered = pendingSteer?.item.queueItemId === pending.queueItemId
    const isNews = !pending.wasQueued
    if (isNews || isSteered || isPendingEnqueueInHandoff(pending, projection)) return pending
    // Between the queue and its turn a message is in neither. From a paused queue it was taken out.
    return projection.turnQueuePaused || projection.status === "waiting" ? [] : pending
  })
  const isSame = next.length === items.length && next.every((item, index) => item === items[index])
  return isSame ? items : next
}

const isOfRunningTurn = (pending: PendingEnqueue, { activeTurn }: RunningTurn): boolean =>
  activeTurn != null &&
  ((pending.queueItemId !== undefined && activeTurn.queueItemId === pending.queueItemId) ||
    activeTurn.id === pending.turnId)

export const isSameQueueItem = (
  pending: Pick<PendingEnqueue, "clientMessageId" | "queueItemId">,
  item: Pick<QueueItem, "clientMessageId" | "queueItemId">
): boolean =>
  item.queueItemId === pending.queueItemId || item.clientMessageId === pending.clientMessageId

export const findUserMessage = (
  messages: readonly SessionMessage[],
  idempotencyKey: string | null
): SessionMessage | undefined =>
  idempotencyKey === null
    ? undefined
    : messages.find(
        (message) => message.role === "user" && message.idempotencyKey === idempotencyKey
      )
