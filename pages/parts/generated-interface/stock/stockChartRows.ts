import { isWholeDay, readChartTime, type ChartRow } from "../../../base/design-system/index.ts"

const DAY_MS = 86_400_000
/** No ticker has a blank in its name. */
export const STOCK_CHART_X_AXIS_KEY = "at this time"

export interface StockRange {
  readonly startDate: string
  readonly endDate: string
  /** For each ticker its points, spread evenly over the dates. NaN is one that nobody can read. */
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
  // Two days without points between them have no hours to tell.
  const isDaily = count > 1 && span >= (count - 1) * DAY_MS
  const format = new Intl.DateTimeFormat(locale, {
    ...selectStockDateFormatOptions(isDaily ? Math.max(span, 2 * DAY_MS) : span),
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

/** The first and the last day. What are no dates stays as it was written. */
export function formatStockRange({ startDate, endDate }: StockRange, locale?: string) {
  const start = readChartTime(startDate)
  const end = readChartTime(endDate)
  if (start === undefined || end === undefined) return `${startDate} – ${endDate}`
  if (end <= start) return undefined
  const format = new Intl.DateTimeFormat(locale, {
    dateStyle: "medium",
    ...(isWholeDay(startDate) && { timeZone: "UTC" })
  })
  return format.formatRange(start, end)
}

export const getPoints = ({ values }: StockRange, ticker: string): readonly (number | null)[] =>
  Object.hasOwn(values, ticker) ? values[ticker]! : []

export const isPrice = (point: number | null | undefined): point is number =>
  point !== null && Number.isFinite(point)

/** A change in percent says something only of what began above 0: oil went from -37.63 to 10.01. */
export const canCompare = (points: readonly (number | null)[]): boolean =>
  (findFirstPrice(points) ?? 0) > 0

const findFirstPrice = (points: readonly (number | null)[]): number | undefined =>
  points.find((point) => isPrice(point) && point !== 0) ?? undefined

/** Null where the series has no value, or nothing to compare it with. */
export function readSeriesValue(
  points: readonly (number | null)[],
  index: number,
  basis: StockBasis
): number | null {
  const value = points[index] ?? null
  if (value === null || basis === "price") return value
  return canCompare(points) ? (value / findFirstPrice(points)! - 1) * 100 : null
}

/** A label says no more than it takes to tell the points apart. */
export function selectStockDateFormatOptions(spanMs: number): Intl.DateTimeFormatOptions {
  if (spanMs < 2 * DAY_MS) return { hour: "numeric", minute: "2-digit" }
  if (spanMs < 400 * DAY_MS) return { day: "numeric", month: "short" }
  if (spanMs < 2200 * DAY_MS) return { month: "short", year: "numeric" }
  return { year: "numeric" }
}
