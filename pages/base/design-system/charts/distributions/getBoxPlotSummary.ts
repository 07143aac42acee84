import { isFiniteNumber } from "../data/ChartRow.ts"

export interface BoxPlotSummary {
  /** The ends of the lines at the box. */
  readonly min: number
  readonly max: number
  readonly q1: number
  readonly median: number
  readonly q3: number
  /** Of all values, those far out too. */
  readonly mean: number
  readonly outliers: readonly number[]
}

/** What lies further from the box than so many times its height is far out. */
const OUTLIER_REACH = 1.5

/** Nothing for no values. */
export function getBoxPlotSummary(values: readonly number[]): BoxPlotSummary | undefined {
  const sorted = values.filter(isFiniteNumber).toSorted((a, b) => a - b)
  if (sorted.length === 0) return undefined
  const [q1, median, q3] = [
    getQuantile(sorted, 0.25),
    getQuantile(sorted, 0.5),
    getQuantile(sorted, 0.75)
  ]
  const reach = OUTLIER_REACH * (q3 - q1)
  const isNear = (value: number) => value >= q1 - reach && value <= q3 + reach
  const near = sorted.filter(isNear)
  return {
    min: near[0] ?? q1,
    max: near.at(-1) ?? q3,
    q1,
    median,
    q3,
    // Each part by itself: the sum of large numbers may be none.
    mean: sorted.reduce((mean, value) => mean + value / sorted.length, 0),
    outliers: sorted.filter((value) => !isNear(value))
  }
}

/** Between two values by their distance, as spreadsheets do. */
function getQuantile(sortedValues: readonly number[], fraction: number): number {
  const place = (sortedValues.length - 1) * fraction
  const [below, above] = [sortedValues[Math.floor(place)]!, sortedValues[Math.ceil(place)]!]
  return below + (above - below) * (place % 1)
}
