import type { Point, Size } from "./Graph.ts"

/** Rows that are shorter than this stay one row. */
const rowLength = 960

/** Puts boxes side by side, in rows once they would get too long together. Gives their top left corners. */
export function packBoxes(
  boxes: readonly Size[],
  gap: number
): Size & { readonly corners: readonly Point[] } {
  const total = boxes.reduce((sum, { width }) => sum + width + gap, -gap)
  const area = boxes.reduce((sum, { width, height }) => sum + (width + gap) * (height + gap), 0)
  const widest = boxes.reduce((most, { width }) => Math.max(most, width), 0)
  const limit = total <= rowLength ? total : Math.max(widest, rowLength, Math.sqrt(area * 1.8))
  let [x, y, rowHeight, width] = [0, 0, 0, 0]
  const corners = boxes.map((box) => {
    if (x > 0 && x + box.width > limit + 0.01) {
      y += rowHeight + gap
      x = 0
      rowHeight = 0
    }
    const corner = { x, y }
    x += box.width + gap
    width = Math.max(width, x - gap)
    rowHeight = Math.max(rowHeight, box.height)
    return corner
  })
  return { width, height: y + rowHeight, corners }
}
