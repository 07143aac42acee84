/*
 * Makes captured edits carry their own contents and styles, read from the snapshot taken with them
 * and not from the grid. Content and style changes become the range their cells cover, which is
 * read back from the snapshot's worksheet. Other changes, and those whose sheet isn't found, pass
 * through as they are.
 */
import {
  createUniverWorkbookDataPatchSource,
  type SpreadsheetRange,
  type SpreadsheetWorkbookChange,
  type WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { readLegacyContents, readLegacyStyles } from "../capture/legacyValues.ts"
import type { CapturedTransaction } from "./autosaveQueue.ts"

/** Edits that name only places, with what was in them when they were read. */
export function toLegacyChanges({
  changes,
  patchSnapshot
}: CapturedTransaction): readonly SpreadsheetWorkbookChange[] {
  const source = createUniverWorkbookDataPatchSource(patchSnapshot)
  return changes.flatMap((change) => {
    const sheet = source.getWorksheet(change.sheetName)
    if (!sheet || (change.type !== "set-cell-content" && change.type !== "set-cell-style")) {
      return change
    }
    const { sheetName, startRow, startColumn, cells } = change
    // Both ends are inclusive: 3 rows of 2 cells from row 4, column 1 end at row 6, column 2. The
    // first row alone gives the width.
    const range = {
      startRow,
      startColumn,
      endRow: startRow + cells.length - 1,
      endColumn: startColumn + (cells[0]?.length ?? 0) - 1
    }
    if (change.type === "set-cell-content") return readLegacyContents(sheetName, sheet, range)
    return [readLegacyStyles(sheetName, sheet, range), ...readRichTexts(sheetName, sheet, range)]
  })
}

/** The looks of their pieces are in what the cells hold. */
function readRichTexts(
  sheetName: string,
  sheet: WorksheetPatchSource,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange
): readonly SpreadsheetWorkbookChange[] {
  const texts: SpreadsheetWorkbookChange[] = []
  for (let row = startRow; row <= endRow; row++) {
    for (let column = startColumn; column <= endColumn; column++) {
      // Plain cells are skipped, so a style change rewrites the contents of rich texts only.
      if (!sheet.getCellData(row, column)?.p) continue
      const cell = { startRow: row, startColumn: column, endRow: row, endColumn: column }
      texts.push(readLegacyContents(sheetName, sheet, cell))
    }
  }
  return texts
}
