import { isFiniteNumber, type ChartRow } from "./ChartRow.ts"

/** "stacked" adds the values up, "percentage" their shares of the row. */
export type ChartStacking = "stacked" | "percentage"

/** The piece of a stack that one series has in one row. */
export interface StackSegment {
  readonly start: number
  readonly end: number
  /** What is drawn: the number or its share, or nothing for a row without one. */
  readonly value: number | undefined
}

export interface ChartBounds {
  readonly min: number
  readonly max: number
}

/** For each series its segment in each row: up from 0 for positive values, down for negative ones. */
export function stackChartData(
  rows: readonly ChartRow[],
  yAxisKeys: readonly string[],
  stacking: ChartStacking
): readonly (readonly StackSegment[])[] {
  const series: StackSegment[][] = yAxisKeys.map(() => [])
  for (const row of rows) {
    const values = yAxisKeys.map((key) => (isFiniteNumber(row[key]) ? row[key] : undefined))
    const total = values.reduce<number>((sum, value = 0) => sum + Math.abs(value), 0)
    let [positive, negative, last] = [0, 0, 0]
    for (const [index, raw] of values.entries()) {
      const isShare = raw !== undefined && stacking !== "stacked"
      const value = isShare ? (total === 0 ? 0 : (raw / total) * 100) : raw
      const size = value ?? 0
      const start = value === 0 ? last : size < 0 ? negative : positive
      const end = start + size
      series[index]!.push({ start, end, value })
      if (size === 0) continue
      if (size < 0) negative = end
      else positive = end
      last = end
    }
  }
  return series
}

export function getChartStackBounds(
  segments: readonly (readonly StackSegment[])[]
): ChartBounds | undefined {
  return findBounds(
    segments.flat().flatMap(({ start, end, value }) => (value === undefined ? [] : [start, end]))
  )
}

export const getNumericDataBounds = (
  rows: readonly ChartRow[],
  yAxisKeys: readonly string[]
): ChartBounds | undefined => {
  let [min, max] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY]
  for (const key of yAxisKeys) {
    for (const row of rows) {
      const value = row[key]
      if (!isFiniteNumber(value)) continue
      if (value < min) min = value
      if (value > max) max = value
    }
  }
  return min <= max ? { min, max } : undefined
}

/** Without a call with an argument for each value, of which there may be too many. */
function findBounds(values: readonly number[]): ChartBounds | undefined {
  if (values.length === 0) return undefined
  let [min, max] = [values[0]!, values[0]!]
  for (const value of values) {
    if (value < min) min = value
    if (value > max) max = value
  }
  return { min, max }
}
