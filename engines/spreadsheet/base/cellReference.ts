/*
 * Turns cell and range references into indexes counted from 0, and back into text.
 * parseRangeReference cuts at the colon and lets parseCellReference judge each side; whole columns
 * or rows are first completed to cells, so that the same limits hold for them. Whatever does not
 * fit gives undefined instead of an error.
 */
import { columnName } from "../../office-files/index.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { EXCEL_LIMITS } from "./excelLimits.ts"

/** Counted from 0. */
export interface CellPlace {
  readonly row: number
  readonly column: number
}

/** Column 0 and row 0 give A1. */
export function formatCellReference(columnIndex: number, rowIndex: number): string {
  return `${columnName(columnIndex + 1)}${rowIndex + 1}`
}

/** One cell is written without a colon. */
export function formatRangeReference({
  startRow,
  startColumn,
  endRow,
  endColumn
}: SpreadsheetRange): string {
  const start = formatCellReference(startColumn, startRow)
  const end = formatCellReference(endColumn, endRow)
  return start === end ? start : `${start}:${end}`
}

const DOLLAR = 36

/** Of "B7" or "$B$7"; nothing for what names no cell that a sheet can have. */
export function parseCellReference(reference: string): CellPlace | undefined {
  let at = reference.charCodeAt(0) === DOLLAR ? 1 : 0
  let column = 0
  for (; at < reference.length; at++) {
    // Clearing bit 32 makes small letters capital: "c" is 99, becomes 67 and gives 3. Digits and
    // "$" fall outside 1 to 26 and end the column.
    const letter = (reference.charCodeAt(at) & ~32) - 64
    if (letter < 1 || letter > 26) break
    column = 26 * column + letter
    // Checked at each letter, so that a long word stops early instead of growing without bound.
    if (column > EXCEL_LIMITS.columns) return undefined
  }
  if (column === 0) return undefined
  if (reference.charCodeAt(at) === DOLLAR) at++
  let row = 0
  for (let index = at; index < reference.length; index++) {
    const digit = reference.charCodeAt(index) - 48
    if (!(digit >= 0 && digit <= 9)) return undefined
    row = 10 * row + digit
    if (row > EXCEL_LIMITS.rows) return undefined
  }
  // Row 0 stands both for "A0" and for a reference without digits, such as "A".
  return row === 0 ? undefined : { row: row - 1, column: column - 1 }
}

/** Of "B2:C7", "B2", "B:C" or "2:7", whichever corners it names. */
export function parseRangeReference(reference: string): SpreadsheetRange | undefined {
  const colon = reference.indexOf(":")
  const first = reference.slice(0, colon === -1 ? undefined : colon)
  // Without a colon this is slice(0), the whole text, so a single cell becomes both corners.
  const last = reference.slice(colon + 1)
  const start = parseCellReference(first)
  const end = parseCellReference(last)
  if (start && end) return rangeBetween(start, end)
  // A cell beside something else, as in "A1:B", is no range.
  if (colon === -1 || start || end) return undefined
  const columns = [parseCellReference(`${first}1`), parseCellReference(`${last}1`)] as const
  // The digit test is needed because "A0:B0" would otherwise pass: with the 1 added, its sides
  // read as "A01" and "B01", both valid cells.
  if (columns[0] && columns[1] && !/\d/.test(reference)) {
    return rangeBetween(columns[0], { row: EXCEL_LIMITS.rows - 1, column: columns[1].column })
  }
  // "2:$7" is tried as "A2" and "A$7", which gives rows 1 to 6 from column 0 on.
  const rows = [parseCellReference(`A${first}`), parseCellReference(`A${last}`)] as const
  if (rows[0] && rows[1] && !/[a-z]/i.test(reference)) {
    return rangeBetween(rows[0], { row: rows[1].row, column: EXCEL_LIMITS.columns - 1 })
  }
  return undefined
}

/**
 * Corners may come in any order: "$c$3:$a$1" gives rows 0 to 2 and columns 0 to 2.
 */
function rangeBetween(one: CellPlace, other: CellPlace): SpreadsheetRange {
  return {
    startRow: Math.min(one.row, other.row),
    startColumn: Math.min(one.column, other.column),
    endRow: Math.max(one.row, other.row),
    endColumn: Math.max(one.column, other.column)
  }
}
