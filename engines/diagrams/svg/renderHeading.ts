/*
 * Adds padding and a heading to a drawing and returns the markup with its new size, without an svg
 * element around it. The heading is measured before the sizes are worked out, since it may widen
 * the page.
 */
import type { Size } from "../layered/Graph.ts"
import type { DrawingOptions } from "../RenderOptions.ts"
import { measureLabel } from "../text/measureLabel.ts"
import { formatNumber as n } from "./formatNumber.ts"
import { renderLabel } from "./renderLabel.ts"

export interface FramedDrawing extends Size {
  readonly body: string
}

/** Puts the padding around a drawing, and its heading above it. */
export function renderHeading(
  content: string,
  size: Size,
  heading: string | undefined,
  { fontSize, padding, measurer }: DrawingOptions
): FramedDrawing {
  const limit = Math.max(size.width, 480)
  const label = measureLabel(heading ?? "", { measurer, size: fontSize, limit })
  const room = label.height > 0 ? label.height + 16 : 0
  const width = Math.ceil(Math.max(size.width, label.width) + 2 * padding)
  const height = Math.ceil(size.height + room + 2 * padding)
  const attributes = ' class="tavrin-title" font-weight="var(--_tw)"'
  // A drawing of 600 by 100 with a heading 20 high and a padding of 8 makes a page of 616 by 152,
  // its content moved to 8, 44.
  const x = n((width - size.width) / 2)
  const body =
    renderLabel(label, width / 2, padding + label.height / 2, attributes) +
    `<g transform="translate(${x} ${n(padding + room)})">${content}</g>`
  return { body, width, height }
}
