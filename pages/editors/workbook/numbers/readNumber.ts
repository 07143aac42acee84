import { getNumfmtParseValueFilter, numfmt } from "@univerjs/core"
import { getSeparators } from "./getSeparators.ts"
import { withYear } from "./withYear.ts"

export interface WrittenNumber {
  readonly value: number
  /** None where the number looks as it would anyway. */
  readonly pattern?: string
}

/** A sign of money on one side, or one for percent behind, with the blanks that some people leave there. */
const SIGNED = /^([+-]?)(?:(\p{Sc})(\s*))?([^%\p{Sc}]+?)(?:(\s*)([%\p{Sc}]))?$/u
/** Money that is written in letters, by regions. */
const MONEY_WORDS: Readonly<Record<string, string>> = { BR: "R$", CH: "CHF", PL: "zł", UA: "грн" }
const ANY_MONEY = "¤"

/** What a text means to somebody who writes numbers and dates in this way, such as "de-AT". Null for words. */
export function readNumber(text: string, locale: string): WrittenNumber | null {
  const written = withYear(text.trim(), locale)
  const { v: value, z: pattern } = getNumfmtParseValueFilter(written, { locale }) ?? {}
  const isDateOrPower = pattern && (numfmt.isDateFormat(pattern) || pattern.includes("E+"))
  const special = readDuration(written) ?? readFraction(written) ?? readKoreanDay(written)
  if (special) return special
  if (isDateOrPower && typeof value === "number") return { value, pattern }
  const word = MONEY_WORDS[locale.slice(-2)] ?? ANY_MONEY
  const number = readAmount(written.replace(word, ANY_MONEY), locale)
  return number?.pattern ? { ...number, pattern: number.pattern.replace(ANY_MONEY, word) } : number
}

function readAmount(written: string, locale: string): WrittenNumber | null {
  // As accounts write what is below zero.
  const [, negative] = /^\(([^()+-]+)\)$/.exec(written) ?? []
  if (negative) return readAmount(`-${negative}`, locale)
  const [, sign = "", before, blankBefore, digits = "", blankAfter, after] =
    SIGNED.exec(written) ?? []
  const number = before && after ? null : readDigits(sign + digits, locale)
  if (!number || (!before && !after)) return number
  const hasFraction = digits.includes(getSeparators(locale).decimal)
  if (after === "%") {
    // 5.5 % are 0.055, and not 0.05500000000000001.
    const share = Number((number.value / 100).toPrecision(15))
    return { value: share, pattern: hasFraction ? "0.00%" : "0%" }
  }
  const amount = hasFraction ? "#,##0.00" : "#,##0"
  const pattern = before
    ? `"${before}"${blankBefore ? " " : ""}${amount}`
    : `${amount}${blankAfter ? " " : ""}"${after}"`
  return { ...number, pattern }
}

/**
 * Whether a text names something by digits, such as a card, a phone or 0x1F. Spreadsheets keep fifteen digits of a
 * number, and put zeros in place of the others.
 */
export const isDigitCode = (text: string): boolean =>
  /^\s*(?:\d{16,}|\+\d{10,}|0[xob][\da-f]+)\s*$/i.test(text)

/**
 * Whether the grid makes the same of a text in a language. It would drop the blank beside a sign of money, show 24:00 as
 * 00:00, and write the days of others in its own order.
 */
export function isReadByGrid(text: string, number: WrittenNumber, locale: string): boolean {
  const read = getNumfmtParseValueFilter(text.trim(), { locale })
  if (read?.v !== number.value) return false
  const isDate = number.pattern !== undefined && numfmt.isDateFormat(number.pattern)
  return isDate ? read.z === number.pattern : !/\p{Sc}\s+\d|\d\s+\p{Sc}/u.test(text)
}

/** Of a day or more, such as the hours of a week. The grid reads times of a day alone. */
function readDuration(written: string): WrittenNumber | null {
  const [, hours, minutes, seconds] = /^(\d{2,4}):([0-5]\d)(?::([0-5]\d))?$/.exec(written) ?? []
  if (!hours || Number(hours) < 24) return null
  const days = (Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds ?? 0)) / 86_400
  // A number with more digits would be a text to the grid.
  const value = Number(days.toPrecision(15))
  return { value, pattern: seconds ? "[h]:mm:ss" : "[h]:mm" }
}

/** Such as "1 1/2". Without the first number it would be a date. */
function readFraction(written: string): WrittenNumber | null {
  const [, sign, whole, part, parts] = /^([+-]?)(\d+) (\d{1,2})\/([1-9]\d?)$/.exec(written) ?? []
  if (!parts) return null
  const value = Number((Number(whole) + Number(part) / Number(parts)).toPrecision(15))
  return { value: sign === "-" ? -value : value, pattern: parts.length > 1 ? "# ??/??" : "# ?/?" }
}

/** The grid knows no words of it. */
function readKoreanDay(written: string): WrittenNumber | null {
  const [, year, month = "", day = ""] =
    /^(?:(\d{4})년 ?)?(\d{1,2})월 ?(\d{1,2})일$/.exec(written) ?? []
  const date = `${year ?? new Date().getFullYear()}-${month}-${day}`
  const value = day && getNumfmtParseValueFilter(date, { locale: "en" })?.v
  if (typeof value !== "number") return null
  return { value, pattern: `${year ? 'yyyy"년" ' : ""}m"월" d"일"` }
}

function readDigits(written: string, locale: string): WrittenNumber | null {
  const { decimal } = getSeparators(locale)
  const [whole = "", fraction, ...more] = written.replace(/^[+-]/, "").split(decimal)
  if (more.length > 0 || !/^\d*$/.test(fraction ?? "")) return null
  const digits = joinThousands(whole, locale) ?? (whole === "" && fraction ? "0" : null)
  if (digits === null) return null
  const value = Number(`${written.startsWith("-") ? "-" : ""}${digits}.${fraction ?? 0}`)
  const isGrouped = digits.length < whole.length
  return isGrouped ? { value, pattern: fraction ? "#,##0.00" : "#,##0" } : { value }
}

/** Nobody types the narrow space that some languages want, nor a curved apostrophe. */
const simplify = (text: string): string => text.replaceAll(/\s/g, " ").replaceAll("’", "'")

/** A whole number without what stands between its thousands. Null where that stands elsewhere. */
function joinThousands(whole: string, locale: string): string | null {
  if (/^\d+$/.test(whole)) return whole
  const { decimal, group } = getSeparators(locale)
  // Austrians type "1.234", though their own rules want a blank there.
  const usual = getSeparators(locale.split("-", 1)[0]!).group
  const groups = [group, usual].filter((sign) => sign !== decimal)
  const written = simplify(whole)
  const sign = groups.map(simplify).find((one) => written.includes(one))
  if (sign === undefined) return null
  const digits = written.replaceAll(sign, "")
  const isInThousands = written
    .split(sign)
    .every((part, place) => (place === 0 ? /^\d{1,3}$/ : /^\d{3}$/).test(part))
  if (isInThousands) return digits
  // In India, 1,00,000.
  const own = new Intl.NumberFormat(locale, { numberingSystem: "latn" }).format(Number(digits))
  return simplify(own) === written ? digits : null
}
