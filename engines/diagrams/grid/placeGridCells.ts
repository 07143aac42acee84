/*
 * Turns the final middle and size of a container into the middle, width and height of each child
 * cell, so a nested container must be placed before its own children are.
 */
import { sumGaps, type GridCell } from "./GridCell.ts"

/** Fills the container, whose place and size are final, with its cells. */
export function placeGridCells(container: GridCell, gap: number, padding: number): void {
  const { children, cols, heights, rowGaps, colGaps, head, w, h, x, y } = container
  const columnWidth =
    (w - 2 * padding - gap * Math.max(0, cols - 1) - sumGaps(colGaps)) / Math.max(1, cols)
  const left = h - 2 * padding - head - gap * Math.max(0, heights.length - 1) - sumGaps(rowGaps)
  const measured = heights.reduce((sum, height) => sum + height, 0)
  // Measured heights serve as proportions: 20 and 40 with 90 left become rows of 30 and 60. When
  // they add up to zero the rows share the space evenly, as the division would otherwise fail.
  const rows = heights.map((height) =>
    measured === 0 ? left / heights.length : (height / measured) * left
  )
  const tops: number[] = []
  let top = y - h / 2 + padding + head
  for (const [row, height] of rows.entries()) {
    tops.push(top)
    top += height + gap + (rowGaps[row] ?? 0)
  }
  for (const cell of children) {
    const { col, row, span } = cell
    cell.w = columnWidth * span + gap * (span - 1) + sumGaps(colGaps, col, col + span - 1)
    cell.h = rows[row]!
    cell.x = x - w / 2 + padding + col * (columnWidth + gap) + sumGaps(colGaps, 0, col) + cell.w / 2
    cell.y = tops[row]! + cell.h / 2
  }
}
