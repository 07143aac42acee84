import { isFiniteNumber, normalizeSeriesValue, type ChartRow } from "../data/ChartRow.ts"
import { getTooltipFractionDigits } from "./fractionDigits.ts"

const currencies: Readonly<Record<string, string>> = {
  USD: "$",
  EUR: "€",
  GBP: "£",
  JPY: "¥",
  INR: "₹"
}
const currencySigns = new Set(Object.values(currencies))
const fewestCompact = 10_000

export interface ChartTickFormat {
  readonly locale: string
  readonly prefix?: string
  readonly suffix?: string
}

/** What stands around a value: a currency before it, everything else behind. */
export function getUnitAffixes(unit: string | undefined): {
  readonly prefix: string
  readonly suffix: string
} {
  if (!unit) return { prefix: "", suffix: "" }
  const sign = currencies[unit.toUpperCase()] ?? unit
  return currencySigns.has(sign) ? { prefix: sign, suffix: "" } : { prefix: "", suffix: unit }
}

/** Words keep a distance, signs stand right behind the number. */
const writeSuffix = (suffix: string): string =>
  /^\p{L}/u.test(suffix) ? `\u00a0${suffix}` : suffix

const formats = new Map<string, Intl.NumberFormat>()

/** Making a formatter takes a hundred times as long as using one. */
function getFormat(
  locale: string,
  digits: "compact" | "scientific" | { readonly maximumFractionDigits: number }
): Intl.NumberFormat {
  const isShort = typeof digits === "string"
  const key = `${locale} ${isShort ? digits : digits.maximumFractionDigits}`
  let format = formats.get(key)
  if (!format) {
    const options = isShort ? { notation: digits, maximumSignificantDigits: 3 } : digits
    format = new Intl.NumberFormat(locale, options)
    formats.set(key, format)
  }
  return format
}

/** Written out, the largest and the smallest numbers have 300 digits and leave a chart no room. */
const isBeyondWords = (value: number): boolean =>
  value !== 0 && (Math.abs(value) >= 1e15 || Math.abs(value) < 1e-9)

function write(value: number, format: Intl.NumberFormat, prefix: string, suffix: string): string {
  // "-$5", not "$-5".
  const isSignFirst = value < 0 && prefix !== ""
  const number = format.format(isSignFirst ? Math.abs(value) : value)
  return `${isSignFirst ? "-" : ""}${prefix}${number}${writeSuffix(suffix)}`
}

/** Short, for an axis: "1.23K". */
export function formatChartAxisTick(
  value: unknown,
  { locale, prefix = "", suffix = "" }: ChartTickFormat
): string {
  if (!isFiniteNumber(value)) return String(value)
  const format = getFormat(locale, isBeyondWords(value) ? "scientific" : "compact")
  return write(value, format, prefix, suffix)
}

export interface ChartTooltipFormat {
  readonly locale: string
  readonly maximumFractionDigits: number
  readonly unit?: string | undefined
}

/** Exact, until a number is so long that nobody reads it. */
export function formatChartTooltipValue(
  value: unknown,
  { locale, maximumFractionDigits, unit }: ChartTooltipFormat
): string {
  if (!isFiniteNumber(value)) return String(value)
  const { prefix, suffix } = getUnitAffixes(unit)
  if (Math.abs(value) >= fewestCompact)
    return formatChartAxisTick(value, { locale, prefix, suffix })
  return write(value, getFormat(locale, { maximumFractionDigits }), prefix, suffix)
}

export interface ChartValues {
  readonly data: readonly ChartRow[]
  readonly yAxisKeys: readonly string[]
  readonly locale: string
  readonly unit?: string | undefined
}

/** All values of a chart are written equally exactly. */
export function createChartTooltipValueFormatter({
  data,
  yAxisKeys,
  locale,
  unit
}: ChartValues): (value: unknown) => string {
  const values = data
    .flatMap((row) => yAxisKeys.map((key) => normalizeSeriesValue(row[key])))
    .filter(isFiniteNumber)
  const maximumFractionDigits = getTooltipFractionDigits(values)
  return (value) => formatChartTooltipValue(value, { locale, maximumFractionDigits, unit })
}
