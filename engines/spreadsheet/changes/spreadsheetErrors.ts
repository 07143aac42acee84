/** What a cell shows whose formula has failed. */
export const SPREADSHEET_ERROR_CODES = [
  "#NULL!",
  "#DIV/0!",
  "#VALUE!",
  "#REF!",
  "#NAME?",
  "#NUM!",
  "#N/A",
  "#GETTING_DATA",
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
