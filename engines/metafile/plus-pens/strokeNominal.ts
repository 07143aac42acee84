import { parseCssColor } from "../colour/parseCssColor.ts"
import type { Polyline } from "../geometry/flattenSegments.ts"
import { cosmeticLine } from "../pens/cosmeticLine.ts"
import { spanRects } from "../pixels/canvasBoxes.ts"
import { SpanList } from "../pixels/SpanList.ts"
import { hasHalfPixelOffset } from "../plus-brushes/brushSamplers.ts"
import type { PlusPen } from "../plus-objects/PlusPen.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { CAP } from "./DevicePen.ts"

const FIXED = 16
const SOURCE_COPY = 1
/** Pixels of width, below which a line without smoothing is one pixel wide. */
const NOMINAL = 1.5

/** Whether a pen of this many pixels draws whole pixels of one colour, in lines that are one wide. */
export function isNominal({ antiAlias, ext }: ReplayContext, pen: PlusPen, width: number): boolean {
  const { startCap = CAP.flat, endCap = CAP.flat, dashStyle = 0, brush, compound, color } = pen
  const isPlain = Math.max(startCap, endCap) <= CAP.noAnchor && dashStyle === 0 && !compound
  const isOpaque = !brush && parseCssColor(color).opacity === 1
  return (
    !antiAlias && ext?.compositingMode !== SOURCE_COPY && width < NOMINAL && isPlain && isOpaque
  )
}

/** Draws figures in surface pixels with such a pen. Other than with GDI, the last pixel belongs to the line. */
export function strokeNominal(
  rCtx: ReplayContext,
  { color }: PlusPen,
  figures: readonly Polyline[]
): void {
  const { ctx, canvasW, canvasH, budget } = rCtx
  const surface = { x: 0, y: 0, w: canvasW, h: canvasH }
  const shift = hasHalfPixelOffset(rCtx) ? FIXED / 2 : 0
  const spans = new SpanList()
  const plot = (x: number, y: number) => spans.add(y, x, x + 1)
  for (const { pts, closed } of figures) {
    const fixed = pts.map((value) => Math.round(value * FIXED) - shift)
    const line = closed ? [...fixed, fixed[0]!, fixed[1]!] : fixed
    for (let i = 0; i + 3 < line.length; i += 2) {
      const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = line.slice(i, i + 4)
      cosmeticLine(x0, y0, x1, y1, plot, surface)
    }
    const [x, y] = line.slice(-2).map((value) => Math.ceil(value / FIXED - 0.5))
    if (x! >= 0 && x! < canvasW && y! >= 0 && y! < canvasH) plot(x!, y!)
  }
  if (!budget.takePixels(spans.length)) return
  ctx.fillStyle = color
  ctx.beginPath()
  for (const { x, y, w, h } of spanRects(spans)) ctx.rect(x, y, w, h)
  ctx.fill()
}
