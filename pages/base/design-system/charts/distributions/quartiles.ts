/*
 * Finds the quartiles of the finite values, then the furthest values within reach of the box as
 * `low` and `high`; the remaining ones are outliers, in ascending order.
 */
import { isFiniteNumber } from "../data/ChartRow.ts"

export interface BoxPlotValues {
  readonly low: number
  readonly q1: number
  readonly median: number
  readonly q3: number
  readonly high: number
  /** What lies more than one and a half boxes away from the box. */
  readonly outliers: readonly number[]
}

/** Nothing for no values. */
export function measureBox(values: readonly number[]): BoxPlotValues | undefined {
  const sorted = values.filter(isFiniteNumber).toSorted((a, b) => a - b)
  if (sorted.length === 0) return undefined
  const at = (part: number) => {
    // May fall between two values, which are then blended. For 1, 2, 3, 4 and a part of 0.25 it is
    // 0.75, which gives 1.75.
    const place = (sorted.length - 1) * part
    const [below, above] = [sorted[Math.floor(place)]!, sorted[Math.ceil(place)]!]
    return below + (above - below) * (place % 1)
  }
  const [q1, median, q3] = [at(0.25), at(0.5), at(0.75)]
  const reach = 1.5 * (q3 - q1)
  const isNear = (value: number) => value >= q1 - reach && value <= q3 + reach
  const near = sorted.filter(isNear)
  return {
    low: near[0]!,
    q1,
    median,
    q3,
    high: near.at(-1)!,
    outliers: sorted.filter((value) => !isNear(value))
  }
}
