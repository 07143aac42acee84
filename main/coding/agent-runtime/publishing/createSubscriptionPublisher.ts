import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { SubscriptionQueue } from "./SubscriptionQueue.ts"

/** Hands each value to everybody who listens, each at their own pace. */
export interface SubscriptionPublisher<Value> {
  readonly subscribe: (initial: Value, signal?: AbortSignal) => SubscriptionQueue<Value>
  readonly publish: (value: Value) => void
  readonly hasSubscribers: () => boolean
  readonly close: () => void
  readonly fail: (failure: unknown) => void
}

/** `onEmpty` hears when the last subscriber has gone. */
export function createSubscriptionPublisher<Value>(
  onEmpty: () => void = () => {},
  mergePending: (waiting: Value, next: Value) => Value = (_, next) => next
): SubscriptionPublisher<Value> {
  const queues = new Set<SubscriptionQueue<Value>>()
  return {
    subscribe(initial, signal) {
      const close = (): void => queue.close()
      const onClose = () => {
        signal?.removeEventListener("abort", close)
        if (queues.delete(queue) && queues.size === 0) onEmpty()
      }
      const queue = new SubscriptionQueue(initial, onClose, mergePending)
      queues.add(queue)
      signal?.addEventListener("abort", close, { once: true })
      if (signal?.aborted) close()
      return queue
    },
    publish(value) {
      for (const queue of queues) queue.publish(value)
    },
    hasSubscribers: () => queues.size > 0,
    close() {
      for (const queue of queues) queue.close()
    },
    fail(failure) {
      for (const queue of queues) queue.fail(failure)
    }
  }
}

export type SessionPublisher = SubscriptionPublisher<AppServerPublicState>

/** Within one session of the runtime no state takes the place of a later one. Another session always wins. */
export const createAppServerSessionPublisher = (onEmpty?: () => void): SessionPublisher =>
  createSubscriptionPublisher(onEmpty, (waiting, next) =>
    waiting.session.id !== next.session.id || next.eventId >= waiting.eventId ? next : waiting
  )
