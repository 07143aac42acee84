import type { Notification } from "#shared/service/code/notifications.ts"
import { SubscriberQueue } from "./SubscriberQueue.ts"

/** What a notification says, before it has its place and time. */
export type NotificationInput = Notification extends infer Known
  ? Known extends Notification
    ? Pick<Known, "type" | Extract<"data", keyof Known>>
    : never
  : never

/** Tells everybody who listens what has changed among this machine's sessions. */
export class NotificationHub {
  readonly #subscribers = new Set<SubscriberQueue<Notification>>()
  #nextId = 0

  publish(input: NotificationInput): Notification {
    const id = `local:${this.#nextId++}`
    const event = { ...input, id, timestamp: Date.now() } as Notification
    for (const subscriber of this.#subscribers) subscriber.publish(event)
    return event
  }

  /** The initial event comes before all that is published from then on. */
  subscribe(
    signal: AbortSignal,
    getInitialEvent: () => Notification | undefined = () => undefined
  ): AsyncIterable<Notification> {
    return { [Symbol.asyncIterator]: () => this.#open(signal, getInitialEvent) }
  }

  close(): void {
    for (const subscriber of this.#subscribers) subscriber.close()
  }

  #open(
    signal: AbortSignal,
    getInitialEvent: () => Notification | undefined
  ): SubscriberQueue<Notification> {
    const close = (): void => subscriber.close()
    const subscriber = new SubscriberQueue<Notification>(() => {
      signal.removeEventListener("abort", close)
      this.#subscribers.delete(subscriber)
    })
    this.#subscribers.add(subscriber)
    const initial = getInitialEvent()
    if (initial) subscriber.publish(initial)
    signal.addEventListener("abort", close, { once: true })
    if (signal.aborted) close()
    return subscriber
  }
}
