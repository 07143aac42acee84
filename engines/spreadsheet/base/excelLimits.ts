import { SPREADSHEET_CHANGE_LIMITS } from "../changes/changeLimits.ts"

/** What the format's own application can hold. */
export const EXCEL_LIMITS = {
  rows: SPREADSHEET_CHANGE_LIMITS.maxRows,
  columns: SPREADSHEET_CHANGE_LIMITS.maxColumns,
  cellFormats: 65_490,
  textCharacters: 32_767,
  formulaCharacters: 8192,
  fontNameCharacters: 31,
  /** In digits of the workbook's font. */
  columnWidth: 255,
  /** In points. */
  rowHeight: 409.5
} as const
