import { readChartTime } from "./chartDates.ts"
import { isFiniteNumber, normalizeSeriesValue, type ChartRow } from "./ChartRow.ts"
import type { CoalescedRecord } from "./coalesceDataByXAxis.ts"

interface PositionedRow {
  readonly position: number
  readonly point: Record<string, unknown>
}

/** Fills the gaps inside each series along straight lines. Before its first value and after its last stays nothing. */
export function interpolateMissingValues(
  records: readonly CoalescedRecord[],
  yAxisKeys: readonly string[],
  hasDates: boolean
): readonly ChartRow[] {
  const rows = records.map(({ point, xValue }, index): PositionedRow => {
    const position = hasDates ? readChartTime(xValue) : isFiniteNumber(xValue) ? xValue : undefined
    return { position: position ?? index, point: { ...normalizeRow(point, yAxisKeys) } }
  })
  for (const key of yAxisKeys) interpolateMissingValuesForKey(rows, key)
  return rows.map(({ point }) => point)
}

/** A series value that is no number is none. */
export const normalizeRow = (row: ChartRow, yAxisKeys: readonly string[]): ChartRow => ({
  ...row,
  ...Object.fromEntries(yAxisKeys.map((key) => [key, normalizeSeriesValue(row[key])]))
})

function interpolateMissingValuesForKey(rows: readonly PositionedRow[], key: string): void {
  let previous = -1
  for (const [index, { point }] of rows.entries()) {
    if (typeof point[key] !== "number") continue
    if (previous >= 0 && index > previous + 1) interpolateGap(rows, key, previous, index)
    previous = index
  }
}

function interpolateGap(
  rows: readonly PositionedRow[],
  key: string,
  previous: number,
  next: number
): void {
  const [from, to] = [rows[previous]!, rows[next]!]
  for (let index = previous + 1; index < next; index++) {
    const span = to.position - from.position
    const ratio =
      span === 0
        ? (index - previous) / (next - previous)
        : (rows[index]!.position - from.position) / span
    rows[index]!.point[key] = interpolateValue(
      Number(from.point[key]),
      Number(to.point[key]),
      ratio
    )
  }
}

const interpolateValue = (from: number, to: number, ratio: number): number =>
  from + (to - from) * ratio
