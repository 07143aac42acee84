import { parseFont } from "../surface/cssFont.ts"
import type { SurfaceTextAlign, SurfaceTextBaseline } from "../surface/DrawingSurface.ts"
import { estimateTextWidth } from "../surface/measureText.ts"

/** How far letters may reach above and below the line that the baseline names, in sizes. */
const reaches: Partial<Record<SurfaceTextBaseline, readonly [up: number, down: number]>> = {
  top: [0.3, 1.5],
  hanging: [0.3, 1.5],
  middle: [0.9, 0.9],
  bottom: [1.5, 0.3],
  ideographic: [1.5, 0.3]
}

/** A box that surely holds the letters of a text, whatever font would draw it. */
export function textInkBox(
  text: string,
  x: number,
  y: number,
  font: string,
  textAlign: SurfaceTextAlign,
  textBaseline: SurfaceTextBaseline,
  maxWidth?: number
): readonly [x0: number, y0: number, x1: number, y1: number] {
  const { size } = parseFont(font)
  const estimate = estimateTextWidth(text, size) * 1.5 + size
  const isNarrow = maxWidth !== undefined && Number.isFinite(maxWidth) && maxWidth > 0
  const w = isNarrow ? Math.min(estimate, maxWidth + size) : estimate
  const pad = 0.3 * size
  const [up, down] = reaches[textBaseline] ?? [1.2, 0.5]
  const [x0, x1] =
    textAlign === "center"
      ? [x - w / 2, x + w / 2]
      : textAlign === "right" || textAlign === "end"
        ? [x - w, x + pad]
        : [x - pad, x + w]
  return [x0, y - up * size, x1, y + down * size]
}
