/*
 * Adds up the cells that a list of changes covers, by the size of their matrices and ranges and
 * never by what is in the cells.
 */
import type { SpreadsheetRange, SpreadsheetWorkbookChange } from "./SpreadsheetWorkbookChange.ts"

/** How many cells a save of these changes has to look at. */
export function countSpreadsheetRepresentedCells(
  changes: readonly SpreadsheetWorkbookChange[]
): number {
  return changes.reduce((count, change) => count + countCells(change), 0)
}

function countCells(change: SpreadsheetWorkbookChange): number {
  switch (change.type) {
    case "set-cell-content":
    case "set-cell-style":
      return change.cells.reduce((count, row) => count + row.length, 0)
    case "set-column-visibility":
      // Hidden or shown columns count one each, not with the cells in them: columns 2 to 4 make 3.
      return change.endColumn - change.startColumn + 1
    case "set-row-visibility":
      return change.endRow - change.startRow + 1
    case "add-merged-cells":
    case "remove-merged-cells":
      return change.ranges.reduce((count, range) => count + countCellsOfRange(range), 0)
    default:
      // Sizes, gridlines, `clear-all` and `move-range` add nothing, however large their ranges
      // are.
      return 0
  }
}

/**
 * Both ends belong to the range, hence the + 1: rows 2 to 4 and columns 0 to 1 make 3 * 2 = 6.
 */
export function countCellsOfRange(range: SpreadsheetRange): number {
  return (range.endRow - range.startRow + 1) * (range.endColumn - range.startColumn + 1)
}
