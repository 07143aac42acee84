import { createCellReader } from "#engines/numbers/index.ts"
import type { RichTableRow } from "./richTableData.ts"

/** Compares rows of a table by one column: missing cells first, then numbers by value, then texts. */
export function getSortingFn(
  columnIndex: number,
  rows: readonly RichTableRow[],
  locale: string
): (first: RichTableRow, second: RichTableRow) => number {
  const textOf = ({ cells }: RichTableRow) => cells[columnIndex]?.value
  const readNumber = createCellReader(() => rows.map((row) => textOf(row) ?? ""), locale)
  return (first, second) => {
    const [a, b] = [textOf(first), textOf(second)]
    if (a === undefined || b === undefined) return Number(a !== undefined) - Number(b !== undefined)
    const [numberA, numberB] = [readNumber(a), readNumber(b)]
    if (numberA === undefined || numberB === undefined) {
      return Number(numberA === undefined) - Number(numberB === undefined) || texts.compare(a, b)
    }
    return numberA - numberB || texts.compare(a, b)
  }
}

/** In the language of the page. "Room 9" stands before "Room 10". */
const texts = new Intl.Collator(undefined, { numeric: true })
