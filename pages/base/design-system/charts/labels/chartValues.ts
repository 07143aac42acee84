import { isFiniteNumber, readSeries, type ChartRow } from "../data/ChartRow.ts"
import { getTooltipFractionDigits } from "./fractionDigits.ts"

const currencies: Readonly<Record<string, string>> = {
  USD: "$",
  EUR: "€",
  GBP: "£",
  JPY: "¥",
  INR: "₹"
}
const currencySigns = new Set(Object.values(currencies))
/** More digits than these come from calculating: 0.1 + 0.2 is 0.30000000000000004. */
const MOST_DIGITS = 15

/** What stands around a value: a currency before it, everything else behind. */
export interface UnitAffixes {
  readonly prefix: string
  readonly suffix: string
}

export function getUnitAffixes(unit: string | undefined): UnitAffixes {
  if (!unit) return { prefix: "", suffix: "" }
  const sign = currencies[unit.toUpperCase()] ?? unit
  return currencySigns.has(sign) ? { prefix: sign, suffix: "" } : { prefix: "", suffix: unit }
}

/** Words keep a distance, signs stand right behind the number. */
const writeSuffix = (suffix: string): string =>
  /^[\p{L}\p{N}]/u.test(suffix) ? `\u00a0${suffix}` : suffix

const formats = new Map<string, Intl.NumberFormat>()

/** Making a formatter takes a hundred times as long as using one. */
function getFormat(locale: string, options: Intl.NumberFormatOptions): Intl.NumberFormat {
  const key = `${locale} ${Object.entries(options).join()}`
  let format = formats.get(key)
  if (!format) {
    format = new Intl.NumberFormat(locale, options)
    formats.set(key, format)
  }
  return format
}

/** Written out, the largest and the smallest numbers have 300 digits and leave a chart no room. */
const isBeyondWords = (value: number): boolean =>
  value !== 0 && (Math.abs(value) >= 1e15 || Math.abs(value) < 1e-9)

function write(value: number, format: Intl.NumberFormat, { prefix, suffix }: UnitAffixes): string {
  const size = format.format(Math.abs(value))
  // What rounds to 0 has no sign. "-$5", not "$-5".
  const isNegative = value < 0 && size !== format.format(0)
  const number = isNegative && !prefix ? format.format(value) : size
  return `${isNegative && prefix ? "-" : ""}${prefix}${number}${writeSuffix(suffix)}`
}

export interface ChartTickFormat extends Partial<UnitAffixes> {
  readonly locale: string
}

/** Short, for a value that stands alone: "1.23K". */
export function formatChartAxisTick(
  value: unknown,
  { locale, prefix = "", suffix = "" }: ChartTickFormat
): string {
  if (!isFiniteNumber(value)) return String(value)
  const notation = isBeyondWords(value) ? "scientific" : "compact"
  const format = getFormat(locale, { notation, maximumSignificantDigits: 3 })
  return write(value, format, { prefix, suffix })
}

/**
 * Writes values that stand beside each other, `step` apart: with as many digits as tell neighbours apart, in
 * thousands and millions where that is shorter. 17,850 and 17,860 are not both "17.9K".
 */
export function createTickWriter(
  values: readonly number[],
  step: number,
  { locale, prefix = "", suffix = "" }: ChartTickFormat
): (value: number) => string {
  const largest = values.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
  if (!(step > 0) || !Number.isFinite(step) || largest === 0 || isBeyondWords(largest)) {
    return (value) => formatChartAxisTick(value, { locale, prefix, suffix })
  }
  // One more than the step has: half a step may have a label, too.
  const fractionDigits = 1 - Math.floor(Math.log10(step))
  const digits = Math.floor(Math.log10(largest)) + 1 + fractionDigits
  const short = getFormat(locale, {
    notation: "compact",
    maximumSignificantDigits: Math.max(3, Math.min(digits, MOST_DIGITS))
  })
  const long = getFormat(locale, { maximumFractionDigits: clampFraction(fractionDigits) })
  const lengthOf = (format: Intl.NumberFormat) =>
    values.reduce((longest, value) => Math.max(longest, format.format(value).length), 0)
  const format = lengthOf(short) < lengthOf(long) ? short : long
  return (value) => write(value, format, { prefix, suffix })
}

const clampFraction = (digits: number): number => Math.max(0, Math.min(digits, MOST_DIGITS))

export interface ChartTooltipFormat {
  readonly locale: string
  readonly maximumFractionDigits: number
  readonly unit?: string | undefined
}

/** Exact, whatever the axis says. */
export function formatChartTooltipValue(
  value: unknown,
  { locale, maximumFractionDigits, unit }: ChartTooltipFormat
): string {
  if (!isFiniteNumber(value)) return String(value)
  const format = isBeyondWords(value)
    ? getFormat(locale, { notation: "scientific", maximumSignificantDigits: MOST_DIGITS })
    : getFormat(locale, { maximumFractionDigits })
  return write(value, format, getUnitAffixes(unit))
}

/** Writes the values of a chart, all equally exactly. They are looked through when somebody wants to know one. */
export function createValueWriter(
  getValues: () => readonly number[],
  { locale, unit }: { readonly locale: string; readonly unit?: string | undefined }
): (value: unknown) => string {
  let maximumFractionDigits: number | undefined
  return (value) => {
    maximumFractionDigits ??= getTooltipFractionDigits(getValues())
    return formatChartTooltipValue(value, { locale, maximumFractionDigits, unit })
  }
}

export interface ChartValues {
  readonly data: readonly ChartRow[]
  readonly yAxisKeys: readonly string[]
  readonly locale: string
  readonly unit?: string | undefined
}

export function createChartTooltipValueFormatter({
  data,
  yAxisKeys,
  locale,
  unit
}: ChartValues): (value: unknown) => string {
  const getValues = () =>
    yAxisKeys.flatMap((key) => readSeries(data, key, locale)).filter(isFiniteNumber)
  return createValueWriter(getValues, { locale, unit })
}
