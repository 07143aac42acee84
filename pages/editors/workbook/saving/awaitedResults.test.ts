/*
 * Checks which edited cells AwaitedResults still holds, and when it calls their totals late, as
 * formula runs begin, restart and end.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { AwaitedResults } from "./AwaitedResults.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const cell = (row: number) => ({
  Stock: { startRow: row, startColumn: 1, endRow: row, endColumn: 1 }
})

it("calls totals old when formulas have not followed for a while, until they have", () => {
  const awaited = new AwaitedResults(() => {})
  awaited.add(cell(1))
  awaited.begin()
  awaited.add(cell(5))
  vi.advanceTimersByTime(3000)
  // The one that was stopped has begun anew, with both.
  awaited.begin()
  expect([awaited.edited, awaited.areLate]).toEqual([
    { Stock: { startRow: 1, startColumn: 1, endRow: 5, endColumn: 1 } },
    false
  ])
  vi.advanceTimersByTime(3000)
  expect(awaited.areLate).toBe(true)
  awaited.add(cell(7))
  awaited.end()
  // Row 7 was added after the run began, so the end of that run clears rows 1 to 5 and keeps it.
  expect([awaited.edited, awaited.areLate]).toEqual([cell(7), false])
  awaited.begin()
  awaited.end()
  // No timer may be left that makes an empty set late.
  vi.advanceTimersByTime(10_000)
  expect([awaited.isEmpty, awaited.areLate]).toEqual([true, false])
})
