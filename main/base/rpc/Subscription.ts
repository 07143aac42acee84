import { Stream } from "effect"

/**
 * How many values wait for a page, and the most that it gets at once. Small enough that a page never
 * stands still over them, large enough that a burst does not wait for an answer to each.
 */
const capacity = 256

/** What a subscription's handler answers with. It runs until the page unsubscribes or has gone. */
export const Subscription = {
  /** Each element reaches the page once. */
  events: <Event, Failure, Services>(stream: Stream.Stream<Event, Failure, Services>) =>
    Stream.toQueue(stream, { capacity }),

  /** The stream tells the current value, and again whenever there is another one. */
  fromValues: <Value, Failure, Services>(stream: Stream.Stream<Value, Failure, Services>) =>
    Stream.toQueue(Stream.changesWith(stream, Object.is), { capacity })
}
