import { inPlusWorld } from "../plus/plusMatrices.ts"
import { brushPaint } from "../plus-brushes/brushPaint.ts"
import type { PlusBrush } from "../plus-brushes/PlusBrush.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { FillRule, PathTarget } from "../surface/DrawingSurface.ts"

/** Fills a path given in world units. */
export function fillPlusShape(
  rCtx: ReplayContext,
  brush: PlusBrush,
  build: (target: PathTarget) => void,
  fillRule: FillRule = "nonzero"
): void {
  const { ctx } = rCtx
  const paint = brushPaint(rCtx, brush)
  inPlusWorld(rCtx, () => {
    ctx.fillStyle = paint
    ctx.beginPath()
    build(ctx)
    ctx.fill(fillRule)
  })
}
