import { isWholeDay, readChartTime } from "../data/chartDates.ts"
import { writeXValue } from "../data/coalesceDataByXAxis.ts"

const dayMs = 86_400_000

/** Writes the x values: dates as short as tells them apart, everything else as it is. */
export function makeCategoryFormatter(
  values: readonly unknown[],
  locale: string
): (value: unknown) => string {
  const times = values.map(readChartTime)
  if (values.length === 0 || times.includes(undefined)) return writeXValue
  const known = times as readonly number[]
  const span = known.reduce(largest) - known.reduce(smallest)
  const hasDays = values.every(isWholeDay)
  const hasMonthsOnly = values.every((value) => /^\d{4}-\d{2}$/.test(String(value)))
  const format = new Intl.DateTimeFormat(locale, {
    ...chooseParts(span, hasDays, hasMonthsOnly),
    // A day without a time is the same everywhere.
    ...(hasDays && { timeZone: "UTC" })
  })
  return (value) => format.format(readChartTime(value))
}

// Spread out as arguments, very many values would overflow the stack.
const largest = (a: number, b: number): number => Math.max(a, b)
const smallest = (a: number, b: number): number => Math.min(a, b)

function chooseParts(
  span: number,
  hasDays: boolean,
  hasMonthsOnly: boolean
): Intl.DateTimeFormatOptions {
  if (hasMonthsOnly) return { month: "short", year: "numeric" }
  if (!hasDays && span < 2 * dayMs) return { hour: "numeric", minute: "2-digit" }
  if (span < 300 * dayMs) return { day: "numeric", month: "short" }
  return { day: "numeric", month: "short", year: "numeric" }
}
