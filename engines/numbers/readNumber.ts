import { readDigits, type DecimalSign, type ReadDigits } from "./readDigits.ts"
import { readScale } from "./readScale.ts"

/** A number as people write it: "−5 °C", "€ 1.200,50", "(5)" or "$1.2M". */
export interface WrittenNumber {
  readonly value: number
  /** What it counts, such as "€", "kg" or "%". Empty for a bare number. */
  readonly unit: string
}

/**
 * The number that a text is. One that says more, such as "10–20", "< 5" or "24.12.2025", is none. Where "1,234"
 * and "1.234" could be either, the decimal sign of the texts beside them decides (`findDecimalSign`).
 */
export function readNumber(text: string, decimalSign?: DecimalSign): WrittenNumber | undefined {
  const found = text.length <= LONGEST ? findNumber(text, decimalSign) : undefined
  return found?.isAll ? found : undefined
}

/** The number that a text begins with, for its place among others: 6 for "6 h 36 min", 5 for "< 5". */
export const readFirstNumber = (text: string, decimalSign?: DecimalSign): FoundNumber | undefined =>
  findNumber(text.slice(0, LONGEST), decimalSign)

/** Longer texts say more than a number. */
const LONGEST = 80
/** Most numbers, which need no closer look. "1.234" may have thousands. */
const plainNumber = /^-?\d{1,15}(?:\.(?:\d\d?|\d{4,9}))?$/

interface FoundNumber extends WrittenNumber, Omit<ReadDigits, "plain"> {
  /** The text says nothing else. */
  readonly isAll: boolean
}

const digits = /(?:[.,]\d+|\d+)(?:[.,'’\s]\d+)*/y
const exponent = /e[+-]?\d{1,3}(?![\p{L}\d])/iuy
/** A sign may stand on either side of a currency: "-$5", "$-5". */
const beforeDigits = /^(\(?)[~≈]?([-−–+]?)((?:\p{L}{0,3}\p{Sc}|\p{L}{2,3}\.?)?)([-−–+]?)$/u
const currencies = new Set([...Intl.supportedValuesOf("currency"), "kr", "Rs", "Fr"])

function findNumber(
  written: string,
  decimalSign: DecimalSign | undefined
): FoundNumber | undefined {
  if (plainNumber.test(written)) {
    const sign = written.includes(".") ? "." : undefined
    const value = Number(written) || 0
    return { value, unit: "", isAll: true, decimalSign: sign, doubtfulSign: undefined }
  }
  // Marks that turn the direction are no part of a number.
  const text = written.replaceAll(/\p{Cf}/gu, "").trim()
  const firstDigit = text.search(/\d/)
  if (firstDigit < 0) return undefined
  // ".5" is a half, "Rs.500" is none.
  const beginsWithFraction = /(?:^|[^\p{L}\s])[.,]$/u.test(text.slice(0, firstDigit))
  digits.lastIndex = beginsWithFraction ? firstDigit - 1 : firstDigit
  const before = readBefore(text.slice(0, digits.lastIndex))
  const number = before && digits.exec(text)
  const read = number && readDigits(number[0], decimalSign)
  if (!read) return undefined
  exponent.lastIndex = digits.lastIndex
  const power = exponent.exec(text)?.[0] ?? ""
  const after = text.slice(number.index + number[0].length + power.length)
  const scale = power ? { zeros: 0, length: 0 } : readScale(after, before.currency !== "")
  // "($1,200)" is a loss, "(3 votes)" is none.
  const rest = after.slice(scale.length).trim()
  const isLoss = before.hasBracket && /^[\s%\p{Sc}]*\)/u.test(rest)
  const unit = (isLoss ? rest.replace(")", "") : rest).trim()
  const value = Number(`${read.plain}${power || `e${scale.zeros}`}`)
  if (!Number.isFinite(value)) return undefined
  return {
    value: before.isNegative || isLoss ? -value || 0 : value,
    unit: before.currency + unit,
    // "5 m²" has a unit; "5²", "5½", "10–20" and "6 h 36 min" are more than their first digits.
    isAll:
      before.isKnown &&
      before.hasBracket === isLoss &&
      /^(?![-−–/:])(?:[^\p{N}]|(?<=\p{L})[²³])*$/u.test(unit),
    decimalSign: read.decimalSign,
    doubtfulSign: read.doubtfulSign
  }
}

/** What stands before the digits. Nothing where words do: "Room 9" is no 9. */
function readBefore(text: string) {
  const [known, bracket, outer = "", currency = "", inner = ""] =
    beforeDigits.exec(text.replaceAll(/\s/g, "")) ?? []
  const isCurrency = !/^\p{L}+\.?$/u.test(currency) || currencies.has(currency.replace(".", ""))
  if (/\p{L}/u.test(text) && !(known !== undefined && isCurrency)) return undefined
  return {
    isKnown: known !== undefined && !(outer && inner),
    hasBracket: bracket === "(",
    isNegative: /[-−–]/.test(text),
    currency
  }
}
