import { hasBrush } from "../gdi-objects/realizeBrush.ts"
import type { Point } from "../geometry/Matrix.ts"
import { PathRecorder } from "../geometry/pathCommands.ts"
import type { FigureTarget, FillRule } from "../geometry/PathTarget.ts"
import { applyBrushTile } from "../pens/applyBrushTile.ts"
import { applyBrush, applyPen } from "../pens/applyState.ts"
import { flushRasterLayer } from "../pixels/flushRasterLayer.ts"
import { gmapPoint } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { FIXED, fixPoint, type MapPoint, type ShapePlace } from "./fixedBoxes.ts"
import { canAffordPixels, drawsPixels, paintShapePixels } from "./paintShapePixels.ts"
import { applyGdiPenGeometry, gdiStrokeAlign } from "./penGeometry.ts"
import { RasterPathBuilder } from "./RasterPathBuilder.ts"

const NULL_PEN = 5

export interface GdiShape {
  /** Adds the path; `map` takes its logical points to the target. */
  readonly build: (target: FigureTarget, map: MapPoint) => void
  /** Where the points go, when that is not where the mapping has them. */
  readonly place?: ShapePlace
  readonly fill: boolean
  readonly stroke: boolean
  readonly fillRule?: FillRule
}

/** In a mirrored drawing, pixels lie to the left of the point that they begin at. */
function layoutPoint(rCtx: ReplayContext, x: number, y: number): Point {
  const point = fixPoint(rCtx, x, y)
  return rCtx.wmfLayoutRtl ? { x: point.x - FIXED, y: point.y } : point
}

/** Fills and strokes a shape with the brush and pen, or adds it to the path that a bracket collects. */
export function paintGdiShape(rCtx: ReplayContext, shape: GdiShape): void {
  const toSurface = shape.place?.toSurface ?? ((x, y) => gmapPoint(rCtx, x, y))
  if (rCtx.inPath) {
    shape.build(new PathRecorder(rCtx.pathCmds), toSurface)
    return
  }
  const { ctx, state } = rCtx
  const fills = shape.fill && hasBrush(state)
  const strokes = shape.stroke && (state.penStyle & 15) !== NULL_PEN
  if (!fills && !strokes) return
  if (drawsPixels(rCtx)) {
    const raster = new RasterPathBuilder()
    shape.build(raster, shape.place?.toFixed ?? ((x, y) => layoutPoint(rCtx, x, y)))
    if (canAffordPixels(rCtx, raster.path)) {
      paintShapePixels(rCtx, raster.path, fills ? (shape.fillRule ?? "nonzero") : null, strokes)
      return
    }
  }
  flushRasterLayer(rCtx)
  // Under its outline, nobody sees that the filling moves with it.
  const align = strokes ? gdiStrokeAlign(rCtx) : 0
  ctx.setTransform(1, 0, 0, 1, align, align)
  ctx.beginPath()
  shape.build(ctx, toSurface)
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
