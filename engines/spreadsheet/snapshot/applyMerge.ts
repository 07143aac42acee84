import type { IBorderData, IBorderStyleData, ICellData, IStyleData, Nullable } from "@univerjs/core"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { cellKey, isNonEmptyCell, type XlsxWorksheetSnapshot } from "./WorksheetSnapshot.ts"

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

type Side = "t" | "r" | "b" | "l"

/**
 * Only the first cell of a merge holds something. The grid draws the borders of each cell, so those around the merge go
 * to the cells at its edge. `countWork` is called for each row and each cell at the edge, and may throw: a merge over a
 * whole sheet takes a few bytes.
 */
export function applyMerge(
  snapshot: XlsxWorksheetSnapshot,
  range: SpreadsheetRange,
  registry: StyleRegistry,
  resolveStyle: StyleResolver,
  recordMergedCells: boolean,
  countWork: () => void = () => {}
): void {
  const { cellData } = snapshot.data
  const { startRow, startColumn } = range
  countMerge(snapshot, range)
  const master = cellData[startRow]?.[startColumn]
  const borders = resolveStyle(startRow, startColumn, master)?.bd
  const coveredBorders = new Map<string, IBorderData>()
  for (const { row, column, cell } of findCells(snapshot, range, countWork)) {
    if (recordMergedCells) snapshot.mergedCells.set(cellKey(row, column), { ...cell })
    if (cell === master) continue
    const border = resolveStyle(row, column, cell)?.bd
    if (border) coveredBorders.set(cellKey(row, column), border)
    removeCell(snapshot, row, column)
  }
  if (borders || coveredBorders.size > 0) {
    for (const [row, column] of edgeOf(range)) {
      countWork()
      const own = coveredBorders.get(cellKey(row, column))
      const bd = chooseSides(range, row, column, own, borders)
      if (!bd) continue
      const cells = (cellData[row] ??= {})
      cells[column] = { s: registry.registerStyle({ bd }) }
    }
  }
  if (master && borders) {
    const changed = withoutInnerBorders(master, borders, range, registry)
    if (changed) cellData[startRow]![startColumn] = changed
    else removeCell(snapshot, startRow, startColumn)
  }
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

interface PlacedCell {
  readonly row: number
  readonly column: number
  readonly cell: ICellData
}

/** Those that exist, in the rows in use. */
function findCells(
  { data: { cellData }, metrics }: XlsxWorksheetSnapshot,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  countWork: () => void
): readonly PlacedCell[] {
  const found: PlacedCell[] = []
  const lastRow = Math.min(endRow, metrics.rowCount - 1)
  for (let row = startRow; row <= lastRow; row++) {
    countWork()
    const cells = cellData[row]
    if (!cells) continue
    for (const column of columnsBetween(cells, startColumn, endColumn)) {
      found.push({ row, column, cell: cells[column]! })
    }
  }
  return found
}

/** Of a wide range, a row may hold a few columns; of a wide row, a range may cover a few. */
function columnsBetween(cells: object, start: number, end: number): readonly number[] {
  const isNarrow = end - start < 100
  const columns = isNarrow
    ? Array.from({ length: end - start + 1 }, (_, index) => start + index)
    : Object.keys(cells).map(Number)
  return columns.filter((column) => column >= start && column <= end && column in cells)
}

function removeCell(snapshot: XlsxWorksheetSnapshot, row: number, column: number): void {
  const { cellData } = snapshot.data
  const cells = cellData[row]!
  if (isNonEmptyCell(cells[column]!)) {
    snapshot.metrics.nonEmptyCellCount--
    snapshot.metricsNeedRecalculation = true
  }
  delete cells[column]
  for (const _ in cells) return
  delete cellData[row]
}

/** All cells at the edge but the first one of the range. */
function* edgeOf({
  startRow,
  startColumn,
  endRow,
  endColumn
}: SpreadsheetRange): Generator<readonly [row: number, column: number]> {
  for (let column = startColumn + 1; column <= endColumn; column++) yield [startRow, column]
  for (let row = startRow + 1; row < endRow; row++) {
    yield [row, startColumn]
    if (endColumn > startColumn) yield [row, endColumn]
  }
  if (endRow === startRow) return
  for (let column = startColumn; column <= endColumn; column++) yield [endRow, column]
}

/** The sides that lie on the outline, each from the cell's own border there or else from the first cell's. */
function chooseSides(
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  row: number,
  column: number,
  own: IBorderData | undefined,
  first: Nullable<IBorderData>
): IBorderData | undefined {
  const sides: Partial<Record<Side, IBorderStyleData>> = {}
  const take = (side: Side, isOutside: boolean): void => {
    const border = isOutside && (own?.[side] ?? first?.[side])
    if (border) sides[side] = border
  }
  take("t", row === startRow)
  take("r", column === endColumn)
  take("b", row === endRow)
  take("l", column === startColumn)
  return Object.keys(sides).length > 0 ? sides : undefined
}

/** The sides that lie within the merge now belong to its far edge. Nothing for a cell of which nothing remains. */
function withoutInnerBorders(
  { s, ...content }: ICellData,
  borders: IBorderData,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  registry: StyleRegistry
): ICellData | undefined {
  const kept = { ...borders }
  if (endColumn > startColumn) delete kept.r
  if (endRow > startRow) delete kept.b
  const { bd: _, ...style } = registry.styles[s as string] ?? {}
  const changed = Object.keys(kept).length > 0 ? { ...style, bd: kept } : style
  if (Object.keys(changed).length > 0) return { ...content, s: registry.registerStyle(changed) }
  return isNonEmptyCell(content) ? content : undefined
}
