/*
 * Works from the inside out: a container's own size comes from cells that already have theirs. One
 * pass places the cells and collects the widest column and the common height; the heights of rows
 * with leaves are filled in afterwards, since a later cell can still raise them.
 */
import { sumGaps, type GridCell } from "./GridCell.ts"

const maximumSpan = 64

/** Gives each cell its place in the grid, and the container its natural size. Its cells are measured before. */
export function measureGrid(container: GridCell, gap: number, padding: number): void {
  const { children, columns } = container
  const heights: number[] = []
  const isUniform: boolean[] = []
  let next = 0
  let cols = 0
  let columnWidth = 0
  let uniformHeight = 0
  for (const cell of children) {
    const col = columns > 0 ? next % columns : next
    const row = columns > 0 ? Math.floor(next / columns) : 0
    const wanted = cell.span >= 1 ? Math.min(cell.span, maximumSpan) : 1
    cell.span = columns > 0 ? Math.min(wanted, columns - col) : wanted
    cell.col = col
    cell.row = row
    next += cell.span
    cols = Math.max(cols, col + cell.span)
    heights[row] ??= 0
    if (cell.children.length === 0) isUniform[row] = true
    else if (!isUniform[row]) heights[row] = Math.max(heights[row], cell.nh)
    // A space has taken its columns by now, but its size counts for nothing.
    if (cell.space) continue
    // A cell 90 wide over two columns with a gap of 10 needs columns of 40.
    columnWidth = Math.max(columnWidth, (cell.nw - gap * (cell.span - 1)) / cell.span)
    uniformHeight = Math.max(uniformHeight, cell.nh)
  }
  for (const row of heights.keys()) if (isUniform[row]) heights[row] = uniformHeight
  container.cols = cols
  container.heights = heights
  container.nh =
    heights.reduce((sum, height) => sum + height, 0) +
    gap * Math.max(0, heights.length - 1) +
    sumGaps(container.rowGaps) +
    2 * padding +
    container.head
  const width =
    cols * columnWidth + gap * Math.max(0, cols - 1) + sumGaps(container.colGaps) + 2 * padding
  // A width set before, when larger, is kept; the height is always replaced.
  container.nw = Math.max(container.nw, width)
}
