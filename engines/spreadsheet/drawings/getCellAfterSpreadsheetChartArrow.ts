import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { SpreadsheetDrawingAnchor } from "./SpreadsheetDrawings.ts"

export type ArrowDirection = "up" | "down" | "left" | "right"

/**
 * Where an arrow key leads out of a chart that was reached from a cell: to the other side of the chart. Nothing
 * beyond the edge of the sheet.
 */
export function getCellAfterSpreadsheetChartArrow(
  { anchor }: { readonly anchor: SpreadsheetDrawingAnchor },
  { startRow, startColumn }: Pick<SpreadsheetRange, "startRow" | "startColumn">,
  direction: ArrowDirection
): SpreadsheetRange | undefined {
  const row = { up: anchor.startRow - 1, down: anchor.endRow + 1, left: startRow, right: startRow }[
    direction
  ]
  const column = {
    left: anchor.startColumn - 1,
    right: anchor.endColumn + 1,
    up: startColumn,
    down: startColumn
  }[direction]
  if (row < 0 || column < 0) return undefined
  return { startRow: row, startColumn: column, endRow: row, endColumn: column }
}
