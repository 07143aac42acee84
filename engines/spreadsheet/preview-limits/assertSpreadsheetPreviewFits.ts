/*
 * Sets the limits for showing a workbook and checks its measurements against them. The check walks
 * through a table that ties each metric to a limit and a reason, and throws at the first one
 * exceeded, so the order of the table decides which reason is told. A metric that is still 0
 * passes, which lets the same check run again once more is known.
 */
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import type { SpreadsheetPreviewMetrics } from "./SpreadsheetPreviewMetrics.ts"

/** What a page can show and edit without making people wait. */
export const SPREADSHEET_PREVIEW_LIMITS = {
  fileBytes: 25 * 1024 * 1024,
  uncompressedBytes: 400_000_000,
  sheetCount: 500,
  rowCountPerSheet: EXCEL_LIMITS.rows,
  columnCountPerSheet: EXCEL_LIMITS.columns,
  nonEmptyCellsPerSheet: 1_000_000,
  totalNonEmptyCells: 1_500_000,
  mergeRanges: 100_000,
  /** The grid remembers each of them. */
  mergedCells: 2_000_000,
  mergedCellsPerRange: EXCEL_LIMITS.rows
} as const

/**
 * There is one reason fewer than there are checks: `merged_cell_count_exceeded` stands both for
 * all merged cells together and for those of a single range.
 */
export type SpreadsheetPreviewTooLargeReason =
  | "file_bytes_exceeded"
  | "uncompressed_bytes_exceeded"
  | "sheet_count_exceeded"
  | "row_count_exceeded"
  | "column_count_exceeded"
  | "sheet_cell_count_exceeded"
  | "total_cell_count_exceeded"
  | "merge_count_exceeded"
  | "merged_cell_count_exceeded"

export class SpreadsheetPreviewTooLargeError extends Error {
  /**
   * Without this, the error would carry the inherited name "Error".
   */
  override readonly name = "SpreadsheetPreviewTooLargeError"
  readonly reason: SpreadsheetPreviewTooLargeReason

  constructor(reason: SpreadsheetPreviewTooLargeReason, message: string) {
    super(message)
    this.reason = reason
  }
}

/** Throws a `SpreadsheetPreviewTooLargeError` for the first limit that a workbook exceeds. */
export function assertSpreadsheetPreviewFits(metrics: SpreadsheetPreviewMetrics): void {
  // `CHECKS` is declared further down, which works because it is read only when the function is
  // called, after the module has loaded.
  for (const [metric, limit, reason] of CHECKS) {
    // A limit itself is still allowed: 500 sheets pass and 501 don't. NaN would be refused, since
    // no comparison with it holds.
    if (metrics[metric] <= limit) continue
    throw new SpreadsheetPreviewTooLargeError(
      reason,
      `The workbook is too large to be shown: its ${metric} is ${metrics[metric]}, above ${limit}.`
    )
  }
}

/**
 * Has to stand above `CHECKS`, which reads it while the module loads.
 */
const LIMITS = SPREADSHEET_PREVIEW_LIMITS

/** What is known first comes first. */
const CHECKS: readonly (readonly [
  metric: keyof SpreadsheetPreviewMetrics,
  limit: number,
  reason: SpreadsheetPreviewTooLargeReason
])[] = [
  ["decodedBytes", LIMITS.fileBytes, "file_bytes_exceeded"],
  ["uncompressedBytes", LIMITS.uncompressedBytes, "uncompressed_bytes_exceeded"],
  ["sheetCount", LIMITS.sheetCount, "sheet_count_exceeded"],
  ["maxRowCount", LIMITS.rowCountPerSheet, "row_count_exceeded"],
  ["maxColumnCount", LIMITS.columnCountPerSheet, "column_count_exceeded"],
  ["maxNonEmptyCellsPerSheet", LIMITS.nonEmptyCellsPerSheet, "sheet_cell_count_exceeded"],
  ["totalNonEmptyCells", LIMITS.totalNonEmptyCells, "total_cell_count_exceeded"],
  ["totalMergeRanges", LIMITS.mergeRanges, "merge_count_exceeded"],
  ["totalMergedCells", LIMITS.mergedCells, "merged_cell_count_exceeded"],
  ["maxMergedCellsPerRange", LIMITS.mergedCellsPerRange, "merged_cell_count_exceeded"]
]
