import type { Point, Size } from "../graph/Graph.ts"

/** Rows that are shorter than this stay one row. */
export const rowLength = 960

/**
 * Puts boxes side by side, in rows once they would get too long together, and below each other where a higher
 * one leaves the room. Gives their top left corners.
 */
export function packBoxes(
  boxes: readonly Size[],
  gap: number
): Size & { readonly corners: readonly Point[] } {
  const total = boxes.reduce((sum, { width }) => sum + width + gap, -gap)
  const area = boxes.reduce((sum, { width, height }) => sum + (width + gap) * (height + gap), 0)
  const widest = boxes.reduce((most, { width }) => Math.max(most, width), 0)
  const limit = total <= rowLength ? total : Math.max(widest, rowLength, Math.sqrt(area * 1.8))
  let [width, rowTop, rowBottom] = [0, 0, 0]
  /** The last column of the row. */
  let column = { left: 0, right: -gap, bottom: 0 }
  const corners = boxes.map((box): Point => {
    const left = column.right + gap
    const isLow = column.bottom > 0 && column.bottom + gap + box.height <= rowBottom
    if (isLow && column.left + box.width <= limit) {
      const corner = { x: column.left, y: column.bottom + gap }
      column.right = Math.max(column.right, column.left + box.width)
      column.bottom = corner.y + box.height
      width = Math.max(width, column.right)
      return corner
    }
    const isNewRow = left > 0 && left + box.width > limit + 0.01
    if (isNewRow) rowTop = rowBottom + gap
    const corner = { x: isNewRow ? 0 : left, y: rowTop }
    column = { left: corner.x, right: corner.x + box.width, bottom: corner.y + box.height }
    rowBottom = Math.max(rowBottom, column.bottom)
    width = Math.max(width, column.right)
    return corner
  })
  return { width, height: rowBottom, corners }
}
