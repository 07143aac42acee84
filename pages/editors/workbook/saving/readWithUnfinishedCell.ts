/*
 * Builds unsaved edits that count a cell still being typed in as written. Two changes for that
 * cell join the given ones, and the snapshot is taken through a wrapped patch source that answers
 * with the typed data and style for this one place. Nothing here writes to the grid.
 */
import {
  createUniverPatchSnapshot,
  type SpreadsheetWorkbookChange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import { createCellPlaces } from "../capture/ranges.ts"
import type { UnfinishedCell } from "../typing/readUnfinishedCell.ts"
import type { UnsavedEdits } from "./SpreadsheetAutosave.ts"

/** Takes a cell for written in which somebody is still writing. */
export function readWithUnfinishedCell(
  patchSource: WorkbookPatchSource,
  changes: readonly SpreadsheetWorkbookChange[],
  { sheetName, row, column, data, style }: UnfinishedCell
): UnsavedEdits {
  const cell = { startRow: row, startColumn: column, endRow: row, endColumn: column }
  // These changes name only the place, so the values have to come from the snapshot taken below
  // with the same list.
  const withCell = [
    ...changes,
    createCellPlaces("set-cell-content", sheetName, cell),
    createCellPlaces("set-cell-style", sheetName, cell)
  ]
  const isCell = (otherRow: number, otherColumn: number): boolean =>
    otherRow === row && otherColumn === column
  const patchSnapshot = createUniverPatchSnapshot(
    {
      ...patchSource,
      getWorksheet(name) {
        const sheet = patchSource.getWorksheet(name)
        // Sheets other than the cell's own are handed on unwrapped.
        if (!sheet || name !== sheetName) return sheet
        return {
          ...sheet,
          getCellData: (...place) => (isCell(...place) ? data : sheet.getCellData(...place)),
          getCellStyle: (...place) => (isCell(...place) ? style : sheet.getCellStyle(...place))
        }
      }
    },
    withCell
  )
  return { changes: withCell, patchSnapshot }
}
