import { Effect, Queue, Stream } from "effect"
import { BrowserError, type BrowserState } from "#shared/desktop/modules/index.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import type { BrowserService } from "./BrowserService.ts"

/** Only the last ones count: a page can have a new title a thousand times a second. */
const newestOnly = { bufferSize: 16, strategy: "sliding" } as const

/** The tab's state, now and after each change. While it is followed, its page stays open. */
export const browserState = (
  service: Pick<BrowserService, "state" | "subscribe">,
  instanceId: string
): Stream.Stream<BrowserState, BrowserError> =>
  followTab<BrowserState>((tell) => {
    const stop = service.subscribe(instanceId, tell)
    tell(service.state(instanceId))
    return stop
  })

/** Fails when the tab was closed. */
export const followTab = <Value>(
  subscribe: (tell: (value: Value) => void) => () => void
): Stream.Stream<Value, BrowserError> =>
  Stream.callback<Value, BrowserError>(
    (queue) =>
      Effect.acquireRelease(
        Effect.try({
          try: () => subscribe((value) => void Queue.offerUnsafe(queue, value)),
          catch: toBrowserError
        }),
        (stop) => Effect.sync(stop)
      ),
    newestOnly
  )

export const toBrowserError = (error: unknown): BrowserError =>
  new BrowserError({ message: messageOf(error) })
