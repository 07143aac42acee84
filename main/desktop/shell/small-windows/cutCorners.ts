import type { Rectangle } from "#desktop-shell"
import type { DrawnPart } from "#shared/desktop/shell/channels.ts"

/**
 * Boxes that together cover a part with round corners. Each is as wide as the part is at its own height and
 * reaches from there to the same height at the other end, so that no scale opens a gap between them.
 */
export function cutCorners({ x, y, width, height, radius }: DrawnPart): readonly Rectangle[] {
  const rounding = Math.min(Math.ceil(radius), Math.floor(Math.min(width, height) / 2))
  return Array.from({ length: rounding + 1 }, (_, row) => {
    const fromMiddle = rounding - row - 0.5
    const inset =
      row === rounding ? 0 : Math.round(rounding - Math.sqrt(rounding ** 2 - fromMiddle ** 2))
    return { x: x + inset, y: y + row, width: width - 2 * inset, height: height - 2 * row }
  }).filter((box) => box.width > 0 && box.height > 0)
}
