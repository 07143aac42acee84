import { flattenSegments, type Polyline } from "../geometry/flattenSegments.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import type { CanvasBox } from "../pixels/canvasBoxes.ts"
import { compositeOverlay } from "../pixels/compositeOverlay.ts"
import { plusWorldMatrix } from "../plus/plusMatrices.ts"
import type { BrushSampler } from "../plus-brushes/BrushSampler.ts"
import { hasHalfPixelOffset } from "../plus-brushes/brushSamplers.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { FillRule, PathTarget } from "../surface/DrawingSurface.ts"
import { gdiplusBlendPixels, sourceCopyPixels } from "./blendPixels.ts"
import { rasterizePlusFill } from "./rasterizePlusFill.ts"

/** Larger shapes are painted in bands of so many pixels. */
const MAX_EXACT_PIXELS = 1 << 20
const SOURCE_COPY = 1

/** Fills a path in world units with the pixels that GDI+ would set. */
export function fillPlusShapeGdiplus(
  rCtx: ReplayContext,
  sampler: BrushSampler,
  build: (target: PathTarget) => void,
  fillRule: FillRule
): void {
  const { antiAlias: antialias, budget } = rCtx
  const path = new PathBuilder()
  path.transform = plusWorldMatrix(rCtx)
  build(path)
  const figures = flattenSegments(path.segs)
  const quality = { antialias, halfPixel: hasHalfPixelOffset(rCtx) }
  const whole = figuresBox(figures, rCtx)
  if (!whole) return
  const rows = Math.max(1, Math.floor(MAX_EXACT_PIXELS / whole.w))
  for (let y = 0; y < whole.h; y += rows) {
    const band = { ...whole, y: whole.y + y, h: Math.min(rows, whole.h - y) }
    const coverage = rasterizePlusFill(figures, band, fillRule, quality, budget)
    if (!coverage) return
    compositeBrushCoverage(rCtx, sampler, band, coverage)
  }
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
