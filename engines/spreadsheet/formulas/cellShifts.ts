import { formatRangeReference } from "../base/cellReference.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { getCommonCells, haveCommonCells } from "../base/worksheetPositions.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"

export interface SheetRange extends SpreadsheetRange {
  readonly sheetName: string
}

/** Where the cells of a range have gone together. Null when they are no more. */
export type CellShift = (cells: SheetRange) => SheetRange | null

/** An edit that takes cells elsewhere. */
export interface CellMove {
  readonly shift: CellShift
  /** Only these can go. Of a wider range, the others stay. */
  readonly movable: SheetRange
  /** Where others stand now. */
  readonly overwritten?: SheetRange
}

/** Where the cells of a range have gone, each of them. */
export function followEachCell(
  range: SheetRange,
  { shift, movable, overwritten }: CellMove
): readonly SheetRange[] {
  const own = haveCells(range, movable) ? { ...range, ...getCommonCells(range, movable) } : null
  const moved = own && shift(own)
  const isUnmoved = !own || (moved !== null && isSamePlace(own, moved))
  if (isUnmoved && !(overwritten && haveCells(range, overwritten))) return [range]
  const left = [movable, overwritten, moved].reduce<readonly SheetRange[]>(
    (pieces, cells) => (cells ? pieces.flatMap((piece) => withoutCells(piece, cells)) : pieces),
    [range]
  )
  return moved ? [...left, moved] : left
}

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

/** What is left of a range: above, below and on both sides. */
function withoutCells(range: SheetRange, cells: SheetRange): readonly SheetRange[] {
  if (!haveCells(range, cells)) return [range]
  const { startRow, startColumn, endRow, endColumn } = getCommonCells(range, cells)
  const beside = { ...range, startRow, endRow }
  return [
    { ...range, endRow: startRow - 1 },
    { ...range, startRow: endRow + 1 },
    { ...beside, endColumn: startColumn - 1 },
    { ...beside, startColumn: endColumn + 1 }
  ].filter((piece) => piece.startRow <= piece.endRow && piece.startColumn <= piece.endColumn)
}

const haveCells = (one: SheetRange, other: SheetRange): boolean =>
  isOnSheet(one, other) && haveCommonCells(one, other)

const isSamePlace = (one: SheetRange, other: SheetRange): boolean =>
  isOnSheet(one, other) && formatRangeReference(one) === formatRangeReference(other)

/** Formulas may write its name in other letters. */
const isOnSheet = (one: SheetRange, other: SheetRange): boolean =>
  one.sheetName.toUpperCase() === other.sheetName.toUpperCase()
