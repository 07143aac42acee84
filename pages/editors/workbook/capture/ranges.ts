import {
  type CellPlace,
  EXCEL_LIMITS,
  type SpreadsheetRange,
  type SpreadsheetWorkbookChange,
  toCellRange
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** No edit of the grid covers more cells than this. */
export const GRID_CELL_COUNT = 2_000_000

export const isIndex = (value: unknown): value is number =>
  typeof value === "number" && Number.isSafeInteger(value) && value >= 0

export function isUniverRangeBounds(value: unknown): value is SpreadsheetRange {
  if (!isRecord(value)) return false
  const { startRow, endRow, startColumn, endColumn } = value
  return (
    isIndex(startRow) &&
    isIndex(endRow) &&
    isIndex(startColumn) &&
    isIndex(endColumn) &&
    endRow >= startRow &&
    endColumn >= startColumn
  )
}

export type Axis = "cells" | "rows" | "columns"

export const boundsOf = ({ startRow, endRow, startColumn, endColumn }: SpreadsheetRange) => ({
  startRow,
  startColumn,
  endRow,
  endColumn
})

const countCells = ({ startRow, endRow, startColumn, endColumn }: SpreadsheetRange): number =>
  (endRow - startRow + 1) * (endColumn - startColumn + 1)

/** Null when one of them is none, lies outside of the grid, or all together are too many cells. */
export function getBoundedUniverRanges(
  values: readonly unknown[],
  axis: Axis
): readonly SpreadsheetRange[] | null {
  if (values.length > GRID_CELL_COUNT) return null
  let cells = 0
  const ranges: SpreadsheetRange[] = []
  for (const value of values) {
    if (!isUniverRangeBounds(value)) return null
    if (axis !== "columns" && value.endRow >= EXCEL_LIMITS.rows) return null
    if (axis !== "rows" && value.endColumn >= EXCEL_LIMITS.columns) return null
    if (axis === "cells") {
      cells += countCells(value)
      if (cells > GRID_CELL_COUNT) return null
    }
    ranges.push(boundsOf(value))
  }
  return ranges
}

/** Those that a change of the grid names. None when it has no list of them. */
export const getMutationRanges = (
  { ranges }: { readonly ranges?: unknown },
  axis: Axis = "cells"
): readonly SpreadsheetRange[] | null =>
  ranges === undefined ? [] : Array.isArray(ranges) ? getBoundedUniverRanges(ranges, axis) : null

/** A save holds only so many changes. */
const MOST_RANGES = 1000
/** Up to so many cells it costs nothing to look at those between the changed ones, too. */
const MOST_CELLS_AROUND = 10_000

/**
 * Where values were written, and nothing between: a cell there that no file can hold would be refused with them. Only of
 * many apart, some is named around them. `around` is the grid's one range for all of them, which may be most of a large
 * sheet for two cells, or for one that has moved. Null as for `getBoundedUniverRanges`.
 */
export function getWrittenRanges(
  around: SpreadsheetRange,
  written: unknown
): readonly SpreadsheetRange[] | null {
  const cells: CellPlace[] = []
  const isRead = visitBoundedUniverSparseMatrix(written, (cell) => {
    cells.push(cell)
    return true
  })
  if (isRead) {
    const ranges = stackRowRuns(createRowRuns(cells))
    if (ranges.length <= MOST_RANGES) return getBoundedUniverRanges(ranges, "cells")
  }
  const isSmall = countCells(around) <= MOST_CELLS_AROUND
  return getBoundedUniverRanges((isSmall ? null : getColumnSpans(written)) ?? [around], "cells")
}

/** Column by column from the first cell that is there to the last, with neighbours joined. */
function getColumnSpans(matrix: unknown): readonly SpreadsheetRange[] | null {
  const spans = new Map<number, SpreadsheetRange>()
  const isRead = visitBoundedUniverSparseMatrix(matrix, ({ row, column }) => {
    const span = spans.get(column)
    // The rows come in their order.
    if (span) span.endRow = row
    else spans.set(column, toCellRange(row, column))
    return true
  })
  if (!isRead) return null
  const joined: SpreadsheetRange[] = []
  for (const span of [...spans.values()].toSorted(
    (one, other) => one.startColumn - other.startColumn
  )) {
    const last = joined.at(-1)
    const isNeighbour =
      last?.endColumn === span.startColumn - 1 &&
      last.startRow === span.startRow &&
      last.endRow === span.endRow
    if (isNeighbour) last.endColumn = span.endColumn
    else joined.push(span)
  }
  return joined
}

/** Each row or column once, in order. */
export function getRangeIndexes(
  ranges: readonly SpreadsheetRange[],
  axis: Exclude<Axis, "cells">
): readonly number[] {
  const indexes = new Set<number>()
  for (const range of ranges) {
    const [start, end] =
      axis === "rows" ? [range.startRow, range.endRow] : [range.startColumn, range.endColumn]
    for (let index = start; index <= end; index++) indexes.add(index)
  }
  return [...indexes].toSorted((one, other) => one - other)
}

/** Walks the cells that are there, never those in between. False when one lies outside, or `visit` says so. */
export function visitBoundedUniverSparseMatrix(
  matrix: unknown,
  visit: (cell: CellPlace, value: unknown) => boolean
): boolean {
  if (!isRecord(matrix)) return false
  for (const [rowKey, cells] of Object.entries(matrix)) {
    const row = toIndex(rowKey, EXCEL_LIMITS.rows)
    if (row === null || !isRecord(cells)) return false
    for (const [columnKey, value] of Object.entries(cells)) {
      const column = toIndex(columnKey, EXCEL_LIMITS.columns)
      if (column === null || !visit({ row, column }, value)) return false
    }
  }
  return true
}

const toIndex = (key: string, limit: number): number | null =>
  /^\d{1,7}$/.test(key) && Number(key) < limit ? Number(key) : null

/** Cells that lie side by side, row by row. */
export function createRowRuns(cells: readonly CellPlace[]): readonly SpreadsheetRange[] {
  const runs: SpreadsheetRange[] = []
  for (const { row, column } of cells) {
    const last = runs.at(-1)
    if (last?.startRow === row && last.endColumn + 1 === column) {
      runs[runs.length - 1] = { ...last, endColumn: column }
    } else runs.push({ startRow: row, endRow: row, startColumn: column, endColumn: column })
  }
  return runs
}

/** The same cells in fewer ranges: a save holds only so many changes, and a long table has more rows. */
export function stackRowRuns(runs: readonly SpreadsheetRange[]): readonly SpreadsheetRange[] {
  const stacks: SpreadsheetRange[] = []
  const places = new Map<string, number>()
  for (const run of runs) {
    const columns = `${run.startColumn}:${run.endColumn}`
    const place = places.get(columns)
    const above = place === undefined ? undefined : stacks[place]
    if (place !== undefined && above?.endRow === run.startRow - 1) {
      stacks[place] = { ...above, endRow: run.endRow }
    } else {
      places.set(columns, stacks.length)
      stacks.push(run)
    }
  }
  return stacks
}

/** Says where cells have changed. What is in them is read from the grid when it is saved. */
export function createCellPlaces(
  type: "set-cell-content" | "set-cell-style",
  sheetName: string,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange
): SpreadsheetWorkbookChange {
  const row = Array.from<undefined>({ length: endColumn - startColumn + 1 })
  const cells = Array.from({ length: endRow - startRow + 1 }, () => row)
  return { type, sheetName, startRow, startColumn, cells }
}
