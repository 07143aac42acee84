import { isWholeDay, readChartTime } from "../data/chartDates.ts"
import { writeXValue } from "../data/coalesceDataByXAxis.ts"
import { chooseDateParts, DAY_MS, makeDateFormat, type DateStep } from "./chooseDateParts.ts"

/** Writes the x values: dates as short as tells them apart, everything else as it is. */
export function makeCategoryFormatter(
  values: readonly unknown[],
  locale: string,
  times: readonly (number | undefined)[] = values.map(readChartTime)
): (value: unknown) => string {
  if (values.length === 0 || times.includes(undefined)) return writeXValue
  const known = times as readonly number[]
  const span = known.reduce(largest) - known.reduce(smallest)
  const parts = chooseDateParts(span, findStep(values, known))
  const format = makeDateFormat(locale, parts, values.every(isWholeDay))
  return (value) => format.format(readChartTime(value))
}

// Spread out as arguments, very many values would overflow the stack.
const largest = (a: number, b: number): number => Math.max(a, b)
const smallest = (a: number, b: number): number => Math.min(a, b)

function findStep(values: readonly unknown[], times: readonly number[]): DateStep {
  if (values.every((value) => /^\d{4}-\d{2}$/.test(String(value)))) return "month"
  if (values.every(isWholeDay)) return "day"
  const sorted = times.toSorted((a, b) => a - b)
  // The day on which clocks change is shorter.
  const isDaily =
    sorted.length > 1 &&
    sorted.every((time, index) => {
      const distance = time - (sorted[index - 1] ?? Number.NEGATIVE_INFINITY)
      return distance === 0 || distance > 0.9 * DAY_MS
    })
  return isDaily ? "day" : "time"
}
