import { otherSign, type DecimalSign } from "./readDigits.ts"
import { readFirstNumber } from "./readNumber.ts"

/** So many texts are enough to know a hand. */
const MOST_WITNESSES = 1000
/** Nobody who writes three digits behind each point writes 980 without them. Shares are no thousands. */
const hundreds = /^[^\d%]*[1-9]\d\d[^\d%]*$/

/**
 * What comes before fractions in texts from one hand. Where all could be read either way, "980 €" says that its
 * neighbour "1.234 €" has thousands. Else, and where they disagree, it is as the language has it.
 */
export function findDecimalSign(
  texts: Iterable<string>,
  language: string
): DecimalSign | undefined {
  let found: DecimalSign | undefined
  let [left, hundredsLeft] = [MOST_WITNESSES, MOST_WITNESSES]
  const aroundHundreds = new Set<string>()
  const doubtful = new Map<string, DecimalSign>()
  for (const text of texts) {
    if (!/[.,]/.test(text)) {
      if (hundredsLeft > 0 && hundreds.test(text)) {
        hundredsLeft--
        aroundHundreds.add(withoutDigits(text))
      }
      continue
    }
    if (--left < 0) break
    const { decimalSign, doubtfulSign } = readFirstNumber(text) ?? {}
    if (found && decimalSign && decimalSign !== found) return signOf(language)
    found ??= decimalSign
    if (doubtfulSign) doubtful.set(withoutDigits(text), doubtfulSign)
  }
  if (found) return found
  const thousands = [...doubtful].find(([around]) => aroundHundreds.has(around))
  return otherSign(thousands?.[1]) ?? signOf(language)
}

/** "980 K" says nothing of "1.234 M". */
const withoutDigits = (text: string): string => text.replace(/\d[\d.,]*/, "").trim()

function signOf(language: string): DecimalSign | undefined {
  const parts = new Intl.NumberFormat(language).formatToParts(0.5)
  const sign = parts.find(({ type }) => type === "decimal")?.value
  return sign === "." || sign === "," ? sign : undefined
}
