import type { ArrowDirection } from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"

/** Opens a palette over the whole window, by a key that means something else in the app. */
const OPEN_FEATURE_SEARCH = "ui.operation.open-feature-search"
/** Whoever writes "1. " or "# " in a cell means just that. Of a list, which no cell of the file can have, a save would fail. */
const MAKE_LIST_OR_HEADING = "doc.command.after-space"

/** What the file can't take, or this app doesn't offer. It is cancelled before anything happens. */
export function isBlockedUnsupportedSpreadsheetCommand(
  id: string,
  { sheets, sheetsUi }: SpreadsheetUniverContract
): boolean {
  return [
    sheets.cancelFrozenCommand,
    sheets.setFrozenCommand,
    sheets.setFrozen,
    sheetsUi.freezeColumns,
    sheetsUi.freezeFirstColumn,
    sheetsUi.freezeFirstRow,
    sheetsUi.freezeRows,
    sheetsUi.freezeAtSelection,
    sheets.copySheet,
    sheets.insertSheet,
    sheets.removeSheet,
    sheets.hideSheet,
    sheets.showSheet,
    sheets.renameSheet,
    sheets.orderSheets,
    sheets.setTabColor,
    sheets.moveColumns,
    sheets.moveRows,
    sheets.reorderRange,
    sheets.setShrinkToFit,
    sheets.setRowIsAutoHeightCommand,
    // No record can hold them: each later edit would land in another row or column of the file.
    sheets.insertRowsByRange,
    sheets.removeRowsByRange,
    sheets.insertColumnsByRange,
    sheets.removeColumnsByRange,
    sheetsUi.confirmRemoveColumns,
    sheetsUi.confirmRemoveRows,
    // A formula with a new name would be saved, and the name not.
    sheets.insertName,
    sheets.setName,
    sheets.removeName,
    sheetsUi.addProtection,
    OPEN_FEATURE_SEARCH,
    MAKE_LIST_OR_HEADING
  ].includes(id)
}

/** Of the blocked ones, those that somebody would miss: what they wanted to change. */
export function getBlockedChange(
  id: string,
  { sheets, sheetsUi }: SpreadsheetUniverContract
): "rows_and_columns" | "sheets" | "panes" | "names" | null {
  const isOne = (...ids: readonly string[]): boolean => ids.includes(id)
  if (
    isOne(
      sheets.insertRowsByRange,
      sheets.removeRowsByRange,
      sheets.insertColumnsByRange,
      sheets.removeColumnsByRange,
      sheetsUi.confirmRemoveColumns,
      sheetsUi.confirmRemoveRows,
      sheets.moveColumns,
      sheets.moveRows
    )
  ) {
    return "rows_and_columns"
  }
  if (isOne(sheets.renameSheet, sheets.orderSheets, sheets.insertSheet, sheets.removeSheet)) {
    return "sheets"
  }
  if (isOne(sheets.insertName, sheets.setName, sheets.removeName)) return "names"
  return isOne(sheets.setFrozenCommand, sheets.cancelFrozenCommand) ? "panes" : null
}

/** By the grid's numbers. */
const directions: readonly ArrowDirection[] = ["up", "right", "down", "left"]

/** Where an arrow key leads by one cell. Null for every other command. */
export function getUniverSelectionDirection(
  event: unknown,
  { sheetsUi }: SpreadsheetUniverContract
): ArrowDirection | null {
  if (!isRecord(event) || event["id"] !== sheetsUi.moveSelection) return null
  const { params } = event
  if (!isRecord(params) || params["extra"] !== undefined) return null
  if (params["jumpOver"] !== undefined && params["jumpOver"] !== 0) return null
  return directions[Number(params["direction"])] ?? null
}
