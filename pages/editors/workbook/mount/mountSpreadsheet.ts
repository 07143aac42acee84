import { type IWorkbookData, LocaleService } from "@univerjs/core"
import {
  FormulaDataModel,
  SheetPermissionCheckController,
  SheetsSelectionsService
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import type {
  ArrowDirection,
  ChartFormulaResolver,
  DateSystem,
  SpreadsheetChart,
  SpreadsheetRange,
  SpreadsheetWorkbookChange,
  UniverFormulaData,
  WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import type { EditEvidence } from "../capture/captureCommand.ts"
import type { EditListener } from "../capture/captureResult.ts"
import { createEditCapture } from "../capture/createEditCapture.ts"
import {
  subscribeToSheetNameEdits,
  subscribeToUniverBeforeCommands,
  subscribeToUniverBlockedEdits,
  subscribeToUniverExecutedCommands,
  subscribeToUniverValueChanges
} from "../capture/subscriptions.ts"
import { exchangeWithPrograms } from "../clipboard/exchangeWithPrograms.ts"
import { addGridKeys } from "../grid/addGridKeys.ts"
import { alignTexts } from "../grid/alignTexts.ts"
import { createChartFormulaResolver } from "../grid/chartFormulas.ts"
import { clearUniverSelection, setUniverWorkbookEditability } from "../grid/commands.ts"
import { showConditionalNumberFormats } from "../grid/conditionalNumberFormats.ts"
import { createGrid } from "../grid/createGrid.ts"
import { cutAtEnd } from "../grid/cutAtEnd.ts"
import { createUniverDisposables, disposeUniverAfterReactRender } from "../grid/disposables.ts"
import { dropStrayResults } from "../grid/dropStrayResults.ts"
import {
  type SelectionChange,
  subscribeToUniverCellEditChanges,
  subscribeToUniverRendered,
  subscribeToUniverResizes,
  subscribeToUniverSelectionChanges
} from "../grid/events.ts"
import { fillSeries } from "../grid/fillSeries.ts"
import { fitOpenedRows } from "../grid/fitOpenedRows.ts"
import { enableUniverAutoFocusAfterClick, endCellEdit } from "../grid/focus.ts"
import { createUniverRangeRectResolver } from "../grid/gridRect.ts"
import {
  colorHeaders,
  customizeUniverHeaderCorner,
  customizeUniverHeaderFonts
} from "../grid/headers.ts"
import { leaveGridByKey } from "../grid/leaveByKey.ts"
import { leaveFilteredRows } from "../grid/leaveFilteredRows.ts"
import { createLiveUniverPatchSource } from "../grid/livePatchSource.ts"
import { localizeMoney } from "../grid/localizeMoney.ts"
import { localizeStatistics } from "../grid/localizeStatistics.ts"
import { addNumberLocale } from "../grid/numberLocale.ts"
import { getGridService } from "../grid/renderUnit.ts"
import { shiftCells } from "../grid/shiftCells.ts"
import { showGeneralNumbers } from "../grid/showGeneralNumbers.ts"
import { showTruths } from "../grid/showTruths.ts"
import { findTable } from "../grid/tables.ts"
import { changeGridTheme, type GridTheme } from "../grid/theme.ts"
import type { UniverWords } from "../grid/univerLocales.ts"
import { waitForResults } from "../grid/waitForResults.ts"
import type { RangeRectResolver } from "../overlays/rangeRectResolver.ts"
import { createFormulaReader } from "../typing/createFormulaReader.ts"
import { keepEnterFromOldList } from "../typing/keepEnterFromOldList.ts"
import { keepTypedTextPlain } from "../typing/keepTypedTextPlain.ts"
import { readTypedFormulas } from "../typing/readTypedFormulas.ts"
import { readUnfinishedCell, type UnfinishedCell } from "../typing/readUnfinishedCell.ts"

/** A workbook as it was read. */
export interface OpenedWorkbook {
  readonly data: IWorkbookData
  readonly activeSheetId: string | undefined
  readonly dateSystem: DateSystem
  readonly unimplementedFunctions: readonly string[]
  readonly isRecalculated: boolean
  readonly formulaData: UniverFormulaData
  /** Whose heights the file leaves to their texts, by the sheets' ids. */
  readonly rowsToFit: ReadonlyMap<string, readonly number[]>
  /** Lists of which a filter hides some rows, by the sheets' ids. */
  readonly filteredRanges: ReadonlyMap<string, readonly SpreadsheetRange[]>
  readonly charts: readonly SpreadsheetChart[]
}

export interface SpreadsheetListener extends EditListener {
  isEditable(): boolean
  /** What edits have to tell, which the way of saving them decides. */
  getEditEvidence(): EditEvidence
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

export interface SpreadsheetMountOptions extends GridTheme {
  /** What overlays are placed in. The grid comes into it. */
  readonly container: HTMLElement
  readonly workbook: OpenedWorkbook
  readonly words: UniverWords
  /** How numbers and dates are typed, such as "de-AT". */
  readonly numberLocale: string
  /** Where the workbook before was left. */
  readonly position?: GridPosition | undefined
  readonly listener: SpreadsheetListener
}

/** What somebody looks at. */
export interface GridPosition {
  readonly sheetName: string
  readonly row: number
  readonly column: number
  readonly zoom: number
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
  getPosition(): GridPosition
  clearSelection(): void
  readonly resolveChartFormula: ChartFormulaResolver
  setEditable(isEditable: boolean): void
  setTheme(theme: GridTheme): void
  undo(): void
  /** Null when nobody writes in a cell. */
  readUnfinishedCell(): UnfinishedCell | null
  /** Puts what somebody is writing into its cell. */
  endCellEdit(): void
  /** Settles when formulas have followed the last edit, or take too long. */
  waitForResults(): Promise<void>
  dispose(): void
}

export function mountSpreadsheet({
  container,
  workbook: opened,
  words,
  numberLocale,
  position,
  listener,
  ...firstTheme
}: SpreadsheetMountOptions): MountedSpreadsheet {
  const host = document.createElement("div")
  host.className = "@container absolute inset-0"
  container.append(host)
  const disposables = createUniverDisposables()
  let theme: GridTheme = firstTheme
  const grid = createGrid({ host, words, numberLocale, isDark: theme.isDark })
  const { api, contract } = grid
  const workbook = grid.open(opened.data, opened)
  addNumberLocale(numberLocale)
  // The grid knows more of them than it says.
  workbook.setNumfmtLocal(numberLocale as Parameters<FWorkbook["setNumfmtLocal"]>[0])
  if (opened.activeSheetId !== undefined) workbook.setActiveSheet(opened.activeSheetId)
  const patchSource = createLiveUniverPatchSource(
    workbook,
    opened.dateSystem,
    getGridService(api, FormulaDataModel),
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
            getColumnCount: () => sheet.getColumnCount(),
            hasTableIn: (range) => findTable(workbook, sheetId, range) !== undefined
          }
        : null
    }
  })
  let isPlaced = false
  /** A sheet may have become shorter since somebody was there. */
  const goToCell = (sheet: FWorksheet, row: number, column: number): void => {
    const [lastRow, lastColumn] = [sheet.getMaxRows() - 1, sheet.getMaxColumns() - 1]
    const cell = sheet.getRange(Math.min(row, lastRow), Math.min(column, lastColumn))
    workbook.setActiveRange(cell)
    api.syncExecuteCommand(contract.sheetsUi.showRange, { range: cell.getRange() })
  }
  const goTo = ({ sheetName, row, column, zoom }: GridPosition): void => {
    const sheet = workbook.getSheetByName(sheetName)
    if (!sheet) return
    workbook.setActiveSheet(sheet)
    sheet.zoom(zoom)
    goToCell(sheet, row, column)
  }
  const capture = { api, editCapture, ...listener }
  const formulas = createFormulaReader(workbook, numberLocale, words.functionNames)

  disposables.add(cutAtEnd(api, contract))
  disposables.add(dropStrayResults(api, contract))
  disposables.add(leaveFilteredRows(api, opened.filteredRanges))
  disposables.add(keepTypedTextPlain(api, numberLocale))
  disposables.add(readTypedFormulas(api, formulas, numberLocale))
  keepEnterFromOldList(api)
  disposables.add(exchangeWithPrograms(api, numberLocale, formulas))
  disposables.add(showConditionalNumberFormats(api, workbook))
  disposables.add(showGeneralNumbers(api, numberLocale))
  disposables.add(alignTexts(api))
  disposables.add(showTruths(api, words.functionNames))
  fillSeries(api, opened.dateSystem)
  localizeStatistics(api, numberLocale)
  disposables.add(localizeMoney(api, numberLocale))
  disposables.add(addGridKeys(api))
  disposables.add(shiftCells({ api, ...opened, ...listener }))
  disposables.add(leaveGridByKey(host))
  disposables.add(enableUniverAutoFocusAfterClick({ host, api, contract }))
  disposables.add(
    subscribeToUniverRendered({
      api,
      onRendered() {
        customizeUniverHeaderFonts(workbook)
        if (!isPlaced) colorHeaders(workbook, theme.isDark)
        customizeUniverHeaderCorner({ backgroundColor: theme.cornerColor, workbook })
        if (position && !isPlaced) goTo(position)
        if (!isPlaced) {
          disposables.add(fitOpenedRows({ api, workbook, ...opened }))
          disposables.add(subscribeToUniverResizes({ workbook, ...listener }))
        }
        isPlaced = true
        listener.onRendered()
      }
    })
  )
  disposables.add(subscribeToUniverBeforeCommands({ ...capture, contract }))
  disposables.add(subscribeToUniverExecutedCommands(capture))
  disposables.add(subscribeToUniverValueChanges(capture))
  disposables.add(subscribeToUniverCellEditChanges({ api, ...listener }))
  disposables.add(subscribeToUniverSelectionChanges({ workbook, ...listener }))
  disposables.add(subscribeToSheetNameEdits(host, (trigger) => listener.onBlockedEdit(trigger)))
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
    readCell(row, column) {
      const sheet = workbook.getActiveSheet()
      const isThere = row < sheet.getMaxRows() && column < sheet.getMaxColumns()
      return isThere ? sheet.getRange(row, column).getDisplayValue() : ""
    },
    getRangeRectResolver: () => createUniverRangeRectResolver({ container, workbook }),
    setActiveCell(sheetName, { startRow, startColumn }) {
      const sheet = workbook.getSheetByName(sheetName)
      if (!sheet) return false
      workbook.setActiveSheet(sheet)
      goToCell(sheet, startRow, startColumn)
      return true
    },
    getPosition() {
      const sheet = workbook.getActiveSheet()
      // While a paste is undone, what is selected may lie beyond the end. The grid's own range would throw there.
      const selection = getGridService(api, SheetsSelectionsService).getCurrentLastSelection()
      const { startRow: row = 0, startColumn: column = 0 } = selection?.range ?? {}
      return { sheetName: sheet.getSheetName(), row, column, zoom: sheet.getZoom() }
    },
    clearSelection: () => clearUniverSelection({ api, contract, workbook }),
    resolveChartFormula: createChartFormulaResolver(workbook),
    setEditable: (isEditable) => setUniverWorkbookEditability({ api, workbook, isEditable }),
    setTheme(next) {
      theme = next
      if (isPlaced) changeGridTheme(workbook, next)
    },
    undo: () => void workbook.undo(),
    readUnfinishedCell: () => readUnfinishedCell(workbook),
    endCellEdit: () => endCellEdit({ api, contract }),
    waitForResults: () => waitForResults(api),
    dispose() {
      disposables.dispose()
      disposeUniverAfterReactRender({ container, host, univer: grid })
    }
  }
}
