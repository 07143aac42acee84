import type { FoundDrawing } from "./listDrawings.ts"
import type { SpreadsheetDrawingAnchor } from "./SpreadsheetDrawings.ts"

/** The place of a drawing by itself, as its group was drawn when the file was written. */
export function anchorInGroup({
  anchor,
  group
}: Pick<FoundDrawing, "anchor" | "group">): SpreadsheetDrawingAnchor | undefined {
  if (!anchor || !group) return anchor
  const { frame, size } = group
  const { startOffset = { x: 0, y: 0 }, endOffset: _, ...cells } = anchor
  return {
    ...cells,
    startOffset: {
      x: startOffset.x + frame.left * size.width,
      y: startOffset.y + frame.top * size.height
    },
    size: { width: frame.width * size.width, height: frame.height * size.height }
  }
}
