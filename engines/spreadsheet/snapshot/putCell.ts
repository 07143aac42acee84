/*
 * Stores one cell in the sheet that is being read, within the limits of the read. `putCell` checks
 * the position, counts the work, and only then decides whether the cell is refused, stored or
 * dropped, so a dropped cell has used up work too. The count of a sheet is in its snapshot and
 * that of the whole read in `totals`, which must be the same object for all sheets of a read.
 */
import type { ICellData } from "@univerjs/core"
import { XlsxRefusalError } from "../../office-files/index.ts"
import type { XlsxWorksheetSnapshot } from "./WorksheetSnapshot.ts"
import type { XlsxReadLimits, XlsxReadTotals } from "./XlsxReadLimits.ts"

/** Rows and columns are counted from 1. */
export interface SnapshotCell {
  readonly row: number
  readonly column: number
  readonly nonEmpty: boolean
  /** Nothing for a cell that neither holds nor shows anything. */
  readonly value: ICellData | undefined
}

/** Every cell element costs the same, whatever it holds. */
export function countCellWork(
  snapshot: XlsxWorksheetSnapshot,
  limits: XlsxReadLimits,
  totals: XlsxReadTotals
): void {
  // Both limits are checked before either count goes up, so a refusal leaves both as they were.
  // The limit itself is still allowed: with 2, the third cell throws.
  if (snapshot.cellWorkCount + 1 > limits.maximumCellsPerWorksheet) {
    throw new XlsxRefusalError(
      "sheet_cell_count_exceeded",
      "Worksheet exceeds the configured cell-work limit."
    )
  }
  if (totals.totalCellWorkCount + 1 > limits.maximumTotalCells) {
    throw new XlsxRefusalError(
      "total_cell_count_exceeded",
      "Workbook exceeds the configured cell-work limit."
    )
  }
  snapshot.cellWorkCount++
  totals.totalCellWorkCount++
}

/** The context begins the sentence of the refusal. */
export function assertCellWithinLimits(
  { row, column }: { readonly row?: number; readonly column?: number },
  limits: XlsxReadLimits,
  context: string
): void {
  assertPosition(row, column, context)
  if (row !== undefined && row > limits.maximumRowCount) {
    throw new XlsxRefusalError(
      "row_count_exceeded",
      `${context} row exceeds the configured limit: ${row}.`
    )
  }
  if (column !== undefined && column > limits.maximumColumnCount) {
    throw new XlsxRefusalError(
      "column_count_exceeded",
      `${context} column exceeds the configured limit: ${column}.`
    )
  }
}

/**
 * A row or column that is undefined counts as 1 and passes; 0, negative numbers, fractions and NaN
 * don't.
 */
export function assertPosition(row = 1, column = 1, context: string): void {
  if (Number.isInteger(row) && row > 0 && Number.isInteger(column) && column > 0) return
  throw new XlsxRefusalError("malformed_source", `${context} has an impossible position.`)
}

/** An empty cell beyond the last row or column is dropped, and one that holds something refuses the workbook. */
export function putCell(
  snapshot: XlsxWorksheetSnapshot,
  { row, column, nonEmpty, value }: SnapshotCell,
  limits: XlsxReadLimits,
  totals: XlsxReadTotals
): void {
  assertPosition(row, column, "Worksheet cell")
  countCellWork(snapshot, limits, totals)
  const isWithin = row <= limits.maximumRowCount && column <= limits.maximumColumnCount
  if (nonEmpty && !isWithin) assertCellWithinLimits({ row, column }, limits, "Worksheet cell")
  const { metrics, data, nonEmptyExtent } = snapshot
  const isKept = value !== undefined && isWithin
  if (isKept) {
    const cells = (data.cellData[row - 1] ??= {})
    cells[column - 1] = value
  }
  if (nonEmpty) {
    metrics.nonEmptyCellCount++
    // Only cells with content reach this extent. `finishWorksheetSnapshot` falls back on it once a
    // merge has removed such a cell.
    if (row > nonEmptyExtent.row) nonEmptyExtent.row = row
    if (column > nonEmptyExtent.column) nonEmptyExtent.column = column
  }
  // A stored cell that only has a style widens the sheet too, and must: `applyMerge` looks for
  // cells in no row beyond `rowCount`.
  if (nonEmpty || isKept) {
    if (row > metrics.rowCount) metrics.rowCount = row
    if (column > metrics.columnCount) metrics.columnCount = column
  }
}
