/*
 * Tests a StoppableClock against real time: one wait must outlast the stop, another must end by
 * its signal during it.
 */
import { expect, it } from "vitest"
import { systemClock } from "./Clock.ts"
import { StoppableClock } from "./StoppableClock.ts"

it("lets no time come while it is stopped, and goes on from there", async () => {
  const clock = new StoppableClock()
  const { signal } = new AbortController()
  clock.stop()
  const stoppedAt = clock.now()
  const seen: string[] = []
  const isOver = clock.until(stoppedAt + 1, signal).then(() => seen.push("over"))
  const leave = new AbortController()
  const left = expect(clock.until(stoppedAt + 1, leave.signal)).rejects.toThrow()
  // Far longer than the 1 ms that both waits ask for, so a clock that still ran would show.
  await systemClock.until(Date.now() + 50, signal)
  expect(clock.now()).toBe(stoppedAt)
  leave.abort()
  await left

  seen.push("goes on")
  clock.goOn()
  // About 50 ms were lost; 40 leaves some room.
  expect(clock.now()).toBeLessThan(Date.now() - 40)
  await isOver
  expect(seen).toEqual(["goes on", "over"])
})
