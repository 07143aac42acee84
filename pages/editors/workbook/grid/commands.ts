import { BuiltInUIPart } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"

interface MountedGrid {
  readonly api: FUniver
  readonly workbook: FWorkbook
}

interface GridWithContract extends MountedGrid {
  readonly contract: SpreadsheetUniverContract
}

/** Selects cells of the sheet that is shown, and brings the first one into view. */
export function selectCells(
  { api, contract, workbook }: GridWithContract,
  sheet: FWorksheet,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange
): void {
  const [rows, columns] = [endRow - startRow + 1, endColumn - startColumn + 1]
  workbook.setActiveRange(sheet.getRange(startRow, startColumn, rows, columns))
  // Whoever selects whole rows or columns stays where they are.
  if (rows * columns > 1) return
  api.syncExecuteCommand(contract.sheetsUi.showRange, {
    range: { startRow, startColumn, endRow, endColumn }
  })
}

/** A selected chart is the only thing selected. */
export function clearUniverSelection({ api, contract, workbook }: GridWithContract): void {
  try {
    api.syncExecuteCommand(contract.sheets.setSelections, {
      unitId: workbook.getId(),
      subUnitId: workbook.getActiveSheet().getSheetId(),
      selections: []
    })
  } catch {
    // The old selection stays, which does no harm.
  }
}

export function setUniverWorkbookEditability({
  api,
  isEditable,
  workbook
}: MountedGrid & { readonly isEditable: boolean }): void {
  workbook.setEditable(isEditable)
  api.setUIVisible(BuiltInUIPart.TOOLBAR, isEditable)
  api.setPermissionDialogVisible(isEditable)
  const permission = workbook.getWorkbookPermission()
  // Edits are cancelled before they run, whatever the grid makes of this.
  const update = async (): Promise<void> => {
    await (isEditable ? permission.setEditable() : permission.setReadOnly())
    // The tab would show a new name, and the file keeps the old one.
    await permission.setPoint(api.Enum.WorkbookPermissionPoint.RenameSheet, false)
  }
  update().catch(() => undefined)
}
