import { isWholeDay, readChartTime, type ChartRow } from "../../../base/design-system/index.ts"

const DAY_MS = 86_400_000
/** No ticker has a blank in its name. */
export const STOCK_CHART_X_AXIS_KEY = "at this time"

export interface StockRange {
  readonly startDate: string
  readonly endDate: string
  /** For each ticker its points, spread evenly over the dates. */
  readonly values: Readonly<Record<string, readonly (number | null)[]>>
}

/** Prices as they are, or their change since the first one in percent. */
export type StockBasis = "price" | "percent"

export interface StockChartInput {
  readonly basis: StockBasis
  readonly locale: string | undefined
  readonly range: StockRange
  readonly tickers: readonly string[]
}

export function buildStockChartRows({
  basis,
  locale,
  range,
  tickers
}: StockChartInput): readonly ChartRow[] {
  const series = tickers.map((ticker) => ({ ticker, points: getPoints(range, ticker) }))
  const count = series.reduce((most, { points }) => Math.max(most, points.length), 0)
  const start = readChartTime(range.startDate)
  const end = readChartTime(range.endDate)
  const span = start !== undefined && end !== undefined ? Math.max(0, end - start) : 0
  const format = new Intl.DateTimeFormat(locale, {
    ...selectStockDateFormatOptions(span),
    // A day without a time is the same day everywhere.
    ...(isWholeDay(range.startDate) && { timeZone: "UTC" })
  })
  return Array.from({ length: count }, (_, index) => {
    const ratio = count === 1 ? 0 : index / (count - 1)
    const label = span > 0 ? format.format(start! + ratio * span) : String(index + 1)
    const values = series.map(({ ticker, points }) => [
      ticker,
      readSeriesValue(points, index, basis)
    ])
    return { ...Object.fromEntries(values), [STOCK_CHART_X_AXIS_KEY]: label }
  })
}

/** The first and the last day; undefined where the texts are no dates. */
export function formatStockRange({ startDate, endDate }: StockRange, locale?: string) {
  const start = readChartTime(startDate)
  const end = readChartTime(endDate)
  if (start === undefined || end === undefined || end <= start) return undefined
  const format = new Intl.DateTimeFormat(locale, {
    dateStyle: "medium",
    ...(isWholeDay(startDate) && { timeZone: "UTC" })
  })
  return format.formatRange(start, end)
}

export const getPoints = ({ values }: StockRange, ticker: string): readonly (number | null)[] =>
  Object.hasOwn(values, ticker) ? values[ticker]! : []

/** Null where the series has no value, or nothing to compare it with. */
export function readSeriesValue(
  points: readonly (number | null)[],
  index: number,
  basis: StockBasis
): number | null {
  const value = points[index] ?? null
  if (value === null || basis === "price") return value
  const first = points.find((point) => point !== null && point !== 0)
  return first ? (value / first - 1) * 100 : null
}

/** A label says no more than it takes to tell the points apart. */
export function selectStockDateFormatOptions(spanMs: number): Intl.DateTimeFormatOptions {
  if (spanMs < 2 * DAY_MS) return { hour: "numeric", minute: "2-digit" }
  if (spanMs < 400 * DAY_MS) return { day: "numeric", month: "short" }
  if (spanMs < 2200 * DAY_MS) return { month: "short", year: "numeric" }
  return { year: "numeric" }
}
