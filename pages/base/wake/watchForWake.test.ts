/*
 * Plays sleep by moving the fake clock without running its timers, then counts the calls for
 * visible and hidden pages.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { watchForWake } from "./watchForWake.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const minute = 60_000
it.each([
  { when: "nothing happens", sleptMs: 0, isHidden: false, wakes: 0 },
  { when: "the machine sleeps", sleptMs: minute, isHidden: false, wakes: 1 },
  { when: "the browser slows a hidden page", sleptMs: minute, isHidden: true, wakes: 0 },
  { when: "the machine sleeps long", sleptMs: 10 * minute, isHidden: true, wakes: 1 }
])("$when", ({ sleptMs, isHidden, wakes }) => {
  vi.stubGlobal("document", { hidden: isHidden })
  const onWake = vi.fn()
  const stop = watchForWake(onWake)
  vi.advanceTimersByTime(minute)
  // The next tick, 5 seconds on, sees a gap of 65,000 ms for one minute of sleep: over the 20,000
  // of a visible page, under the 150,000 of a hidden one.
  vi.setSystemTime(Date.now() + sleptMs)
  vi.advanceTimersByTime(minute)
  expect(onWake).toHaveBeenCalledTimes(wakes)

  stop()
  // Even an hour's jump goes unnoticed once the watch has ended.
  vi.setSystemTime(Date.now() + 60 * minute)
  vi.advanceTimersByTime(minute)
  expect(onWake).toHaveBeenCalledTimes(wakes)
})
