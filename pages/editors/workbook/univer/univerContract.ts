/*
 * Looks up the ids of the grid's commands, mutations and operations and hands them out under role
 * names. Two tables pair a role with the name of an export, and one reader turns a table and its
 * loaded module into an object with the same roles and the ids as values. The modules come in as
 * arguments and are imported here as types alone, so this code doesn't load the grid by itself.
 */
import type * as Sheets from "@univerjs/sheets"
import type * as SheetsUi from "@univerjs/sheets-ui"

/** Names of what the grid does, by the part that it plays here. */
export type SpreadsheetUniverContract = ReturnType<typeof createSpreadsheetUniverContract>

/**
 * Role on the left, export of the sheets module on the right. `satisfies` checks each name against
 * the module's exports, so a name that the library no longer has fails at type checking, while `as
 * const` keeps the roles as exact keys. An entry must name an export that carries an `id`.
 */
const sheetsRoles = {
  setRangeValues: "SetRangeValuesMutation",
  moveRange: "MoveRangeMutation",
  addMerge: "AddWorksheetMergeMutation",
  addMergeCommand: "AddWorksheetMergeCommand",
  removeMerge: "RemoveWorksheetMergeMutation",
  setNumberFormat: "SetNumfmtMutation",
  removeNumberFormat: "RemoveNumfmtMutation",
  hideColumns: "SetColHiddenMutation",
  showColumns: "SetColVisibleMutation",
  hideRows: "SetRowHiddenMutation",
  showRows: "SetRowVisibleMutation",
  setColumnWidth: "SetWorksheetColWidthMutation",
  setRowHeight: "SetWorksheetRowHeightMutation",
  setRowAutoHeight: "SetWorksheetRowAutoHeightMutation",
  setRowIsAutoHeight: "SetWorksheetRowIsAutoHeightMutation",
  toggleGridlines: "ToggleGridlinesMutation",
  setRangeTheme: "SetWorksheetRangeThemeStyleMutation",
  deleteRangeTheme: "DeleteWorksheetRangeThemeStyleMutation",
  setColumnData: "SetColDataMutation",
  setRowData: "SetRowDataMutation",
  setDefaultStyle: "SetWorksheetDefaultStyleMutation",
  insertRows: "InsertRowMutation",
  removeRows: "RemoveRowMutation",
  insertColumns: "InsertColMutation",
  removeColumns: "RemoveColMutation",
  setFrozen: "SetFrozenMutation",
  cancelFrozenCommand: "CancelFrozenCommand",
  setFrozenCommand: "SetFrozenCommand",
  copySheet: "CopySheetCommand",
  insertSheet: "InsertSheetCommand",
  removeSheet: "RemoveSheetCommand",
  hideSheet: "SetWorksheetHideCommand",
  showSheet: "SetWorksheetShowCommand",
  renameSheet: "SetWorksheetNameCommand",
  orderSheets: "SetWorksheetOrderCommand",
  setTabColor: "SetTabColorCommand",
  moveColumns: "MoveColsCommand",
  moveRows: "MoveRowsCommand",
  reorderRange: "ReorderRangeCommand",
  setShrinkToFit: "SetShrinkToFitCommand",
  setRowIsAutoHeightCommand: "SetWorksheetRowIsAutoHeightCommand",
  insertRowsByRange: "InsertRowByRangeCommand",
  removeRowsByRange: "RemoveRowByRangeCommand",
  insertColumnsByRange: "InsertColByRangeCommand",
  removeColumnsByRange: "RemoveColByRangeCommand",
  insertName: "InsertDefinedNameCommand",
  setName: "SetDefinedNameCommand",
  removeName: "RemoveDefinedNameCommand",
  setSelections: "SetSelectionsOperation"
} as const satisfies Readonly<Record<string, keyof typeof Sheets>>

/**
 * The same for the interface module. It is a table of its own because its names are looked up in
 * another module.
 */
const interfaceRoles = {
  addProtection: "AddRangeProtectionFromToolbarCommand",
  moveSelection: "MoveSelectionCommand",
  confirmRemoveColumns: "RemoveColConfirmCommand",
  confirmRemoveRows: "RemoveRowConfirmCommand",
  freezeColumns: "SetColumnFrozenCommand",
  freezeFirstColumn: "SetFirstColumnFrozenCommand",
  freezeFirstRow: "SetFirstRowFrozenCommand",
  freezeRows: "SetRowFrozenCommand",
  openCell: "SetCellEditVisibleOperation",
  showRange: "ScrollToRangeOperation",
  freezeAtSelection: "SetSelectionFrozenCommand"
} as const satisfies Readonly<Record<string, keyof typeof SheetsUi>>

/**
 * Keeps the exact roles of a table as keys, so that asking for an unknown role is a type error.
 */
type Ids<Roles> = { readonly [Role in keyof Roles]: string }

/** Read once, when the grid is loaded. */
export const createSpreadsheetUniverContract = (
  sheets: typeof Sheets,
  sheetsUi: typeof SheetsUi
) => ({
  sheets: createSpreadsheetUniverSheetsContract(sheets),
  sheetsUi: readIds(interfaceRoles, sheetsUi)
})

/**
 * The sheets half alone, for a caller that has no interface module at hand.
 */
export const createSpreadsheetUniverSheetsContract = (sheets: typeof Sheets) =>
  readIds(sheetsRoles, sheets)

const readIds = <Roles extends Readonly<Record<string, string>>>(
  roles: Roles,
  module: object
): Ids<Roles> => {
  // The cast takes for granted that the named exports have an `id`. An export that is absent at
  // run time throws here, and no contract comes back with a gap in it.
  const commands = module as Readonly<Record<string, { readonly id: string }>>
  // For instance `moveRange` leads to "MoveRangeMutation", then to that export of the module, and
  // the pair kept is `moveRange` with its `id`.
  const ids = Object.entries(roles).map(([role, name]) => [role, commands[name]!.id])
  return Object.fromEntries(ids) as Ids<Roles>
}
