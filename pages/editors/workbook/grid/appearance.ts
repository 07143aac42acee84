import type { IWorkbookData } from "@univerjs/core"

export const QUORVEL_UNIVER_COLUMN_HEADER_HEIGHT = 24
export const QUORVEL_UNIVER_ROW_HEADER_WIDTH = 46
export const QUORVEL_UNIVER_GRIDLINE_COLOR = "#E3E3DE"

/** In the dark, the grid turns every color into its opposite: these come out as dark greys. */
export const DARK_GRIDLINE_COLOR = "#CDC9C5"
export const DARK_HEADER_COLOR = "#D6D3CF"

export const getGridlineColor = (isDark: boolean): string =>
  isDark ? DARK_GRIDLINE_COLOR : QUORVEL_UNIVER_GRIDLINE_COLOR

/** The grid in the app's measures, whatever the file says. */
export function withUniverSpreadsheetAppearance(
  workbook: IWorkbookData,
  isDark: boolean
): IWorkbookData {
  const sheets = Object.entries(workbook.sheets).map(([id, sheet]) => [
    id,
    {
      ...sheet,
      columnHeader: { ...sheet.columnHeader, height: QUORVEL_UNIVER_COLUMN_HEADER_HEIGHT },
      rowHeader: { ...sheet.rowHeader, width: QUORVEL_UNIVER_ROW_HEADER_WIDTH },
      gridlinesColor: getGridlineColor(isDark)
    }
  ])
  return { ...workbook, sheets: Object.fromEntries(sheets) as IWorkbookData["sheets"] }
}
