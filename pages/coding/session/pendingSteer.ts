import type { QueueItem } from "#shared/service/code/messages.ts"
import { findUserMessage, type QueueProjection } from "./pendingEnqueues.ts"

/** A queued message that the running turn is to read. */
export interface PendingSteer {
  readonly sessionId: string
  readonly item: Pick<QueueItem, "queueItemId" | "clientMessageId">
  /** "uncertain" when no answer came: the message may be steered or still wait. */
  readonly status: "requested" | "accepted" | "uncertain"
}

/** The steer that still has to be shown, as far as the service has told. */
export function reconcilePendingSteer(
  pending: PendingSteer | null,
  projection: Pick<QueueProjection, "activeTurn" | "authoritativeQueueItems" | "messages"> & {
    readonly sessionId: string
  }
): PendingSteer | null {
  if (pending?.sessionId !== projection.sessionId) return null
  const { queueItemId, clientMessageId } = pending.item
  const isQueued = projection.authoritativeQueueItems.some(
    (item) => item.queueItemId === queueItemId
  )
  if (findUserMessage(projection.messages, clientMessageId)) return isQueued ? pending : null
  if (pending.status !== "uncertain") return pending
  // Either it did not happen, or the message has got a turn of its own.
  return isQueued || projection.activeTurn?.queueItemId === queueItemId ? null : pending
}

type Steered = Pick<PendingSteer, "sessionId" | "item">

/** The agent may have read the message already. */
export function assertQueueItemIsNotBeingSteered(
  queueItemId: string,
  sessionId: string,
  pendingSteer: Steered | null,
  steerRequest: Steered | null
): void {
  const isMeant = (steer: Steered | null): boolean =>
    steer?.sessionId === sessionId && steer.item.queueItemId === queueItemId
  if (isMeant(pendingSteer) || isMeant(steerRequest)) {
    throw new Error("Cannot change a queued message while it is being steered")
  }
}
