import type { ChartRow } from "./ChartRow.ts"

/** The rows of one x value as one. */
export interface CoalescedRecord {
  readonly point: ChartRow
  readonly xValue: unknown
  /** The index of the first row with this value. */
  readonly originalIndex: number
}

/** Merges rows with equal x values at the place of the first. A row without one is dropped. */
export function coalesceDataByXAxis(
  data: readonly ChartRow[],
  xAxis: string
): readonly CoalescedRecord[] {
  const records = new Map<unknown, CoalescedRecord>()
  for (const [originalIndex, row] of data.entries()) {
    const xValue = readXValue(row, xAxis)
    if (xValue === undefined) continue
    const key = typeof xValue === "object" ? writeXValue(xValue) : xValue
    const known = records.get(key)
    if (known) records.set(key, { ...known, point: merge(known.point, row, xAxis) })
    else {
      const point = row[xAxis] === xValue ? row : { ...row, [xAxis]: xValue }
      records.set(key, { point, xValue, originalIndex })
    }
  }
  return [...records.values()]
}

export function readXValue(row: ChartRow, xAxis: string): unknown {
  const value = Object.hasOwn(row, xAxis) ? row[xAxis] : undefined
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
