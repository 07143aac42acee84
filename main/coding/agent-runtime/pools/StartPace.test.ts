/*
 * Checks on a fake clock that short runs delay later starts, that `hurry` lifts the delay, and
 * that long runs cause none.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { StartPace } from "./StartPace.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it("starts what ends at once less and less often, until somebody wants it", async () => {
  const pace = new StartPace()
  const countStarts = async (withinMs: number): Promise<number> => {
    let count = 0
    let isOver = false
    const run = async (): Promise<void> => {
      for (;;) {
        await pace.whenReady()
        if (isOver) return
        count++
        await new Promise((resolve) => setTimeout(resolve, 10))
        pace.noteEnd(10)
      }
    }
    void run()
    await vi.advanceTimersByTimeAsync(withinMs)
    // Stops this loop from counting if it wakes during a later call.
    isOver = true
    return count
  }
  expect(await countStarts(100_000)).toBe(8)
  pace.hurry()
  expect(await countStarts(1000)).toBe(3)
})

it("brings back at once what was well for long", async () => {
  const pace = new StartPace()
  // Five runs of an hour each. The clock is not advanced, so a delay would leave the wait below
  // hanging.
  for (let end = 0; end < 5; end++) pace.noteEnd(3_600_000)
  await pace.whenReady()
})
