/*
 * Drives the watch with fake timers and gathers its pings and its verdict in one list, so their
 * order is checked too.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { SilenceWatch } from "./SilenceWatch.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it("tells long work from a runtime that hangs, and does not wake an idle one", () => {
  const events: string[] = []
  const watch = new SilenceWatch(
    ({ method }) => events.push(method!),
    () => events.push("silent"),
    1000
  )
  const question = { jsonrpc: "2.0", id: "client-1", method: "turn/start" } as const
  watch.noteSent(question)
  vi.advanceTimersByTime(4000)
  // It works, and says so.
  watch.noteReceived({ jsonrpc: "2.0", id: "probe", error: {} })
  vi.advanceTimersByTime(4000)
  watch.noteReceived({ jsonrpc: "2.0", id: "client-1", result: {} })
  vi.advanceTimersByTime(60_000)
  // With ticks of 1000 ms each quiet stretch of four gives one ping, at its second tick. The
  // answer then stops the timer, so the idle minute adds none.
  expect(events).toEqual(["ping", "ping"])
  watch.noteSent(question)
  vi.advanceTimersByTime(60_000)
  expect(events).toEqual(["ping", "ping", "ping", "silent"])
})
