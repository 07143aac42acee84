import { formatRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetWorkbookChange } from "../changes/SpreadsheetWorkbookChange.ts"
import {
  getValueKind,
  type ReadSpreadsheetCell,
  type SpreadsheetCellChange,
  type SpreadsheetValueKind
} from "./getValueKind.ts"

/** What is told of an edit by hand: where it was and of what kind, and never what was written. */
export interface SpreadsheetManualEdit {
  readonly action: "manual_edit"
  readonly sheet_name: string
  readonly range_ref: string
  readonly cell_count: number
  readonly value_kind: SpreadsheetValueKind
}

/** The actions of a list of changes: of those to what cells hold. `getCellReader` is asked for each sheet. */
export function getManualChangeActions(
  changes: readonly SpreadsheetWorkbookChange[],
  getCellReader: (sheetName: string) => ReadSpreadsheetCell
): readonly SpreadsheetManualEdit[] {
  return changes.flatMap((change) =>
    change.type === "set-cell-content"
      ? (getManualEditAction(change, getCellReader(change.sheetName)) ?? [])
      : []
  )
}

/** Nothing for a change without cells. */
export function getManualEditAction(
  change: SpreadsheetCellChange,
  readCell: ReadSpreadsheetCell
): SpreadsheetManualEdit | undefined {
  const { cells, sheetName, startRow, startColumn } = change
  let columnCount = 0
  let cellCount = 0
  for (const row of cells) {
    columnCount = Math.max(columnCount, row.length)
    cellCount += row.length
  }
  const valueKind = getValueKind(change, readCell)
  if (valueKind === undefined) return undefined
  const endRow = startRow + cells.length - 1
  const endColumn = startColumn + columnCount - 1
  return {
    action: "manual_edit",
    sheet_name: sheetName,
    range_ref: formatRangeReference({ startRow, startColumn, endRow, endColumn }),
    cell_count: cellCount,
    value_kind: valueKind
  }
}
