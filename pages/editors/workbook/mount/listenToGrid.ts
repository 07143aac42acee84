/*
 * Joins the events of one grid to one listener. Commands and value changes run through a shared
 * edit capture, which looks up names, sizes and table ranges of sheets as it needs them; cell
 * editing, selection and blocked edits go to the listener by subscriptions of their own. The
 * caller gets a single disposable that ends all of these subscriptions, and has to dispose of it
 * when the grid goes.
 */
import { LocaleService } from "@univerjs/core"
import { SheetPermissionCheckController } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import type {
  ArrowDirection,
  SpreadsheetWorkbookChange,
  WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import type { EditEvidence } from "../capture/CapturedWorkbook.ts"
import type { EditListener } from "../capture/captureResult.ts"
import { createEditCapture } from "../capture/createEditCapture.ts"
import {
  subscribeToSheetNameEdits,
  subscribeToUniverBeforeCommands,
  subscribeToUniverBlockedEdits,
  subscribeToUniverExecutedCommands,
  subscribeToUniverValueChanges
} from "../capture/subscriptions.ts"
import {
  type SelectionChange,
  subscribeToUniverCellEditChanges,
  subscribeToUniverSelectionChanges
} from "../grid/events.ts"
import { getTableRanges } from "../grid/formulas/tables.ts"
import type { OpenedWorkbook } from "../reading/readSpreadsheet.ts"
import { createUniverDisposables, type Disposable } from "../univer/disposables.ts"
import { getGridService } from "../univer/renderUnit.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"

/**
 * Goes both ways: isEditable and getEditEvidence are questions to the owner of the grid,
 * onSelectionMoveRequest wants an answer, and the other methods declared here are plain notices.
 */
export interface SpreadsheetListener extends EditListener {
  isEditable(): boolean
  /** What edits have to tell, which the way of saving them decides. */
  getEditEvidence(): EditEvidence
  /**
   * Can come more than once. The mount does its own work for a rendering before it passes the
   * notice on.
   */
  onRendered(): void
  onLayoutChange(): void
  onCellEditChange(isEditing: boolean): void
  onSelectionChange(change: SelectionChange): void
  /** Whether it has moved the selection itself. */
  onSelectionMoveRequest(direction: ArrowDirection): boolean
  /** Formulas have come to something else. No person has changed them. */
  onCalculated(changes: readonly SpreadsheetWorkbookChange[]): void
  /** Somebody tried to change what can't be changed. */
  onBlockedEdit(trigger: string): void
}

interface ListenedGrid {
  readonly api: FUniver
  readonly contract: SpreadsheetUniverContract
  readonly workbook: FWorkbook
  readonly host: HTMLElement
  readonly patchSource: WorkbookPatchSource
  readonly pivotRanges: OpenedWorkbook["pivotRanges"]
}

/** Tells what people do in the grid, and what of it changes the file. */
export function listenToGrid(
  { api, contract, workbook, host, patchSource, pivotRanges }: ListenedGrid,
  listener: SpreadsheetListener
): Disposable {
  const editCapture = createEditCapture(contract, {
    id: workbook.getId(),
    patchSource,
    // Looked up by id at each call, so a renamed sheet is found under its present name, and one
    // that has gone gives null.
    findSheet(sheetId) {
      const sheet = workbook.getSheetBySheetId(sheetId)?.getSheet()
      return sheet
        ? {
            name: sheet.getName(),
            // Sizes and counts are read from the sheet when asked for, so they stay right after
            // rows or columns have changed. The name above is fixed at the lookup.
            getRowHeight: (row) => sheet.getRowHeight(row),
            getColumnWidth: (column) => sheet.getColumnWidth(column),
            getRowCount: () => sheet.getRowCount(),
            getColumnCount: () => sheet.getColumnCount(),
            // Tables are looked up in the workbook at each call, while pivot ranges come from the
            // map made at opening. A sheet without an entry there adds none.
            getTableRanges: () => [
              ...getTableRanges(workbook, sheetId),
              ...(pivotRanges.get(sheetId) ?? [])
            ]
          }
        : null
    }
  })
  // Spreading copies own properties only, so a listener has to be a plain object whose methods
  // work without "this". Methods on a class's prototype would be lost here.
  const capture = { api, editCapture, ...listener }
  const disposables = createUniverDisposables()
  disposables.add(subscribeToUniverBeforeCommands({ ...capture, contract }))
  disposables.add(subscribeToUniverExecutedCommands(capture))
  disposables.add(subscribeToUniverValueChanges(capture))
  disposables.add(subscribeToUniverCellEditChanges({ api, ...listener }))
  disposables.add(subscribeToUniverSelectionChanges({ workbook, ...listener }))
  disposables.add(subscribeToSheetNameEdits(host, (trigger) => listener.onBlockedEdit(trigger)))
  disposables.add(
    subscribeToUniverBlockedEdits({
      // The service is fetched when a check is needed, not when this subscription is made.
      getPermissionCheck: () => getGridService(api, SheetPermissionCheckController),
      getTranslate: () => {
        const locales = getGridService(api, LocaleService)
        return (key) => locales.t(key)
      },
      onBlockedEdit: (trigger) => listener.onBlockedEdit(trigger)
    })
  )
  return disposables
}
