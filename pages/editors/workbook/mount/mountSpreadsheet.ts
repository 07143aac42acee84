/*
 * Builds a grid for an opened workbook inside a container and returns the handle by which the rest
 * of the page reads and steers it. Setup runs in two stages: most of it at once, and the look, the
 * former position and the row heights at the first rendering. Helpers that follow formulas and
 * annotations are made once and shared by those who adapt the grid and those who read it for
 * saving. Edits, results and refusals go out through the listener, and dispose ends the
 * subscriptions before the grid itself.
 */
import { FormulaDataModel, SheetsSelectionsService } from "@univerjs/preset-sheets-core"
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import { toCellRange } from "#engines/spreadsheet/index.ts"
import {
  clearUniverSelection,
  selectCells,
  setUniverWorkbookEditability
} from "../grid/commands.ts"
import { createGrid } from "../grid/createGrid.ts"
import { subscribeToUniverRendered, subscribeToUniverResizes } from "../grid/events.ts"
import { enableUniverAutoFocusAfterClick, endCellEdit } from "../grid/focus.ts"
import { createChartFormulaResolver } from "../grid/formulas/chartFormulas.ts"
import { createFollowingAnnotations } from "../grid/formulas/followingAnnotations.ts"
import { createFollowingFormulas } from "../grid/formulas/followingFormulas.ts"
import { createGridFormulas } from "../grid/formulas/gridFormulas.ts"
import { createLiveUniverPatchSource } from "../grid/formulas/livePatchSource.ts"
import { createUniverRangeRectResolver } from "../grid/gridRect.ts"
import { fitOpenedRows } from "../grid/heights/fitOpenedRows.ts"
import { leaveGridByKey } from "../grid/leaveByKey.ts"
import {
  colorHeaders,
  customizeUniverHeaderCorner,
  customizeUniverHeaderFonts
} from "../grid/look/headers.ts"
import { changeGridTheme, type GridTheme } from "../grid/look/theme.ts"
import type { UniverWords } from "../grid/univerLocales.ts"
import { addNumberLocale } from "../numbers/numberLocale.ts"
import type { OpenedWorkbook } from "../reading/readSpreadsheet.ts"
import { readUnfinishedCell } from "../typing/readUnfinishedCell.ts"
import { createUniverDisposables, disposeUniverAfterReactRender } from "../univer/disposables.ts"
import { getGridService } from "../univer/renderUnit.ts"
import { adaptGrid } from "./adaptGrid.ts"
import { listenToGrid, type SpreadsheetListener } from "./listenToGrid.ts"
import type { GridPosition, MountedSpreadsheet } from "./MountedSpreadsheet.ts"

