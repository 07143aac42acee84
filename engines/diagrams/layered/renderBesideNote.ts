/*
 * Builds the SVG markup of a note: a dashed line, a box and the label centred in it. The box is
 * worked out from its middle first, and the line and corners follow from that.
 */
import type { Box, Size } from "../graph/Graph.ts"
import { formatNumber as n } from "../svg/formatNumber.ts"
import { renderLeftAlignedLabel } from "../svg/renderLabel.ts"
import type { MeasuredLabel } from "../text/Label.ts"

/** A note in the room that a node keeps beside it, with a short line between them. */
export function renderBesideNote(
  node: Box,
  side: "left" | "right",
  label: MeasuredLabel,
  { width, height }: Size,
  gap: number,
  isUpright: boolean
): string {
  // When the layout is not upright, "left" puts the note above the node and "right" below it.
  const sign = side === "left" ? -1 : 1
  // A node at 100 that is 40 wide, with a gap of 10 and a note 60 wide on the right, gives 100 +
  // 20 + 10 + 30 = 160.
  const x = isUpright ? node.x + sign * (node.width / 2 + gap + width / 2) : node.x
  const y = isUpright ? node.y : node.y + sign * (node.height / 2 + gap + height / 2)
  const line = isUpright
    ? `M${n(node.x + (sign * node.width) / 2)} ${n(y)}h${n(sign * gap)}`
    : `M${n(x)} ${n(node.y + (sign * node.height) / 2)}v${n(sign * gap)}`
  const [left, top] = [x - width / 2, y - height / 2]
  return (
    `<path d="${line}" fill="none" stroke="var(--_m)" stroke-dasharray="2 3"/>` +
    `<rect class="tavrin-note" x="${n(left)}" y="${n(top)}" width="${n(width)}" height="${n(height)}"` +
    ` rx="3" fill="var(--_a)" stroke="var(--_b)"/>` +
    renderLeftAlignedLabel(
      label,
      left + (width - label.width) / 2,
      top + (height - label.height) / 2
    )
  )
}
