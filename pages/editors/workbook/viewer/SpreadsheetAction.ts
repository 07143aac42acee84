import type { SpreadsheetManualEdit } from "#engines/spreadsheet/index.ts"

/** Where and how somebody works, and never what they write. */
export type SpreadsheetAction =
  | SpreadsheetManualEdit
  | {
      readonly action: "tab_switched"
      readonly previous_sheet_name: string
      readonly sheet_name: string
    }
