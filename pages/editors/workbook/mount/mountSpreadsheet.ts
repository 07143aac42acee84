import { type IWorkbookData, LocaleService } from "@univerjs/core"
import { SheetPermissionCheckController } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type {
  ArrowDirection,
  DateSystem,
  GridMutation,
  SpreadsheetRange,
  WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import type { EditListener } from "../capture/captureResult.ts"
import { createEditCapture } from "../capture/createEditCapture.ts"
import {
  subscribeToUniverBeforeCommands,
  subscribeToUniverBlockedEdits,
  subscribeToUniverExecutedCommands,
  subscribeToUniverValueChanges
} from "../capture/subscriptions.ts"
import { clearUniverSelection, setUniverWorkbookEditability } from "../grid/commands.ts"
import { createGrid } from "../grid/createGrid.ts"
import { createUniverDisposables, disposeUniverAfterReactRender } from "../grid/disposables.ts"
import {
  type SelectionChange,
  subscribeToUniverCellEditChanges,
  subscribeToUniverRendered,
  subscribeToUniverSelectionChanges
} from "../grid/events.ts"
import { enableUniverAutoFocusAfterClick } from "../grid/focus.ts"
import { createUniverRangeRectResolver } from "../grid/gridRect.ts"
import { customizeUniverHeaderCorner, customizeUniverHeaderFonts } from "../grid/headers.ts"
import { createLiveUniverPatchSource } from "../grid/livePatchSource.ts"
import { getGridService } from "../grid/renderUnit.ts"
import type { UniverWords } from "../grid/univerLocales.ts"
import type { RangeRectResolver } from "../overlays/rangeRectResolver.ts"
import { keepTypedTextPlain } from "../typing/keepTypedTextPlain.ts"

/** A workbook as it was read. */
export interface OpenedWorkbook {
  readonly data: IWorkbookData
  readonly activeSheetId: string | undefined
  readonly dateSystem: DateSystem
  readonly unimplementedFunctions: readonly string[]
  readonly isRecalculated: boolean
  readonly gridMutations: readonly GridMutation[]
}

export interface SpreadsheetListener extends EditListener {
  isEditable(): boolean
  onRendered(): void
  onLayoutChange(): void
  onCellEditChange(isEditing: boolean): void
  onSelectionChange(change: SelectionChange): void
  /** Whether it has moved the selection itself. */
  onSelectionMoveRequest(direction: ArrowDirection): boolean
  /** Somebody tried to change what can't be changed. */
  onBlockedEdit(trigger: string): void
}

export interface SpreadsheetMountOptions {
  /** What overlays are placed in. The grid comes into it. */
  readonly container: HTMLElement
  readonly workbook: OpenedWorkbook
  readonly words: UniverWords
  readonly isDark: boolean
  readonly cornerColor: string
  readonly listener: SpreadsheetListener
}

/** A workbook that somebody sees and works in. */
export interface MountedSpreadsheet {
  /** Does what people do in the grid. */
  readonly api: FUniver
  readonly patchSource: WorkbookPatchSource
  getActiveSheetName(): string
  /** What a cell of the active sheet shows. */
  readCell(row: number, column: number): string
  /** Null before the grid has drawn. */
  getRangeRectResolver(): RangeRectResolver | null
  /** False when the grid refuses. */
  setActiveCell(
    sheetName: string,
    cell: Pick<SpreadsheetRange, "startRow" | "startColumn">
  ): boolean
  clearSelection(): void
  setEditable(isEditable: boolean): void
  undo(): void
  dispose(): void
}

export function mountSpreadsheet({
  container,
  workbook: opened,
  words,
  isDark,
  cornerColor,
  listener
}: SpreadsheetMountOptions): MountedSpreadsheet {
  const host = document.createElement("div")
  host.className = "@container absolute inset-0"
  container.append(host)
  const disposables = createUniverDisposables()
  const grid = createGrid({ host, words, isDark })
  const { api, contract } = grid
  const workbook = grid.open(opened.data, opened)
  if (opened.activeSheetId !== undefined) workbook.setActiveSheet(opened.activeSheetId)
  const patchSource = createLiveUniverPatchSource(
    workbook,
    opened.dateSystem,
    opened.unimplementedFunctions
  )
  const editCapture = createEditCapture(contract, {
    id: workbook.getId(),
    patchSource,
    findSheet(sheetId) {
      const sheet = workbook.getSheetBySheetId(sheetId)?.getSheet()
      return sheet
        ? {
            name: sheet.getName(),
            getRowHeight: (row) => sheet.getRowHeight(row),
            getColumnWidth: (column) => sheet.getColumnWidth(column),
            getRowCount: () => sheet.getRowCount(),
            getColumnCount: () => sheet.getColumnCount()
          }
        : null
    }
  })
  const capture = { api, editCapture, getEditEvidence: () => "places" as const, ...listener }

  disposables.add(keepTypedTextPlain(api))
  disposables.add(enableUniverAutoFocusAfterClick({ host, api }))
  disposables.add(
    subscribeToUniverRendered({
      api,
      onRendered() {
        customizeUniverHeaderFonts(workbook)
        customizeUniverHeaderCorner({ backgroundColor: cornerColor, workbook })
        listener.onRendered()
      }
    })
  )
  disposables.add(subscribeToUniverBeforeCommands({ ...capture, contract }))
  disposables.add(subscribeToUniverExecutedCommands(capture))
  disposables.add(subscribeToUniverValueChanges(capture))
  disposables.add(subscribeToUniverCellEditChanges({ api, ...listener }))
  disposables.add(subscribeToUniverSelectionChanges({ workbook, ...listener }))
  disposables.add(
    subscribeToUniverBlockedEdits({
      getPermissionCheck: () => getGridService(api, SheetPermissionCheckController),
      getTranslate: () => {
        const locales = getGridService(api, LocaleService)
        return (key) => locales.t(key)
      },
      onBlockedEdit: (trigger) => listener.onBlockedEdit(trigger)
    })
  )
  setUniverWorkbookEditability({ api, workbook, isEditable: listener.isEditable() })

  return {
    api,
    patchSource,
    getActiveSheetName: () => workbook.getActiveSheet().getSheetName(),
    readCell: (row, column) => workbook.getActiveSheet().getRange(row, column).getDisplayValue(),
    getRangeRectResolver: () => createUniverRangeRectResolver({ container, workbook }),
    setActiveCell(sheetName, { startRow, startColumn }) {
      const sheet = workbook.getSheetByName(sheetName)
      if (!sheet) return false
      workbook.setActiveSheet(sheet)
      workbook.setActiveRange(sheet.getRange(startRow, startColumn))
      return true
    },
    clearSelection: () => clearUniverSelection({ api, contract, workbook }),
    setEditable: (isEditable) => setUniverWorkbookEditability({ api, workbook, isEditable }),
    undo: () => void workbook.undo(),
    dispose() {
      disposables.dispose()
      disposeUniverAfterReactRender({ container, host, univer: grid })
    }
  }
}
