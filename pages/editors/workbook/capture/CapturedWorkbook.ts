import type {
  SpreadsheetRange,
  WorkbookPatchSource,
  WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"

/** "places": a save reads the grid itself. "values": the records hold what is in the cells. */
export type EditEvidence = "places" | "values"

export interface GridSheet {
  readonly name: string
  getRowHeight(row: number): number
  getColumnWidth(column: number): number
  getRowCount(): number
  getColumnCount(): number
  /** Also those that pivot tables fill. */
  getTableRanges(): readonly SpreadsheetRange[]
}

/** What a capture knows of the mounted workbook. */
export interface CapturedWorkbook {
  readonly id: string
  findSheet(sheetId: string): GridSheet | null
  readonly patchSource: WorkbookPatchSource
}

export interface CapturedSheet {
  readonly name: string
  readonly grid: GridSheet
  readonly source: WorksheetPatchSource
  readonly evidence: EditEvidence
}

export function findCapturedSheet(
  workbook: CapturedWorkbook,
  sheetId: unknown,
  evidence: EditEvidence
): CapturedSheet | null {
  const grid = typeof sheetId === "string" ? workbook.findSheet(sheetId) : null
  const source = grid && workbook.patchSource.getWorksheet(grid.name)
  return grid && source ? { name: grid.name, grid, source, evidence } : null
}
