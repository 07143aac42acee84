import type { RichTableRow } from "./richTableData.ts"

/** Compares two rows by one column: missing cells first, then numbers by value, then texts. */
export function getSortingFn(
  columnIndex: number
): (first: RichTableRow, second: RichTableRow) => number {
  return (first, second) => {
    const a = first.cells[columnIndex]?.value
    const b = second.cells[columnIndex]?.value
    if (a === undefined || b === undefined) return Number(a !== undefined) - Number(b !== undefined)
    const numberA = readNumber(a)
    const numberB = readNumber(b)
    if (numberA === null || numberB === null) {
      return Number(numberA === null) - Number(numberB === null) || texts.compare(a, b)
    }
    return numberA - numberB || texts.compare(a, b)
  }
}

/** In the language of the page. "Room 9" stands before "Room 10". */
const texts = new Intl.Collator(undefined, { numeric: true })

/** The number that a cell begins with, such as "−5 °C", "€ 1,200.50" or "6 h 36 min". */
function readNumber(text: string): number | null {
  const [, before = "", digits] = /^([^\p{L}\d]*)(\d(?:[.,'’\u00a0\u202f]?\d)*)/u.exec(text) ?? []
  if (digits === undefined) return null
  const value = readDigits(digits)
  return value !== null && /[-−–]/.test(before) ? -value : value
}

/** "1,250", "1.250,5" and "0,250" are numbers, the last one below 1; "1.2.3" and "24.12.2025" are none. */
function readDigits(digits: string): number | null {
  const [, whole = digits, separator = "", fraction = ""] = /^(.*)([.,])(\d+)$/.exec(digits) ?? []
  const isFraction =
    separator !== "" &&
    !whole.includes(separator) &&
    (separator === "." || fraction.length !== 3 || /\D|^0/.test(whole))
  const groups = (isFraction ? whole : digits).split(/\D/)
  if (groups.slice(1).some((group) => group.length !== 3)) return null
  return Number(`${groups.join("")}.${isFraction ? fraction : 0}`)
}
