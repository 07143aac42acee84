import {
  formatRangeReference,
  getCommonCells,
  haveCommonCells,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"

export interface MoveSide {
  readonly sheetId: string
  readonly range: SpreadsheetRange
}

/** Whether moved cells would leave a table behind that belongs to them, for it stays in its place. */
export const tearsTable = (table: SpreadsheetRange, from: MoveSide, to: MoveSide): boolean =>
  haveCommonCells({ ...table, endRow: table.startRow }, from.range) ||
  (from.sheetId === to.sheetId && isCrossed(table, from.range, to.range))

/** Whether some cells leave a range, or come into it, while others move within it. */
function isCrossed(range: SpreadsheetRange, from: SpreadsheetRange, to: SpreadsheetRange): boolean {
  if (!haveCommonCells(range, from) || !haveCommonCells(range, to)) return false
  const [rows, columns] = [to.startRow - from.startRow, to.startColumn - from.startColumn]
  const { startRow, startColumn, endRow, endColumn } = getCommonCells(range, from)
  const moved = {
    startRow: startRow + rows,
    startColumn: startColumn + columns,
    endRow: endRow + rows,
    endColumn: endColumn + columns
  }
  return formatRangeReference(moved) !== formatRangeReference(getCommonCells(range, to))
}
