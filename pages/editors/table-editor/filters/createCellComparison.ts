import { parseNumericValue } from "./parseNumericValue.ts"

/** One number with what may stand around it, such as "€ 1.200,50" or "40 kg". Dates and versions are texts. */
const amount = /^[^\p{L}\d]*(\d(?:[\d.,'’\s]*\d)?)\D*$/u
const texts = new Intl.Collator(undefined, { numeric: true })

/** Orders cells: numbers by their value, then texts. Each text is read once. */
export function createCellComparison(): (a: string, b: string) => number {
  const numbers = new Map<string, number>()
  const numberOf = (text: string): number => {
    const known = numbers.get(text)
    if (known !== undefined) return known
    const digits = amount.exec(text)?.[1]
    const hasSeveralPoints = digits !== undefined && /\..*\./.test(digits) && !digits.includes(",")
    const number = digits === undefined || hasSeveralPoints ? NaN : parseNumericValue(text)
    numbers.set(text, number)
    return number
  }
  return (a, b) => {
    const [first, second] = [numberOf(a), numberOf(b)]
    const isText = Number(Number.isNaN(first)) - Number(Number.isNaN(second))
    return isText || Math.sign(first - second) || texts.compare(a, b)
  }
}
