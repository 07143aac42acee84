import { flattenSegments, type Polyline } from "../geometry/flattenSegments.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import type { FillRule, PathTarget } from "../geometry/PathTarget.ts"
import type { CanvasBox } from "../pixels/canvasBoxes.ts"
import { compositeOverlay } from "../pixels/compositeOverlay.ts"
import type { BrushSampler } from "../plus-brushes/BrushSampler.ts"
import { hasHalfPixelOffset } from "../plus-brushes/brushSamplers.ts"
import { plusWorldMatrix } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { gdiplusBlendPixels, sourceCopyPixels } from "./blendPixels.ts"
import { rasterizePlusFill } from "./rasterizePlusFill.ts"

/** Larger shapes are painted in bands, each as wide as the shape is there. */
const MAX_EXACT_PIXELS = 1 << 14
const BAND_ROWS = 32
/** Each band looks at every corner, so with more of them the bands get higher, up to so many pixels. */
const MANY_CORNERS = 2000
const MOST_BAND_PIXELS = 1 << 20
const SOURCE_COPY = 1

/** Fills a path in world units with the pixels that GDI+ would set. */
export function fillPlusShapeGdiplus(
  rCtx: ReplayContext,
  sampler: BrushSampler,
  build: (target: PathTarget) => void,
  fillRule: FillRule
): void {
  const path = new PathBuilder()
  path.transform = plusWorldMatrix(rCtx)
  build(path)
  fillFiguresGdiplus(rCtx, sampler, flattenSegments(path.segs), fillRule)
}

/** Fills figures in surface pixels; where `within` is given, only inside of that. */
export function fillFiguresGdiplus(
  rCtx: ReplayContext,
  sampler: BrushSampler,
  figures: readonly Polyline[],
  fillRule: FillRule,
  within?: { readonly figures: readonly Polyline[]; readonly fillRule: FillRule }
): void {
  const { antiAlias: antialias, budget } = rCtx
  const quality = { antialias, halfPixel: hasHalfPixelOffset(rCtx) }
  const whole = figuresBox(figures, rCtx)
  if (!whole) return
  const isSmall = whole.w * whole.h <= MAX_EXACT_PIXELS
  const corners = figures.reduce((sum, { pts }) => sum + pts.length / 2, 0)
  const most = Math.max(BAND_ROWS, Math.floor(MOST_BAND_PIXELS / whole.w))
  const rows = corners > MANY_CORNERS ? most : BAND_ROWS
  for (const band of isSmall ? [whole] : bandsOf(figures, whole, rows)) {
    const coverage = rasterizePlusFill(figures, band, fillRule, quality, budget)
    if (!coverage) return
    if (within) {
      const inside = rasterizePlusFill(within.figures, band, within.fillRule, quality, budget)
      if (!inside) return
      for (const [i, covered] of inside.entries()) coverage[i] = Math.min(coverage[i]!, covered)
    }
    compositeBrushCoverage(rCtx, sampler, band, coverage)
  }
}

/** Cuts the box of figures into bands, so that a long thin line costs little more than its own pixels. */
function bandsOf(
  figures: readonly Polyline[],
  { x, y, w, h }: CanvasBox,
  rows: number
): readonly CanvasBox[] {
  const bands = Array.from({ length: Math.ceil(h / rows) }, () => ({ from: x + w, to: x }))
  for (const { pts } of figures) {
    for (let i = 0; i < pts.length; i += 2) {
      const j = (i + 2) % pts.length
      const [ax = 0, ay = 0, bx = 0, by = 0] = [pts[i], pts[i + 1], pts[j], pts[j + 1]]
      const [top, bottom] = [Math.min(ay, by), Math.max(ay, by)]
      const xAt = (row: number) =>
        ax + ((Math.min(bottom, Math.max(top, row)) - ay) * (bx - ax)) / (by - ay)
      const first = Math.max(0, Math.floor((top - y - 1) / rows))
      const last = Math.min(bands.length - 1, Math.floor((bottom - y + 1) / rows))
      for (let index = first; index <= last; index++) {
        const row = y + index * rows
        const ends = ay === by ? [ax, bx] : [xAt(row - 1), xAt(row + rows + 1)]
        const band = bands[index]!
        // A pixel more, since the middle of one may be its coordinate, and points move to the next sixteenth.
        band.from = Math.min(band.from, Math.floor(Math.min(...ends)) - 1)
        band.to = Math.max(band.to, Math.ceil(Math.max(...ends)) + 2)
      }
    }
  }
  return bands.flatMap(({ from, to }, index) => {
    const left = Math.max(x, from)
    const width = Math.min(x + w, to) - left
    const top = index * rows
    if (width <= 0) return []
    return [{ x: left, y: y + top, w: width, h: Math.min(rows, h - top) }]
  })
}

/** The surface pixels that figures can touch, or null when there are none. */
function figuresBox(
  figures: readonly Polyline[],
  { canvasW, canvasH }: ReplayContext
): CanvasBox | null {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const { pts } of figures) {
    for (let i = 0; i < pts.length; i += 2) {
      left = Math.min(left, pts[i]!)
      right = Math.max(right, pts[i]!)
      top = Math.min(top, pts[i + 1]!)
      bottom = Math.max(bottom, pts[i + 1]!)
    }
  }
  const x = Math.max(0, Math.floor(left))
  const y = Math.max(0, Math.floor(top))
  // One more, since the middle of a pixel may be its coordinate.
  const w = Math.min(canvasW, Math.ceil(right) + 1) - x
  const h = Math.min(canvasH, Math.ceil(bottom) + 1) - y
  return w > 0 && h > 0 ? { x, y, w, h } : null
}

function compositeBrushCoverage(
  rCtx: ReplayContext,
  sampler: BrushSampler,
  box: CanvasBox,
  coverage: Uint8Array
): void {
  const { ctx, ext } = rCtx
  const pixels = new Uint8ClampedArray(box.w * box.h * 4)
  sampler(box.x, box.y, box.w, box.h, pixels)
  if (ext?.compositingMode === SOURCE_COPY) {
    sourceCopyPixels(pixels, coverage)
    clearCovered(rCtx, box, coverage)
  } else {
    gdiplusBlendPixels(pixels, ctx.getImageData(box.x, box.y, box.w, box.h).data, coverage)
  }
  compositeOverlay(ctx, box, pixels)
}

/** Takes away what is below the covered pixels, within the clip. */
function clearCovered({ ctx }: ReplayContext, box: CanvasBox, coverage: Uint8Array): void {
  const mask = new Uint8ClampedArray(box.w * box.h * 4)
  for (const [i, covered] of coverage.entries()) if (covered > 0) mask[i * 4 + 3] = 255
  compositeOverlay(ctx, box, mask, "destination-out")
}