interface SpreadsheetMountOptions extends GridTheme {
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

/** Puts a workbook into a grid of its own, where people can change what its file can hold. */
export function mountSpreadsheet({
  container,
  workbook: opened,
  words,
  numberLocale,
  position,
  listener,
  ...firstTheme
}: SpreadsheetMountOptions): MountedSpreadsheet {
  // A child of its own in the container, so that the grid can be removed without touching the
  // overlays beside it.
  const host = document.createElement("div")
  host.className = "@container absolute inset-0"
  container.append(host)
  const disposables = createUniverDisposables()
  // Holds the options that were not named above, which are those of the theme. The rendering
  // callback reads this variable, so a theme set before the first rendering isn't lost.
  let theme: GridTheme = firstTheme
  const grid = createGrid({ host, words, numberLocale, isDark: theme.isDark })
  const { api, contract } = grid
  const workbook = grid.open(opened.data, opened)
  addNumberLocale(numberLocale)
  // The grid knows more of them than it says.
  workbook.setNumfmtLocal(numberLocale as Parameters<FWorkbook["setNumfmtLocal"]>[0])
  // The sheet that the file names comes first. A position handed in by the caller may replace it
  // at the first rendering.
  if (opened.activeSheetId !== undefined) workbook.setActiveSheet(opened.activeSheetId)
  const following = createFollowingFormulas(api, opened.partFormulas)
  const annotations = createFollowingAnnotations(api, opened.annotations, (reason) =>
    listener.onWorkbookChangeRejected(reason)
  )
  const patchSource = createLiveUniverPatchSource(
    workbook,
    { following, annotations },
    opened.dateSystem,
    getGridService(api, FormulaDataModel),
    opened.unimplementedFunctions
  )
  // False until the first rendering is done. Renderings can come again, and this keeps them from
  // repeating what belongs to the start, such as moving the selection back to the old position.
  let isPlaced = false
  /** A sheet may have become shorter since somebody was there. */
  const goToCell = (sheet: FWorksheet, row: number, column: number): void => {
    // Indexes count from zero: in a sheet of 100 rows, row 150 becomes 99. Rows and columns are
    // limited separately, so a column that still exists is kept.
    const [lastRow, lastColumn] = [sheet.getMaxRows() - 1, sheet.getMaxColumns() - 1]
    const cell = toCellRange(Math.min(row, lastRow), Math.min(column, lastColumn))
    selectCells({ api, contract, workbook }, sheet, cell)
  }
  const goTo = ({ sheetName, row, column, zoom }: GridPosition): void => {
    const sheet = workbook.getSheetByName(sheetName)
    // The sheet may be missing under that name. Then the workbook stays where it is.
    if (!sheet) return
    workbook.setActiveSheet(sheet)
    sheet.zoom(zoom)
    goToCell(sheet, row, column)
  }
  disposables.add(
    adaptGrid({
      api,
      contract,
      workbook,
      opened,
      words,
      numberLocale,
      following,
      annotations,
      onBlockedEdit: (trigger) => listener.onBlockedEdit(trigger)
    })
  )
  disposables.add(leaveGridByKey(host))
  disposables.add(enableUniverAutoFocusAfterClick({ host, api, contract }))
  disposables.add(
    subscribeToUniverRendered({
      api,
      onRendered() {
        // Fonts and corner are set at each rendering, the header colours here just at the first.
        // Later colours come through setTheme.
        customizeUniverHeaderFonts(workbook)
        if (!isPlaced) colorHeaders(workbook, theme.isDark)
        customizeUniverHeaderCorner({ backgroundColor: theme.cornerColor, workbook })
        if (position && !isPlaced) goTo(position)
        if (!isPlaced) {
          // Begins after the move to the old position, so the zoom and selection set there come
          // before anybody listens for resizes.
          disposables.add(fitOpenedRows({ api, workbook, ...opened }))
          disposables.add(subscribeToUniverResizes({ workbook, ...listener }))
        }
        // Set before the listener hears of it, so that a theme it sets in answer is applied at
        // once.
        isPlaced = true
        listener.onRendered()
      }
    })
  )
  // The spread brings the patch source's companions from opening, such as the pivot ranges. The
  // grid's own objects come after it, so they win over fields of the same name.
  disposables.add(listenToGrid({ ...opened, api, contract, workbook, host, patchSource }, listener))
  setUniverWorkbookEditability({ api, workbook, isEditable: listener.isEditable() })

  return {
    api,
    patchSource,
    readCell(row, column) {
      const sheet = workbook.getActiveSheet()
      // Beyond the sheet's last row or column the answer is an empty text, and the grid is not
      // asked for a range it doesn't have.
      const isThere = row < sheet.getMaxRows() && column < sheet.getMaxColumns()
      return isThere ? sheet.getRange(row, column).getDisplayValue() : ""
    },
    getRangeRectResolver: () => createUniverRangeRectResolver({ container, workbook }),
    // Tells by false that no sheet has this name. A cell beyond the end still counts as found: the
    // nearest one inside is selected.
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
      // With nothing selected the position is the first cell, row 0 and column 0.
      const { startRow: row = 0, startColumn: column = 0 } = selection?.range ?? {}
      return { sheetName: sheet.getSheetName(), row, column, zoom: sheet.getZoom() }
    },
    clearSelection: () => clearUniverSelection({ api, contract, workbook }),
    resolveChartFormula: createChartFormulaResolver(workbook, following),
    setTheme(next) {
      // Kept in any case, but applied right away only after the first rendering. Before that, the
      // rendering itself picks it up.
      theme = next
      if (isPlaced) changeGridTheme(workbook, next)
    },
    undo: () => void workbook.undo(),
    readUnfinishedCell: () => readUnfinishedCell(workbook),
    endCellEdit: () => endCellEdit({ api, contract }),
    formulas: createGridFormulas(api, workbook),
    dispose() {
      // Subscriptions end first, while the grid they hang on still exists. The grid and its host
      // go after them.
      disposables.dispose()
      disposeUniverAfterReactRender({ container, host, univer: grid })
    }
  }
}
