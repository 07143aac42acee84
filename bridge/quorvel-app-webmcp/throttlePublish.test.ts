/*
 * Checks the spacing with an interval of 100 ms on faked time.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { throttlePublish } from "./throttlePublish.ts"

// The throttle reads performance.now, so that clock has to move with the timers. Microtasks stay
// real, which is why the first send is awaited.
beforeEach(() => void vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] }))
afterEach(() => void vi.useRealTimers())

it("sends the first change in the same turn, and a burst after it once", async () => {
  const send = vi.fn()
  const { publish, flush } = throttlePublish(send, 100)
  publish()
  publish()
  expect(send).toHaveBeenCalledTimes(0)
  await Promise.resolve()
  expect(send).toHaveBeenCalledTimes(1)

  publish()
  publish()
  publish()
  vi.advanceTimersByTime(99)
  expect(send).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1)
  expect(send).toHaveBeenCalledTimes(2)

  // The first flush sends and clears the timer, the second finds nothing queued.
  publish()
  flush()
  flush()
  expect(send).toHaveBeenCalledTimes(3)
  vi.advanceTimersByTime(1000)
  expect(send).toHaveBeenCalledTimes(3)
})
