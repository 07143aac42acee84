import type { IWorkbookData } from "@univerjs/core"

export const QUORVEL_UNIVER_COLUMN_HEADER_HEIGHT = 24
export const QUORVEL_UNIVER_ROW_HEADER_WIDTH = 46
export const QUORVEL_UNIVER_GRIDLINE_COLOR = "#E3E3DE"

/** The grid in the app's measures, whatever the file says. */
export function withUniverSpreadsheetAppearance(workbook: IWorkbookData): IWorkbookData {
  const sheets = Object.entries(workbook.sheets).map(([id, sheet]) => [
    id,
    {
      ...sheet,
      columnHeader: { ...sheet.columnHeader, height: QUORVEL_UNIVER_COLUMN_HEADER_HEIGHT },
      rowHeader: { ...sheet.rowHeader, width: QUORVEL_UNIVER_ROW_HEADER_WIDTH },
      gridlinesColor: QUORVEL_UNIVER_GRIDLINE_COLOR
    }
  ])
  return { ...workbook, sheets: Object.fromEntries(sheets) as IWorkbookData["sheets"] }
}
