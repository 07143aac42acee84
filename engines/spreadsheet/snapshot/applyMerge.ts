import type { IBorderData, IBorderStyleData, ICellData, IStyleData, Nullable } from "@univerjs/core"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import {
  type CellMatrix,
  cellKey,
  isNonEmptyCell,
  type XlsxWorksheetSnapshot
} from "./WorksheetSnapshot.ts"

export interface StyleRegistry {
  readonly styles: Readonly<Record<string, IStyleData>>
  /** The same id for the same style. */
  registerStyle(style: IStyleData): string
}

/** What a cell shows, with what it takes from its column, row and sheet. */
export type StyleResolver = (
  row: number,
  column: number,
  cell: ICellData | undefined
) => IStyleData | undefined

export interface MergeOptions {
  readonly registry: StyleRegistry
  readonly resolveStyle: StyleResolver
  /** Whether `mergedCells` gets the cells as they were. */
  readonly recordMergedCells: boolean
  /** Called for each row that a merge covers, and for each cell at its edge. */
  readonly countCellWork: () => void
}

type Side = "t" | "r" | "b" | "l"

/**
 * Only the first cell of a merge holds something. The grid draws the borders of the others, so those around the merge
 * go to the cells at its edge.
 */
export function applyMerge(
  snapshot: XlsxWorksheetSnapshot,
  range: SpreadsheetRange,
  options: MergeOptions
): void {
  const { cellData } = snapshot.data
  const { registry, resolveStyle } = options
  countMerge(snapshot, range)
  if (options.recordMergedCells) recordMergedCells(snapshot, range)
  const { startRow, startColumn, endRow, endColumn } = range
  const master = cellData[startRow]?.[startColumn]
  const borders = resolveStyle(startRow, startColumn, master)?.bd
  const covered = clearCoveredCells(snapshot, range, options)
  drawOutline(cellData, range, borders, covered, options)
  if (!master || !borders) return

  const kept = { ...borders }
  if (endColumn > startColumn) delete kept.r
  if (endRow > startRow) delete kept.b
  const { bd: _, ...style } = registry.styles[master.s as string] ?? {}
  const changed = Object.keys(kept).length > 0 ? { ...style, bd: kept } : style
  const { s: __, ...content } = master
  const isStyled = Object.keys(changed).length > 0
  if (isStyled)
    cellData[startRow]![startColumn] = { ...content, s: registry.registerStyle(changed) }
  else if (isNonEmptyCell(content)) cellData[startRow]![startColumn] = content
  else delete cellData[startRow]![startColumn]
}

function countMerge(
  { data, extent, metrics }: XlsxWorksheetSnapshot,
  range: SpreadsheetRange
): void {
  const rows = range.endRow - range.startRow + 1
  const columns = range.endColumn - range.startColumn + 1
  data.mergeData.push(range)
  extent.maximumMergeRow = Math.max(extent.maximumMergeRow, range.endRow + 1)
  extent.maximumMergeColumn = Math.max(extent.maximumMergeColumn, range.endColumn + 1)
  metrics.mergeRangeCount++
  metrics.mergedCellCount += rows * columns
  metrics.maxMergedCellsPerRange = Math.max(metrics.maxMergedCellsPerRange, rows * columns)
}

function recordMergedCells(snapshot: XlsxWorksheetSnapshot, range: SpreadsheetRange): void {
  forEachCoveredCell(snapshot, range, (row, column, cell) => {
    snapshot.mergedCells.set(cellKey(row, column), { ...cell })
  })
}

/** Gives the borders that they had, by their keys. */
function clearCoveredCells(
  snapshot: XlsxWorksheetSnapshot,
  range: SpreadsheetRange,
  { resolveStyle, countCellWork }: MergeOptions
): ReadonlyMap<string, IBorderData> {
  const { cellData } = snapshot.data
  const borders = new Map<string, IBorderData>()
  forEachCoveredCell(snapshot, range, (row, column, cell) => {
    if (row === range.startRow && column === range.startColumn) return
    if (isNonEmptyCell(cell)) {
      snapshot.metrics.nonEmptyCellCount--
      snapshot.metricsNeedRecalculation = true
    }
    const border = resolveStyle(row, column, cell)?.bd
    if (border) borders.set(cellKey(row, column), border)
    delete cellData[row]![column]
  })
  for (
    let row = range.startRow;
    row <= Math.min(range.endRow, snapshot.metrics.rowCount - 1);
    row++
  ) {
    countCellWork()
    if (isEmptyRecord(cellData[row])) delete cellData[row]
  }
  return borders
}

function isEmptyRecord(record: object | undefined): boolean {
  for (const _ in record) return false
  return record !== undefined
}

/** Visits the cells that exist. A merge may cover a whole sheet, and costs a few bytes. */
function forEachCoveredCell(
  { data: { cellData }, metrics }: XlsxWorksheetSnapshot,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  visit: (row: number, column: number, cell: ICellData) => void
): void {
  const lastRow = Math.min(endRow, metrics.rowCount - 1)
  for (let row = startRow; row <= lastRow; row++) {
    const cells = cellData[row]
    if (!cells) continue
    const isNarrow = endColumn - startColumn < 100
    const columns = isNarrow ? undefined : Object.keys(cells).map(Number)
    if (columns) {
      for (const column of columns) {
        if (column >= startColumn && column <= endColumn) visit(row, column, cells[column]!)
      }
    } else {
      for (let column = startColumn; column <= endColumn; column++) {
        const cell = cells[column]
        if (cell) visit(row, column, cell)
      }
    }
  }
}

/** The sides that lie on the outline, each from the cell's own border there or else from the master's. */
function drawOutline(
  cellData: CellMatrix,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  master: Nullable<IBorderData>,
  covered: ReadonlyMap<string, IBorderData>,
  { registry, countCellWork }: MergeOptions
): void {
  if (!master && covered.size === 0) return
  const drawCell = (row: number, column: number): void => {
    if (row === startRow && column === startColumn) return
    countCellWork()
    const own = covered.size > 0 ? covered.get(cellKey(row, column)) : undefined
    const borders: Partial<Record<Side, IBorderStyleData>> = {}
    const take = (side: Side, isOutside: boolean): void => {
      const border = isOutside && (own?.[side] ?? master?.[side])
      if (border) borders[side] = border
    }
    take("t", row === startRow)
    take("r", column === endColumn)
    take("b", row === endRow)
    take("l", column === startColumn)
    if (Object.keys(borders).length === 0) return
    const cells = (cellData[row] ??= {})
    cells[column] = { s: registry.registerStyle({ bd: borders }) }
  }
  for (let column = startColumn; column <= endColumn; column++) drawCell(startRow, column)
  if (endRow === startRow) return
  for (let column = startColumn; column <= endColumn; column++) drawCell(endRow, column)
  for (let row = startRow + 1; row < endRow; row++) {
    drawCell(row, startColumn)
    if (endColumn > startColumn) drawCell(row, endColumn)
  }
}
