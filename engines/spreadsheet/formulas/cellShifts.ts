import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"

export interface SheetRange extends SpreadsheetRange {
  readonly sheetName: string
}

/** Where the cells of a range have gone together. Null when they are no more. */
export type CellShift = (cells: SheetRange) => SheetRange | null

/** Down or up for cells below others, else to the side. */
type ShiftAxis = "rows" | "columns"

/** Only a range that has moved as a whole is somewhere else. */
export const moveCells =
  (from: SheetRange, to: SheetRange): CellShift =>
  (cells) => {
    const isMoved =
      isOnSheet(cells, from) &&
      cells.startRow >= from.startRow &&
      cells.endRow <= from.endRow &&
      cells.startColumn >= from.startColumn &&
      cells.endColumn <= from.endColumn
    if (!isMoved) return cells
    const [rows, columns] = [to.startRow - from.startRow, to.startColumn - from.startColumn]
    return {
      sheetName: to.sheetName,
      startRow: cells.startRow + rows,
      startColumn: cells.startColumn + columns,
      endRow: cells.endRow + rows,
      endColumn: cells.endColumn + columns
    }
  }

/** Cells that give way to new ones. */
export const insertCells = (at: SheetRange, axis: ShiftAxis): CellShift =>
  alongRows(at, axis, (cells, { startRow, endRow }, limit) => {
    const count = endRow - startRow + 1
    const [first, last] = [cells.startRow, cells.endRow].map((row) =>
      row < startRow ? row : row + count
    ) as [number, number]
    return first >= limit ? null : { ...cells, startRow: first, endRow: Math.min(last, limit - 1) }
  })

/** Cells that close up behind those that are removed. */
export const removeCells = (at: SheetRange, axis: ShiftAxis): CellShift =>
  alongRows(at, axis, (cells, { startRow, endRow }) => {
    const count = endRow - startRow + 1
    const first =
      cells.startRow <= endRow ? Math.min(cells.startRow, startRow) : cells.startRow - count
    const last =
      cells.endRow <= endRow ? Math.min(cells.endRow, startRow - 1) : cells.endRow - count
    return first > last ? null : { ...cells, startRow: first, endRow: last }
  })

/** Ranges that are wider than the inserted or removed cells stay where they are. */
const alongRows =
  (
    at: SheetRange,
    axis: ShiftAxis,
    shift: (cells: SheetRange, at: SpreadsheetRange, limit: number) => SheetRange | null
  ): CellShift =>
  (cells) => {
    if (!isOnSheet(cells, at)) return cells
    const turn = axis === "rows" ? (range: SheetRange): SheetRange => range : transpose
    const [own, other] = [turn(cells), turn(at)]
    if (own.startColumn < other.startColumn || own.endColumn > other.endColumn) return cells
    const shifted = shift(own, other, EXCEL_LIMITS[axis])
    return shifted && turn(shifted)
  }

const transpose = ({
  sheetName,
  startRow,
  startColumn,
  endRow,
  endColumn
}: SheetRange): SheetRange => ({
  sheetName,
  startRow: startColumn,
  startColumn: startRow,
  endRow: endColumn,
  endColumn: endRow
})

/** Formulas may write its name in other letters. */
const isOnSheet = (one: SheetRange, other: SheetRange): boolean =>
  one.sheetName.toUpperCase() === other.sheetName.toUpperCase()
