/*
 * Fills in the values for a captured transaction, whose content and style edits carry only places.
 * The values come from the transaction's own patch snapshot, so grid edits made after the capture
 * don't get in. A style edit may yield more than one change, which is why the result can be longer
 * than the list that came in.
 */
import {
  createUniverWorkbookDataPatchSource,
  getChangedRange,
  type SpreadsheetRange,
  type SpreadsheetWorkbookChange,
  toCellRange,
  type WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { readLegacyContents, readLegacyStyles } from "../../capture/legacyValues.ts"
import type { CapturedTransaction } from "../transactions.ts"

/** Edits that name only places, with what was in them when they were read. */
export function toLegacyChanges({
  changes,
  patchSnapshot
}: CapturedTransaction): readonly SpreadsheetWorkbookChange[] {
  const source = createUniverWorkbookDataPatchSource(patchSnapshot)
  return changes.flatMap((change) => {
    const sheet = source.getWorksheet(change.sheetName)
    // Other kinds of change, and those whose sheet the snapshot doesn't have, pass through as they
    // came.
    if (!sheet || (change.type !== "set-cell-content" && change.type !== "set-cell-style")) {
      return change
    }
    const { sheetName } = change
    const range = getChangedRange(change)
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
      // Styles for A1:B2 with rich text in B2 alone become two changes: the styles of all four
      // cells, then the content of B2.
      if (!sheet.getCellData(row, column)?.p) continue
      texts.push(readLegacyContents(sheetName, sheet, toCellRange(row, column)))
    }
  }
  return texts
}
