import * as sheets from "@univerjs/sheets"
import * as sheetsUi from "@univerjs/sheets-ui"

/** Entries of the grid's menus for what this app doesn't offer: the file couldn't hold it. */
const HIDDEN_MENU_IDS: readonly string[] = [
  // Rows and columns in the middle of a sheet.
  sheets.InsertRowBeforeCommand.id,
  sheets.InsertRowAfterCommand.id,
  sheets.InsertColBeforeCommand.id,
  sheets.InsertColAfterCommand.id,
  sheets.InsertMultiRowsAboveCommand.id,
  sheets.InsertMultiRowsAfterCommand.id,
  sheets.InsertMultiColsLeftCommand.id,
  sheets.InsertMultiColsRightCommand.id,
  sheetsUi.RemoveRowConfirmCommand.id,
  sheetsUi.RemoveColConfirmCommand.id,
  sheets.SetWorksheetRowIsAutoHeightCommand.id,
  // Sheets.
  sheetsUi.RemoveSheetConfirmCommand.id,
  sheetsUi.RenameSheetOperation.id,
  sheets.CopySheetCommand.id,
  sheets.SetTabColorCommand.id,
  sheets.SetWorksheetHideCommand.id,
  sheetsUi.ShowMenuListCommand.id,
  // Panes that don't scroll.
  "sheet.menu.sheet-frozen",
  "sheet.toolbar.sheet-frozen",
  "sheet.column-header-menu.sheet-frozen",
  "sheet.row-header-menu.sheet-frozen",
  // Protection, for the file has its own.
  "sheet.contextMenu.permission",
  "sheet.command.add-range-protection-from-toolbar",
  "sheet.command.add-range-protection-from-sheet-bar",
  "sheet.command.change-sheet-protection-from-sheet-bar",
  "sheet.command.delete-worksheet-protection-from-sheet-bar",
  "sheet.command.view-sheet-permission-from-sheet-bar",
  sheets.SetShrinkToFitCommand.id,
  // How the workbook is computed.
  "sheets-formula-ui.operation.calculation-options",
  // It covers the whole window.
  "base-ui.operation.toggle-fullscreen",
  "ui.operation.open-feature-search"
]

export const hiddenMenus = Object.fromEntries(HIDDEN_MENU_IDS.map((id) => [id, { hidden: true }]))
