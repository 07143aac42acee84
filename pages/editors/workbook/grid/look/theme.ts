import { ThemeService } from "@univerjs/core"
import { SheetSkeletonManagerService } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { getGridService, getRenderUnit } from "../../univer/renderUnit.ts"
import { getGridlineColor } from "../appearance.ts"
import { colorHeaders, customizeUniverHeaderCorner } from "./headers.ts"

export interface GridTheme {
  readonly isDark: boolean
  /** Of the corner between both headers. */
  readonly cornerColor: string
}

/** Another theme for a grid that has drawn. Whoever works in it goes on, and can still undo. */
export function changeGridTheme(workbook: FWorkbook, { isDark, cornerColor }: GridTheme): void {
  for (const sheet of workbook.getSheets()) {
    sheet.getSheet().getConfig().gridlinesColor = getGridlineColor(isDark)
  }
  colorHeaders(workbook, isDark)
  customizeUniverHeaderCorner({ backgroundColor: cornerColor, workbook })
  // Each sheet has its lines' colour from when it was measured.
  const skeletons = getRenderUnit(workbook)?.with(SheetSkeletonManagerService)
  for (const sheet of workbook.getSheets()) skeletons?.makeDirty({ sheetId: sheet.getSheetId() })
  skeletons?.reCalculate()
  getGridService(workbook, ThemeService).setDarkMode(isDark)
}
