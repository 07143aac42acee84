import type { FillRule, PathTarget } from "../geometry/PathTarget.ts"
import { brushPaint } from "../plus-brushes/brushPaint.ts"
import { brushSampler } from "../plus-brushes/brushSamplers.ts"
import type { PlusBrush } from "../plus-objects/PlusBrush.ts"
import { inPlusWorld } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { isSvg } from "../surface/isSvg.ts"
import { fillPlusShapeGdiplus } from "./fillPlusShapeGdiplus.ts"

const SOURCE_COPY = 1

/** Fills a path given in world units. */
export function fillPlusShape(
  rCtx: ReplayContext,
  brush: PlusBrush,
  build: (target: PathTarget) => void,
  fillRule: FillRule = "nonzero"
): void {
  const { ctx } = rCtx
  if (needsExactPixels(rCtx)) {
    fillPlusShapeGdiplus(rCtx, brushSampler(rCtx, brush), build, fillRule)
    return
  }
  const paint = brushPaint(rCtx, brush)
  inPlusWorld(rCtx, () => {
    ctx.fillStyle = paint
    ctx.beginPath()
    build(ctx)
    ctx.fill(fillRule)
  })
}

/** An SVG has no pixels, and others get exact ones on request or where a surface can't do what is asked. */
export function needsExactPixels({ ctx, ext, gdiAntialias }: ReplayContext): boolean {
  return !isSvg(ctx) && (gdiAntialias === false || ext?.compositingMode === SOURCE_COPY)
}
