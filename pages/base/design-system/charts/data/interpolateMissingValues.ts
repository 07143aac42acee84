/*
 * Works out missing values from where rows lie on the x axis. The rows are copied first and only
 * the copies are written to, one series at a time, so the given records keep their gaps. A walk
 * along each series remembers the last number and fills backwards once the next one turns up.
 */
import { readChartTime } from "./chartDates.ts"
import { isFiniteNumber, type ChartRow } from "./ChartRow.ts"
import type { CoalescedRecord } from "./coalesceDataByXAxis.ts"

interface PositionedRow {
  readonly position: number
  readonly point: Record<string, unknown>
}

/**
 * Fills the gaps inside each series along straight lines, but for those where something stands that nobody can
 * read. Before its first value and after its last stays nothing.
 */
export function interpolateMissingValues(
  records: readonly CoalescedRecord[],
  yAxisKeys: readonly string[],
  hasDates: boolean
): readonly ChartRow[] {
  const isWhole = records.every(({ point }) => yAxisKeys.every((key) => isFiniteNumber(point[key])))
  if (isWhole) return records.map(({ point }) => point)
  const rows = records.map(({ point, xValue }, index): PositionedRow => {
    const position = hasDates ? readChartTime(xValue) : isFiniteNumber(xValue) ? xValue : undefined
    return { position: position ?? index, point: { ...point } }
  })
  for (const key of yAxisKeys) interpolateMissingValuesForKey(rows, key)
  return rows.map(({ point }) => point)
}

function interpolateMissingValuesForKey(rows: readonly PositionedRow[], key: string): void {
  let previous = -1
  for (const [index, { point }] of rows.entries()) {
    // Forgetting the last number leaves the gap open on both sides: 4, `null`, −5 stays as it is.
    if (point[key] === null) previous = -1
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
    // From 0 on the 1st to 10 on the 11th, the 2nd has the ratio 1 / 10 and gets 1. Ends at the
    // same position would divide by 0, so rows are counted there.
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
