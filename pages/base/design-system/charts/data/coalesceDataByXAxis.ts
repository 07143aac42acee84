import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { isFiniteNumber, type ChartRow } from "./ChartRow.ts"

/** The rows of one x value as one. */
export interface CoalescedRecord {
  readonly point: ChartRow
  readonly xValue: unknown
  /** The index of the first row with this value. */
  readonly originalIndex: number
}

/**
 * Merges rows with equal x values at the place of the first. Those of which each has a value of its own for a
 * series stay apart, as the two Januaries of two years. A row without an x value is dropped.
 */
export function coalesceDataByXAxis(
  data: readonly ChartRow[],
  xAxis: string,
  yAxisKeys: readonly string[]
): readonly CoalescedRecord[] {
  const records: CoalescedRecord[] = []
  const places = new Map<unknown, number>()
  const disagrees = (point: ChartRow, row: ChartRow): boolean =>
    yAxisKeys.some(
      (key) => isFiniteNumber(point[key]) && isFiniteNumber(row[key]) && point[key] !== row[key]
    )
  for (const [originalIndex, row] of data.entries()) {
    const xValue = readXValue(row, xAxis)
    if (xValue === undefined) continue
    const key = typeof xValue === "object" ? writeXValue(xValue) : xValue
    const place = places.get(key)
    const known = place === undefined ? undefined : records[place]
    if (known && !disagrees(known.point, row)) {
      records[place!] = { ...known, point: merge(known.point, row, xAxis) }
    } else {
      const point = row[xAxis] === xValue ? row : { ...row, [xAxis]: xValue }
      places.set(key, records.length)
      records.push({ point, xValue, originalIndex })
    }
  }
  return records
}

export function readXValue(row: ChartRow, xAxis: string): unknown {
  const value = getOwn(row, xAxis)
  if (typeof value === "string") return value.trim() || undefined
  return value ?? undefined
}

/** The later row wins, but a value that it lacks never takes one away. */
function merge(point: ChartRow, row: ChartRow, xAxis: string): ChartRow {
  const present = Object.entries(row).filter(
    ([key, value]) => key !== xAxis && value !== undefined && value !== null && value !== ""
  )
  return { ...point, ...Object.fromEntries(present) }
}

/** As a text, in which equal values are equal. */
export function writeXValue(value: unknown): string {
  if (value instanceof Date) return value.toISOString()
  return typeof value === "string" ? value : (JSON.stringify(value) ?? "")
}
