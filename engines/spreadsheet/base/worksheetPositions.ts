/*
 * Checks and compares ranges whose ends are both included and counted from 0. The index checks
 * take unknown values, while the comparisons expect start not to exceed end. getCommonCells relies
 * on haveCommonCells being true first, for otherwise its start would lie after its end.
 * overlapsBeyondAnchor asks haveCommonCells twice for each other range, once from the second
 * column on and once from the second row on.
 */
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { EXCEL_LIMITS } from "./excelLimits.ts"

/**
 * Number.isInteger refuses texts such as "3" as well as NaN and fractions, so the conversions
 * after it change nothing. The limit itself is already outside.
 */
const isIndexBelow = (limit: number, value: unknown): boolean =>
  Number.isInteger(value) && Number(value) >= 0 && Number(value) < limit

export const isZeroBasedWorksheetRow = (value: unknown): boolean =>
  isIndexBelow(EXCEL_LIMITS.rows, value)

export const isZeroBasedWorksheetColumn = (value: unknown): boolean =>
  isIndexBelow(EXCEL_LIMITS.columns, value)

/** Whether a sheet can have it, from its first cell to its last one. */
export const isZeroBasedWorksheetRange = ({
  startRow,
  startColumn,
  endRow,
  endColumn
}: SpreadsheetRange): boolean =>
  isZeroBasedWorksheetRow(startRow) &&
  isZeroBasedWorksheetColumn(startColumn) &&
  isZeroBasedWorksheetRow(endRow) &&
  isZeroBasedWorksheetColumn(endColumn) &&
  startRow <= endRow &&
  startColumn <= endColumn

/** One cell. */
export const toCellRange = (row: number, column: number): SpreadsheetRange => ({
  startRow: row,
  startColumn: column,
  endRow: row,
  endColumn: column
})

/**
 * Two ranges meet when each starts no later than the other ends, in rows and in columns alike.
 * Rows 0 to 2 and 2 to 4 share row 2.
 */
export const haveCommonCells = (one: SpreadsheetRange, other: SpreadsheetRange): boolean =>
  one.startRow <= other.endRow &&
  other.startRow <= one.endRow &&
  one.startColumn <= other.endColumn &&
  other.startColumn <= one.endColumn

/** Of two ranges that have some. */
export const getCommonCells = (
  one: SpreadsheetRange,
  other: SpreadsheetRange
): SpreadsheetRange => ({
  startRow: Math.max(one.startRow, other.startRow),
  startColumn: Math.max(one.startColumn, other.startColumn),
  endRow: Math.min(one.endRow, other.endRow),
  endColumn: Math.min(one.endColumn, other.endColumn)
})

/**
 * A range also lies within itself, as equal edges count.
 */
export const isRangeWithin = (inner: SpreadsheetRange, outer: SpreadsheetRange): boolean =>
  inner.startRow >= outer.startRow &&
  inner.endRow <= outer.endRow &&
  inner.startColumn >= outer.startColumn &&
  inner.endColumn <= outer.endColumn

/** Whether a range has more in common with one of the others than its own first cell. */
export const overlapsBeyondAnchor = (
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  others: readonly SpreadsheetRange[]
): boolean =>
  others.some(
    (other) =>
      haveCommonCells({ startRow, startColumn: startColumn + 1, endRow, endColumn }, other) ||
      haveCommonCells({ startRow: startRow + 1, startColumn, endRow, endColumn }, other)
  )
