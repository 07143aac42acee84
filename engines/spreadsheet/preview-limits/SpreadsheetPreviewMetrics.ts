/** How large a workbook is. What wasn't measured yet is 0. */
export interface SpreadsheetPreviewMetrics {
  /** Of the file. */
  readonly decodedBytes: number
  /** Of its parts together, unpacked. */
  readonly uncompressedBytes: number
  readonly sheetCount: number
  /** Of the largest sheet, as the next ones. */
  readonly maxRowCount: number
  readonly maxColumnCount: number
  readonly maxNonEmptyCellsPerSheet: number
  readonly totalNonEmptyCells: number
  readonly totalMergeRanges: number
  readonly totalMergedCells: number
  readonly maxMergedCellsPerRange: number
}

export const EMPTY_PREVIEW_METRICS: SpreadsheetPreviewMetrics = {
  decodedBytes: 0,
  uncompressedBytes: 0,
  sheetCount: 0,
  maxRowCount: 0,
  maxColumnCount: 0,
  maxNonEmptyCellsPerSheet: 0,
  totalNonEmptyCells: 0,
  totalMergeRanges: 0,
  totalMergedCells: 0,
  maxMergedCellsPerRange: 0
}
