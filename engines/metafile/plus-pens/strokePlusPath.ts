import { scaleAlongX, scaleAlongY } from "../geometry/Matrix.ts"
import { PathBuilder, replaySegments } from "../geometry/PathBuilder.ts"
import {
  getPageUnitMultiplier,
  inPlusWorld,
  plusDeviceToCanvas,
  plusWorldMatrix
} from "../plus/plusMatrices.ts"
import { brushPaint } from "../plus-brushes/brushPaint.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { DrawingSurface, PathTarget } from "../surface/DrawingSurface.ts"
import { takeLineEnds } from "./lineEnds.ts"
import type { PlusPen } from "./PlusPen.ts"

/** Dashes and gaps in pen widths, by dash style. */
const DASH_PATTERNS: Partial<Record<number, readonly number[]>> = {
  1: [3, 1],
  2: [1, 1],
  3: [3, 1, 1, 1],
  4: [3, 1, 1, 1, 1, 1]
}
/** For surfaces that make a line of one pixel of it, whatever their size. */
const NO_WIDTH = 0.001
const CUSTOM_DASH = 5
const SQUARE = 1
const ROUND = 2

/** Strokes a path given in world units. */
export function strokePlusPath(
  rCtx: ReplayContext,
  pen: PlusPen,
  build: (target: PathTarget) => void
): void {
  const { ctx } = rCtx
  const path = new PathBuilder()
  build(path)
  const width = widthInWorld(rCtx, pen)
  const ends = takeLineEnds(path.segs, pen, width)
  const paint = pen.brush ? brushPaint(rCtx, pen.brush) : pen.color
  inPlusWorld(rCtx, () => {
    applyPlusPenStyle(ctx, pen, width)
    ctx.strokeStyle = paint
    ctx.beginPath()
    replaySegments(ctx, path.segs)
    ctx.stroke()
    ctx.fillStyle = paint
    ctx.setLineDash([])
    for (const end of ends) {
      ctx.beginPath()
      end.build(ctx)
      if (end.isFilled) ctx.fill()
      else ctx.stroke()
    }
  })
}

/** No line is thinner than a pixel, once its surface has its final size. */
function widthInWorld(rCtx: ReplayContext, { width, unit }: PlusPen): number {
  const world = plusWorldMatrix(rCtx)
  const scale = (scaleAlongX(world) + scaleAlongY(world)) / 2 || 1
  const inPixels =
    unit === 0
      ? width * scale
      : width * getPageUnitMultiplier(unit, 1) * scaleAlongX(plusDeviceToCanvas(rCtx))
  return Math.max(rCtx.ctx.keepsThinLines ? NO_WIDTH : 1, inPixels) / scale
}

/** Puts width, caps, joins and dashes of the pen on the surface; `width` is in the surface's units. */
function applyPlusPenStyle(surface: DrawingSurface, pen: PlusPen, width: number): void {
  const { startCap = 0, endCap = 0, lineJoin = 0, miterLimit = 10, dashStyle = 0 } = pen
  // A surface has one cap for both ends; those above 15 are shapes of their own.
  const cap = Math.max(...[startCap, endCap].filter((cap) => cap < 16), 0)
  const pattern = dashStyle === CUSTOM_DASH ? pen.dashPattern : DASH_PATTERNS[dashStyle]
  surface.lineWidth = width
  surface.lineCap = cap === ROUND ? "round" : cap === SQUARE ? "square" : "butt"
  surface.lineJoin = lineJoin === 1 ? "bevel" : lineJoin === 2 ? "round" : "miter"
  surface.miterLimit = miterLimit < 1 ? 10 : miterLimit
  surface.setLineDash((pattern ?? []).map((length) => length * width))
  surface.lineDashOffset = (pen.dashOffset ?? 0) * width
}
