import type { Box } from "../layered/Graph.ts"
import { escapeXml } from "../svg/escapeXml.ts"
import { formatNumber as n } from "../svg/formatNumber.ts"
import type { ShapeStyle } from "../svg/readShapeStyle.ts"
import { renderLabel } from "../svg/renderLabel.ts"
import type { MeasuredLabel } from "../text/Label.ts"
import type { Shape } from "./Shape.ts"

/** A node: its shape around its middle, with its text. */
export function renderShape(
  shape: Shape,
  { x, y, width, height }: Box,
  label: MeasuredLabel,
  style: ShapeStyle,
  id: string
): string {
  const place = `transform="translate(${n(x - width / 2)} ${n(y - height / 2)})"`
  const paths = shape.draw(width, height)
  const drawn = paths.map((path) => `<path d="${path}"/>`).join("")
  const outline =
    drawn && `<g ${place} fill="var(--_n)" stroke="var(--_l)"${style.shape}>${drawn}</g>`
  const fill = style.color ? ` fill="${style.color}"` : ""
  const shift = shape.textShift?.({ width, height }) ?? 0
  const text = shape.hidesText ? "" : renderLabel(label, x, y + shift, `${fill}${style.text}`)
  return `<g class="tavrin-node" data-id="${escapeXml(id)}">${outline}${text}</g>`
}
