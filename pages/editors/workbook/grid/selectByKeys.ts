/*
 * Binds keys to one command that moves or widens the selection. Each shortcut hands the command
 * its destination, from which a range is worked out by the last selection and the size of the
 * sheet. A single cell is then shifted off hidden rows and columns, while whole rows and columns
 * are taken as they are. The command and its shortcuts are collected in one disposable, so that
 * they go together.
 */
import { CommandType, ICommandService } from "@univerjs/core"
import {
  IShortcutService,
  KeyCode,
  MetaKeys,
  SheetsSelectionsService,
  whenSheetEditorFocused
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorksheet } from "@univerjs/sheets/facade"
import { type SpreadsheetRange, toCellRange } from "#engines/spreadsheet/index.ts"
import { createUniverDisposables, type Disposable } from "../univer/disposables.ts"
import { getGridService } from "../univer/renderUnit.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"
import { selectCells } from "./commands.ts"

type Destination = "rowStart" | "start" | "end" | "pageUp" | "pageDown" | "rows" | "columns"

const SELECT = "workbook.command.select-by-key"
/** The grid has no names for them. */
const [PAGE_UP, PAGE_DOWN] = [33, 34]
/**
 * A modifier is a bit added to the key code, so Home alone and Home with Ctrl are two different
 * bindings.
 */
const KEYS: readonly (readonly [number, Destination])[] = [
  [KeyCode.HOME, "rowStart"],
  [KeyCode.HOME | MetaKeys.CTRL_COMMAND, "start"],
  [KeyCode.END | MetaKeys.CTRL_COMMAND, "end"],
  [PAGE_UP, "pageUp"],
  [PAGE_DOWN, "pageDown"],
  [KeyCode.SPACE | MetaKeys.SHIFT, "rows"],
  [KeyCode.SPACE | MetaKeys.CTRL_COMMAND, "columns"]
]

/** Past hidden cells, they go on to those before them. */
const BACKWARD: ReadonlySet<Destination> = new Set(["end", "pageUp"])

/**
 * Keys that lead further than to the next cell, as in other programs. To the grid, the space bar with Shift or Ctrl is a
 * blank, which would take the place of what stands in the cell.
 */
export function selectByKeys(api: FUniver, contract: SpreadsheetUniverContract): Disposable {
  const disposables = createUniverDisposables()
  const selections = getGridService(api, SheetsSelectionsService)
  disposables.add(
    getGridService(api, ICommandService).registerCommand({
      id: SELECT,
      type: CommandType.COMMAND,
      handler(_, { to }: { readonly to: Destination }) {
        const workbook = api.getActiveWorkbook()
        // Without a selection there is no place to start from, and the command reports that it did
        // nothing.
        const range = selections.getCurrentLastSelection()?.range
        if (!workbook || !range) return false
        const sheet = workbook.getActiveSheet()
        const cells = findCells(sheet, range, to)
        const isOneCell = to !== "rows" && to !== "columns"
        // Whole rows and columns skip this step, since it would shrink them to one cell.
        const found = isOneCell ? findShownCell(sheet, cells, BACKWARD.has(to) ? -1 : 1) : cells
        selectCells({ api, contract, workbook }, sheet, found)
        return true
      }
    })
  )
  const shortcuts = getGridService(api, IShortcutService)
  for (const [binding, to] of KEYS) {
    disposables.add(
      shortcuts.registerShortcut({
        id: SELECT,
        binding,
        preconditions: whenSheetEditorFocused,
        staticParameters: { to }
      })
    )
  }
  return disposables
}

function findCells(sheet: FWorksheet, range: SpreadsheetRange, to: Destination): SpreadsheetRange {
  // Moves start at the top left cell of the selection, however large it is.
  const { startRow: row, startColumn: column } = range
  const [lastRow, lastColumn] = [sheet.getMaxRows() - 1, sheet.getMaxColumns() - 1]
  const seen = sheet.getVisibleRange()
  // Some rows stay in view from one page to the next: with rows 0 to 20 seen, a page is 19 rows,
  // and page down in row 5 leads to row 24. It is at least one row, or the key would do nothing in
  // a very low window.
  const page = seen ? Math.max(1, seen.endRow - seen.startRow - 1) : 1
  const cells: Readonly<Record<Destination, SpreadsheetRange>> = {
    rowStart: toCellRange(row, 0),
    start: toCellRange(0, 0),
    end: toCellRange(Math.max(0, sheet.getLastRow()), Math.max(0, sheet.getLastColumn())),
    pageUp: toCellRange(Math.max(0, row - page), column),
    pageDown: toCellRange(Math.min(lastRow, row + page), column),
    rows: { ...range, startColumn: 0, endColumn: lastColumn },
    columns: { ...range, startRow: 0, endRow: lastRow }
  }
  return cells[to]
}

/** Nobody would see what they write into a hidden cell. */
function findShownCell(
  sheet: FWorksheet,
  { startRow, startColumn }: SpreadsheetRange,
  step: 1 | -1
): SpreadsheetRange {
  const grid = sheet.getSheet()
  // Looks from the start in the preferred direction first, then the other way. With step 1, row 5
  // and all below it hidden, it comes to row 4. Where everything is hidden, the start itself is
  // the answer.
  const findShown = (start: number, count: number, isShown: (place: number) => boolean): number => {
    for (const way of [step, -step]) {
      for (let at = start; at >= 0 && at < count; at += way) if (isShown(at)) return at
    }
    return start
  }
  // Rows and columns are searched apart from each other, as a cell is seen only if both of its own
  // are shown.
  return toCellRange(
    findShown(startRow, grid.getMaxRows(), (row) => grid.getRowVisible(row)),
    findShown(startColumn, grid.getMaxColumns(), (column) => grid.getColVisible(column))
  )
}
