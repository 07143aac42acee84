import type { SelectionRange } from "./positions.ts"

/** What is selected of one row of the screen, from the first to the last column. */
export interface RowSpan {
  readonly row: number
  readonly start: number
  readonly end: number
}

/** What to paint of a selection while these rows can be seen. */
export function selectionRowSpans(
  { start, end }: SelectionRange,
  firstVisibleRow: number,
  rows: number,
  cols: number
): readonly RowSpan[] {
  const first = Math.max(start.absoluteRow, firstVisibleRow)
  const last = Math.min(end.absoluteRow, firstVisibleRow + rows - 1)
  const spans: RowSpan[] = []
  for (let row = first; row <= last; row++) {
    const from = row === start.absoluteRow ? start.col : 0
    const to = row === end.absoluteRow ? Math.min(end.col, cols - 1) : cols - 1
    if (to >= from) spans.push({ row: row - firstVisibleRow, start: from, end: to })
  }
  return spans
}
