import { EXCEL_LIMITS } from "../base/excelLimits.ts"

/** What one read of a workbook may make. Rows and columns are counted from 1. */
export interface XlsxReadLimits {
  readonly maximumRowCount: number
  readonly maximumColumnCount: number
  /** Cell elements, the empty ones too. */
  readonly maximumCellsPerWorksheet: number
  readonly maximumTotalCells: number
  /** In all sheets: also of the rules' ranges, when each rule has its own. */
  readonly maximumConditionalFormattingRanges: number
  readonly maximumConditionalFormattingFormulaCodeUnits: number
  /** Cells that the grid goes through, once for each rule. */
  readonly maximumConditionalFormattingCells: number
  /** What each sheet has at least, and what it has behind its last cell. */
  readonly minimumRowCount: number
  readonly minimumColumnCount: number
  readonly spareRowCount: number
  readonly spareColumnCount: number
}

/**
 * A sheet gets little more than it uses: whoever formats a whole column, formats each of its cells in the grid, and
 * a million of them take seconds.
 */
export const XLSX_READ_LIMITS: XlsxReadLimits = {
  maximumRowCount: EXCEL_LIMITS.rows,
  maximumColumnCount: EXCEL_LIMITS.columns,
  maximumCellsPerWorksheet: 2_000_000,
  maximumTotalCells: 4_000_000,
  maximumConditionalFormattingRanges: 10_000,
  maximumConditionalFormattingFormulaCodeUnits: 1_000_000,
  maximumConditionalFormattingCells: 10_000_000,
  minimumRowCount: 200,
  minimumColumnCount: 40,
  spareRowCount: 100,
  spareColumnCount: 10
}

/** Counted over all sheets of a read. */
export interface XlsxReadTotals {
  totalCellWorkCount: number
  totalConditionalFormattingRanges: number
  totalConditionalFormattingRules: number
  totalConditionalFormattingRuleRanges: number
  totalConditionalFormattingFormulaCodeUnits: number
  totalConditionalFormattingCells: number
}

export const createReadTotals = (): XlsxReadTotals => ({
  totalCellWorkCount: 0,
  totalConditionalFormattingRanges: 0,
  totalConditionalFormattingRules: 0,
  totalConditionalFormattingRuleRanges: 0,
  totalConditionalFormattingFormulaCodeUnits: 0,
  totalConditionalFormattingCells: 0
})
