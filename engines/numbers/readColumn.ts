import { findDecimalSign } from "./findDecimalSign.ts"
import { readNumber } from "./readNumber.ts"

/**
 * Values of one series as numbers. What can't be read is missing, and so is what is measured in another unit
 * than the values before it: 900 g would stand high above 1.2 kg.
 */
export function readColumn(
  values: readonly unknown[],
  language: string
): readonly (number | undefined)[] {
  const texts = values.filter((value) => typeof value === "string")
  const decimalSign = findDecimalSign(texts, language)
  let known = ""
  return values.map((value) => {
    if (typeof value === "number") return Number.isFinite(value) ? value : undefined
    const read = typeof value === "string" ? readNumber(value, decimalSign) : undefined
    if (!read) return undefined
    const unit = shortenUnit(read.unit)
    known ||= unit
    return !unit || isSameUnit(unit, known) ? read.value : undefined
  })
}

/** Without notes, such as those in "5 kg (est.)" and "5 kg*". */
const shortenUnit = (unit: string): string =>
  unit
    .replace(/[([,;].*$/s, "")
    .replaceAll(/[^\p{L}\p{Sc}%‰°/²³]/gu, "")
    .toLowerCase()

/** "1 day" and "2 days" are the same, "5 m" and "5 min" are not. */
function isSameUnit(one: string, other: string): boolean {
  const [short, long] = one.length < other.length ? [one, other] : [other, one]
  return short === long || (short.length >= 3 && long.startsWith(short))
}
