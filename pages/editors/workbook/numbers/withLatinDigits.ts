import { getSeparators } from "./getSeparators.ts"
import { readNumber } from "./readNumber.ts"

/** Of Arabic and of Persian. In both, the digits follow each other. */
const DIGITS = /[\u0660-\u0669\u06F0-\u06F9]/g

/** Some keyboards write numbers in other digits than the grid reads. Texts keep theirs. */
export function withLatinDigits(text: string, locale: string): string {
  if (text.search(DIGITS) === -1) return text
  const { decimal, group } = getSeparators(locale)
  const latin = text
    .replaceAll(DIGITS, (digit) => String(digit.charCodeAt(0) % 16))
    .replaceAll("٫", decimal)
    .replaceAll("٬", group)
    .replaceAll("٪", "%")
  return readNumber(latin, locale) ? latin : text
}
