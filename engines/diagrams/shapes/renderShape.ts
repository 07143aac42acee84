/*
 * Turns a node's box and measured labels into one SVG group. The shape draws from 0,0 and is moved
 * into place, while the labels stand outside that inner group, in the drawing's own coordinates.
 */
import type { Box } from "../graph/Graph.ts"
import type { ShapeStyle } from "../source/readShapeStyle.ts"
import { escapeXml } from "../svg/escapeXml.ts"
import { formatNumber as n } from "../svg/formatNumber.ts"
import { renderLabel } from "../svg/renderLabel.ts"
import type { MeasuredLabel } from "../text/Label.ts"
import type { Shape } from "./Shape.ts"

/** A node: its shape around its middle, with texts below each other. */
export function renderShape(
  shape: Shape,
  { x, y, width, height }: Box,
  labels: readonly MeasuredLabel[],
  style: ShapeStyle,
  id: string
): string {
  const place = `transform="translate(${n(x - width / 2)} ${n(y - height / 2)})"`
  const paths = shape.draw(width, height)
  const drawn = paths.map((path) => `<path d="${path}"/>`).join("")
  // A shape without paths gives an empty text here, so no empty group is written.
  const outline =
    drawn && `<g ${place} fill="var(--_n)" stroke="var(--_l)"${style.shape}>${drawn}</g>`
  const fill = style.color ? ` fill="${style.color}"` : ""
  const shown = shape.hidesText ? [] : labels
  const room = shown.reduce((sum, label) => sum + label.height, 0)
  // For y 100 and two labels 20 high, this starts at 80 and the middles fall at 90 and 110.
  let top = y + (shape.textShift?.({ width, height }) ?? 0) - room / 2
  const texts = shown.map((label) => {
    top += label.height
    return renderLabel(label, x, top - label.height / 2, `${fill}${style.text}`)
  })
  return `<g class="tavrin-node" data-id="${escapeXml(id)}">${outline}${texts.join("")}</g>`
}
