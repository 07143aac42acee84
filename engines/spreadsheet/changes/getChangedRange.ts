import type { SpreadsheetRange, SpreadsheetWorkbookChange } from "./SpreadsheetWorkbookChange.ts"

/** Where a change has put something into cells, or given them another look. */
export const getChangedRange = ({
  startRow,
  startColumn,
  cells
}: Extract<SpreadsheetWorkbookChange, { readonly cells: unknown }>): SpreadsheetRange => ({
  startRow,
  startColumn,
  endRow: startRow + cells.length - 1,
  endColumn: startColumn + (cells[0]?.length ?? 0) - 1
})
