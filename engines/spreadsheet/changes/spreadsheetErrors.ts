/** Those that a file can hold as a result. */
export const STORED_ERROR_CODES = [
  "#NULL!",
  "#DIV/0!",
  "#VALUE!",
  "#REF!",
  "#NAME?",
  "#NUM!",
  "#N/A",
  "#GETTING_DATA"
] as const

/** What a cell shows whose formula has failed. */
export const SPREADSHEET_ERROR_CODES = [
  ...STORED_ERROR_CODES,
  "#SPILL!",
  "#CALC!",
  "#FIELD!",
  "#BLOCKED!",
  "#CONNECT!",
  "#UNKNOWN!"
] as const
export type SpreadsheetErrorCode = (typeof SPREADSHEET_ERROR_CODES)[number]

const codes = new Set<unknown>(SPREADSHEET_ERROR_CODES)

export function isSpreadsheetErrorCode(value: unknown): value is SpreadsheetErrorCode {
  return codes.has(value)
}

/** Where a cell of the grid says that its value is an error, and not a text that looks like one. */
export const SPREADSHEET_CELL_ERROR_CUSTOM_KEY = "oskaError"

export interface SpreadsheetCellErrorMarker {
  readonly version: 1
  readonly code: SpreadsheetErrorCode
}
