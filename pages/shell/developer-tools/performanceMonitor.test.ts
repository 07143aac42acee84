/*
 * Checks the two calculations behind the performance monitor: shares from two samples, and the
 * points of the line.
 */
import { expect, it } from "vitest"
import { processDetailsBetween } from "./processDetailsBetween.ts"
import { HISTORY_LENGTH, sparklinePoints } from "./sparklinePoints.ts"

const sampleAt = (at: number, ...costs: readonly (readonly [number, number, number])[]) => ({
  at,
  processes: costs.map(([pid, cpuSeconds, memoryMb]) => ({
    pid,
    label: `Process ${pid}`,
    cpuSeconds,
    memoryMb
  }))
})

it("tells the share of each process since the last look, the largest first", () => {
  const before = sampleAt(1000, [1, 5, 10], [2, 9, 20])
  // The first process has used 3 more processor seconds within 2000 ms, which makes 150 percent.
  // The order follows memory: 30, 20, 10.
  const now = sampleAt(3000, [1, 8, 10], [2, 1, 20], [3, 1, 30])
  const sharesOf = (previous: typeof before | null) =>
    processDetailsBetween(previous, now).map(({ pid, cpuPercent }) => [pid, cpuPercent])
  expect(sharesOf(null)).toEqual([
    [3, null],
    [2, null],
    [1, null]
  ])
  // The second id belongs to another process by now, and the third was not there.
  expect(sharesOf(before)).toEqual([
    [3, null],
    [2, null],
    [1, 150]
  ])
  // Between a sample and itself no time has passed, so no share can be told.
  expect(sharesOf(now)).toEqual(sharesOf(null))
})

it("draws what is known at the right edge", () => {
  const width = HISTORY_LENGTH - 1
  // The highest value, 4, lies at the top, and 2 halfway down at 5. The unknown value gets no
  // point but keeps its step.
  expect(sparklinePoints([0, 4, null, 2], width, 10)).toBe(
    `${width - 3}.0,10.0 ${width - 2}.0,0.0 ${width}.0,5.0`
  )
  expect(sparklinePoints([0, 0], width, 10)).toBe(`${width - 1}.0,10.0 ${width}.0,10.0`)
})
