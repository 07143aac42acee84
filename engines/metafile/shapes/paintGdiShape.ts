import { applyBrushTile } from "../pens/applyBrushTile.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { applyBrush, applyPen } from "../surface/applyState.ts"
import type { FillRule, PathTarget } from "../surface/DrawingSurface.ts"
import { PathRecorder } from "../geometry/pathCommands.ts"
import { applyGdiPenGeometry, gdiStrokeAlign } from "./penGeometry.ts"

const NULL_PEN = 5
const HOLLOW = 1

export interface GdiShape {
  /** Adds the path, in surface pixels. */
  readonly build: (target: PathTarget) => void
  readonly fill: boolean
  readonly stroke: boolean
  readonly fillRule?: FillRule
}

/** Fills and strokes a shape with the brush and pen, or adds it to the path that a bracket collects. */
export function paintGdiShape(rCtx: ReplayContext, shape: GdiShape): void {
  if (rCtx.inPath) {
    shape.build(new PathRecorder(rCtx.pathCmds))
    return
  }
  const { ctx, state } = rCtx
  const fills = shape.fill && state.brushStyle !== HOLLOW
  const strokes = shape.stroke && (state.penStyle & 15) !== NULL_PEN
  if (!fills && !strokes) return
  // Under its outline, nobody sees that the filling moves with it.
  const align = strokes ? gdiStrokeAlign(rCtx) : 0
  ctx.setTransform(1, 0, 0, 1, align, align)
  ctx.beginPath()
  shape.build(ctx)
  if (fills) {
    ctx.setTransform(1, 0, 0, 1, 0, 0)
    applyBrush(ctx, state)
    applyBrushTile(rCtx)
    ctx.fill(shape.fillRule ?? "nonzero")
  }
  if (strokes) {
    applyPen(ctx, state)
    applyGdiPenGeometry(ctx, rCtx)
    ctx.stroke()
  }
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.globalCompositeOperation = "source-over"
}
