/*
 * Tests with fake timers that many calls become few runs, both for delayed and for immediate
 * reloads.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { coalescedReload } from "./coalescedReload.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it("runs once for a burst, and again while it does not end", async () => {
  let runs = 0
  const { reload } = coalescedReload(async () => {
    runs++
  })
  for (let call = 0; call < 10; call++) reload()
  expect(runs).toBe(0)
  await vi.advanceTimersByTimeAsync(1000)
  expect(runs).toBe(1)

  // Calls 100 ms apart never leave the 250 ms of quiet. Over these 5000 ms the ceiling of 2000 ms
  // fires twice, which takes the count from 1 to 3.
  for (let tick = 0; tick < 50; tick++) {
    reload()
    await vi.advanceTimersByTimeAsync(100)
  }
  expect(runs).toBe(3)
})

it("never runs twice at once, and once more for all that came meanwhile", async () => {
  const finish: (() => void)[] = []
  const { flush } = coalescedReload(
    () =>
      new Promise<void>((resolve, reject) =>
        finish.push(finish.length === 0 ? () => reject(new Error("offline")) : resolve)
      )
  )
  flush()
  flush()
  flush()
  expect(finish).toHaveLength(1)
  // The first run fails, and the one that was wanted meanwhile still follows.
  finish[0]!()
  await vi.advanceTimersByTimeAsync(0)
  expect(finish).toHaveLength(2)
  finish[1]!()
  await vi.advanceTimersByTimeAsync(5000)
  expect(finish).toHaveLength(2)
})
