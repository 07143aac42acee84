import { getNumfmtParseValueFilter, numfmt } from "@univerjs/core"
import { getSeparators } from "./getSeparators.ts"
import { withYear } from "./withYear.ts"

export interface WrittenNumber {
  readonly value: number
  /** None where the number looks as it would anyway. */
  readonly pattern?: string
}

/** A sign of money on one side, or one for percent behind. */
const SIGNED = /^([+-]?)(?:(\p{Sc})\s*)?([^%\p{Sc}]+?)(?:\s*([%\p{Sc}]))?$/u

/** What a text means to somebody who writes numbers and dates in this way, such as "de-AT". Null for words. */
export function readNumber(text: string, locale: string): WrittenNumber | null {
  const written = withYear(text.trim(), locale)
  const found = getNumfmtParseValueFilter(written, { locale })
  if (found?.z && typeof found.v === "number" && numfmt.isDateFormat(found.z)) {
    return { value: found.v, pattern: found.z }
  }
  const duration = readDuration(written)
  if (duration) return duration
  const [, sign = "", before, digits = "", after] = SIGNED.exec(written) ?? []
  const number = before && after ? null : readDigits(sign + digits, locale)
  if (!number || (!before && !after)) return number
  const pattern = Number.isInteger(number.value) ? "#,##0" : "#,##0.00"
  if (before) return { ...number, pattern: `"${before}"${pattern}` }
  return after === "%"
    ? {
        // 5.5 % are 0.055, and not 0.05500000000000001.
        value: Number((number.value / 100).toPrecision(15)),
        pattern: Number.isInteger(number.value) ? "0%" : "0.00%"
      }
    : { ...number, pattern: `${pattern} "${after}"` }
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

function readDigits(written: string, locale: string): WrittenNumber | null {
  const { group, decimal } = getSeparators(locale)
  const [whole = "", fraction, ...more] = written.replace(/^[+-]/, "").split(decimal)
  // Nobody types the narrow space that some languages want.
  const digits = whole.split(group.trim() === "" ? /\s/ : group)
  const isGrouped = digits.length > 1
  const isWhole = isGrouped
    ? /^\d{1,3}$/.test(digits[0]!) && digits.slice(1).every((part) => /^\d{3}$/.test(part))
    : /^\d+$/.test(whole)
  if (!isWhole || more.length > 0 || !/^\d*$/.test(fraction ?? "")) return null
  const value = Number(`${written.startsWith("-") ? "-" : ""}${digits.join("")}.${fraction ?? 0}`)
  return isGrouped ? { value, pattern: fraction ? "#,##0.00" : "#,##0" } : { value }
}
