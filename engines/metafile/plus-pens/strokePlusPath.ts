import { flattenSegments } from "../geometry/flattenSegments.ts"
import { scaleAlongX, scaleAlongY, type Matrix } from "../geometry/Matrix.ts"
import { PathBuilder, replaySegments } from "../geometry/PathBuilder.ts"
import type { FillRule, PathTarget } from "../geometry/PathTarget.ts"
import { brushPaint } from "../plus-brushes/brushPaint.ts"
import { brushSampler } from "../plus-brushes/brushSamplers.ts"
import { needsExactPixels } from "../plus-fill/fillPlusShape.ts"
import { fillFiguresGdiplus } from "../plus-fill/fillPlusShapeGdiplus.ts"
import type { PlusPen } from "../plus-objects/PlusPen.ts"
import {
  getPageUnitMultiplier,
  inPlusWorld,
  plusDeviceToCanvas,
  plusWorldMatrix
} from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { CAP, CUSTOM_DASH, dashesOf, JOIN, resolvePenTransform } from "./DevicePen.ts"
import { fillPenOutline, penOutlineDevice, polylinesOf } from "./penOutline.ts"
import { isNominal, strokeNominal } from "./strokeNominal.ts"

/** For surfaces that make a line of one pixel of it, whatever their size. */
const NO_WIDTH = 0.001
const INSET = 1
/** What each length of a pen's dashes and lines costs again with each stroke, in pixels. */
const LENGTH_COST = 60

/** Strokes a path given in world units. The rule says what is inside of it, for pens that stay there. */
export function strokePlusPath(
  rCtx: ReplayContext,
  pen: PlusPen,
  build: (target: PathTarget) => void,
  fillRule: FillRule = "evenodd"
): void {
  const lengths = (pen.dashPattern?.length ?? 0) + (pen.compound?.length ?? 0)
  if (!rCtx.budget.takePixels(lengths * LENGTH_COST)) return
  const path = new PathBuilder()
  build(path)
  const add = (target: PathTarget) => replaySegments(target, path.segs)
  const resolved = resolvePenTransform(pen)
  const plain = { ...resolved.pen, width: widthInWorld(rCtx, resolved.pen) }
  const within = staysInside(plain, path.segs) ? fillRule : null
  const used = within ? doubled(plain) : plain
  if (needsExactPixels(rCtx)) strokeExactly(rCtx, used, resolved.nib, add, within)
  else strokeOnSurface(rCtx, used, resolved.nib, add, within)
}

/** Whether the line lies inside of its figures: then it is the inner half of one twice as wide. */
function staysInside(pen: PlusPen, segs: readonly number[]): boolean {
  const hasFlatDashes = !dashesOf(pen) || (pen.dashCap ?? CAP.flat) === CAP.flat
  return (
    pen.alignment === INSET &&
    !pen.compound &&
    hasFlatDashes &&
    flattenSegments(segs).every(({ closed }) => closed)
  )
}

function doubled(pen: PlusPen): PlusPen {
  const pattern = dashesOf(pen)
  return {
    ...pen,
    alignment: 0,
    width: pen.width * 2,
    ...(pattern && { dashStyle: CUSTOM_DASH, dashPattern: pattern.map((length) => length / 2) })
  }
}

/** Where a rule is given, only the part inside the path shows. */
function strokeOnSurface(
  rCtx: ReplayContext,
  pen: PlusPen,
  nib: Matrix | null,
  build: (target: PathTarget) => void,
  within: FillRule | null
): void {
  const { ctx } = rCtx
  if (within) {
    ctx.save()
    inPlusWorld(rCtx, () => {
      ctx.beginPath()
      build(ctx)
      ctx.clip(within)
    })
  }
  const paint = pen.brush ? brushPaint(rCtx, pen.brush) : pen.color
  if (canSurfaceStroke(pen, nib) || !fillPenOutline(rCtx, pen, nib, paint, build)) {
    inPlusWorld(rCtx, () => {
      applyPlusPenStyle(ctx, pen, 1)
      ctx.strokeStyle = paint
      ctx.beginPath()
      build(ctx)
      ctx.stroke()
    })
    ctx.setLineDash([])
  }
  if (within) ctx.restore()
}

/** Sets the pixels that GDI+ would set; where a rule is given, only those inside the path. */
function strokeExactly(
  rCtx: ReplayContext,
  pen: PlusPen,
  nib: Matrix | null,
  build: (target: PathTarget) => void,
  within: FillRule | null
): void {
  const device = plusWorldMatrix(rCtx)
  const path = new PathBuilder()
  path.transform = device
  build(path)
  const figures = flattenSegments(path.segs)
  if (!nib && !within && isNominal(rCtx, pen, pen.width * scaleAlongX(device))) {
    strokeNominal(rCtx, pen, figures)
    return
  }
  const outline = penOutlineDevice(rCtx, pen, nib, build, device)
  if (!outline) return
  const brush = pen.brush ?? { kind: "plus-brush", color: pen.color }
  fillFiguresGdiplus(
    rCtx,
    brushSampler(rCtx, brush),
    polylinesOf(outline),
    "nonzero",
    within ? { figures, fillRule: within } : undefined
  )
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

/** A surface has one cap for all ends, a round nib and one line at a time. */
function canSurfaceStroke(pen: PlusPen, nib: Matrix | null): boolean {
  const { startCap = CAP.flat, endCap = CAP.flat, dashCap = CAP.flat, compound } = pen
  const caps = [startCap, endCap, ...(dashesOf(pen) ? [dashCap] : [])]
  const isOneCap = caps.every((cap) => surfaceCap(cap) === surfaceCap(startCap))
  return !nib && !compound && isOneCap && surfaceCap(startCap) !== null
}

/** The cap of the surface that looks the same, or null. */
function surfaceCap(cap: number): DrawingSurface["lineCap"] | null {
  if (cap === CAP.round) return "round"
  if (cap === CAP.square) return "square"
  return cap === CAP.triangle || cap > CAP.noAnchor ? null : "butt"
}

/** Puts the pen on the surface's own stroke settings; `widthScale` is surface units a unit of its width. */
function applyPlusPenStyle(surface: DrawingSurface, pen: PlusPen, widthScale: number): void {
  const { startCap, endCap = CAP.flat, dashCap = CAP.flat, lineJoin, miterLimit = 10 } = pen
  const width = (pen.width || 1) * widthScale
  const dashes = dashesOf(pen)
  surface.lineWidth = width
  surface.lineCap = surfaceCap(dashes ? dashCap : (startCap ?? endCap)) ?? "butt"
  surface.lineJoin = lineJoin === JOIN.bevel ? "bevel" : lineJoin === JOIN.round ? "round" : "miter"
  surface.miterLimit = miterLimit < 1 ? 10 : miterLimit
  surface.setLineDash(dashes?.map((length) => length * width) ?? [])
  surface.lineDashOffset = dashes ? (pen.dashOffset ?? 0) * width : 0
}
