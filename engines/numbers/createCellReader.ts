import { findDecimalSign } from "./findDecimalSign.ts"
import type { DecimalSign } from "./readDigits.ts"
import { readFirstNumber } from "./readNumber.ts"

/** Reads the numbers by which the cells of a column are ordered and filtered: each text once, and none before it is asked for. */
export function createCellReader(
  getCells: () => Iterable<string>,
  language: string
): (text: string) => number | undefined {
  let decimalSign: DecimalSign | undefined
  const known = new Map<string, number | undefined>()
  return (text) => {
    if (known.size === 0) decimalSign = findDecimalSign(getCells(), language)
    if (!known.has(text)) known.set(text, readFirstNumber(text, decimalSign)?.value)
    return known.get(text)
  }
}
