/*
 * Runs the watcher on fake timers against a promise that the test swaps, first answered, then
 * pending, then resolved.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { watchForHangs } from "./watchForHangs.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it("tells once that a page hangs, and that it answers again", async () => {
  const told: boolean[] = []
  let answer = Promise.resolve()
  const stop = watchForHangs(
    () => answer,
    (isResponsive) => told.push(isResponsive)
  )
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told).toEqual([])
  const hang = Promise.withResolvers<void>()
  answer = hang.promise
  // The check at 65 seconds asks, the one at 70 tells of the hang, and the later ones stay silent.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told).toEqual([false])
  hang.resolve()
  await vi.advanceTimersByTimeAsync(0)
  expect(told).toEqual([false, true])
  stop()
  expect(vi.getTimerCount()).toBe(0)
})
