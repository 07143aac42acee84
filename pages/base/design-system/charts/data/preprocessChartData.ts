import { readChartTime } from "./chartDates.ts"
import { isFiniteNumber, readSeries, type ChartRow } from "./ChartRow.ts"
import { coalesceDataByXAxis, readXValue, type CoalescedRecord } from "./coalesceDataByXAxis.ts"
import { interpolateMissingValues } from "./interpolateMissingValues.ts"

export interface ChartInput {
  readonly data: readonly ChartRow[]
  /** The key of the x value. */
  readonly xAxis: string
  readonly yAxisKeys: readonly string[]
  readonly variant: "bar" | "line"
  /** Rows stay as they came, neither merged nor sorted. */
  readonly preserveDataOrder?: boolean | undefined
  /** In which numbers may be written as texts. */
  readonly locale: string
}

/** The rows that a chart draws: one for each x value, dates in their order, lines without gaps. */
export function preprocessChartData(input: ChartInput): readonly ChartRow[] {
  const { xAxis, yAxisKeys, variant, preserveDataOrder } = input
  const data = withNumbers(input)
  const records = preserveDataOrder
    ? data.map((point, originalIndex): CoalescedRecord => {
        return { point, xValue: readXValue(point, xAxis), originalIndex }
      })
    : coalesceDataByXAxis(data, xAxis, yAxisKeys)
  const times = records.map(({ xValue }) => readChartTime(xValue))
  const hasDates = times.length > 0 && times.every((time) => time !== undefined)
  const sorted = hasDates && !preserveDataOrder ? sortByTime(records, times) : records
  if (variant === "bar") return sorted.map(({ point }) => point)
  return interpolateMissingValues(sorted, yAxisKeys, hasDates)
}

/** All series have a value of their own in each row, whatever their keys are: "constructor" names one, too. */
function withNumbers({ data, yAxisKeys, locale }: ChartInput): readonly ChartRow[] {
  if (data.every((row) => yAxisKeys.every((key) => isFiniteNumber(row[key])))) return data
  const series = yAxisKeys.map((key) => readSeries(data, key, locale))
  return data.map((row, index) => ({
    ...row,
    ...Object.fromEntries(yAxisKeys.map((key, place) => [key, series[place]![index]]))
  }))
}

function sortByTime(
  records: readonly CoalescedRecord[],
  times: readonly (number | undefined)[]
): readonly CoalescedRecord[] {
  const places = records.map((_, place) => place)
  return places.toSorted((a, b) => times[a]! - times[b]!).map((place) => records[place]!)
}
