/*
 * Decodes the records that draw shapes and passes each shape on to be filled or stroked. A handler
 * first checks that the record has room for its fixed fields, then reads its points, rectangles or
 * angles and wraps them in a callback that adds the shape to a path target. Shapes stay in world
 * units on this way. A brush is named in the data, a pen mostly in the flags. Clearing and filling
 * a region are different: they paint on the surface directly.
 */
import { argbToCss } from "../colour/cssColors.ts"
import type { Point } from "../geometry/Matrix.ts"
import type { FillRule, PathTarget } from "../geometry/PathTarget.ts"
import { brushPaint, recordBrush } from "../plus-brushes/brushPaint.ts"
import { fillPlusShape } from "../plus-fill/fillPlusShape.ts"
import type { PlusPen } from "../plus-objects/PlusPen.ts"
import { strokePlusPath } from "../plus-pens/strokePlusPath.ts"
import { addCardinalSpline } from "../plus/cardinalSpline.ts"
import { ellipseArcAngles } from "../plus/ellipseArcAngles.ts"
import { flattenRegionNode } from "../plus/flattenRegionNode.ts"
import { pathAt } from "../plus/pathAt.ts"
import { plusWorldMatrix, type PlusRect } from "../plus/plusMatrices.ts"
import { plusRecordTable, type PlusRecordHandler } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { readRecordPoints, readRectFromView } from "../plus/readPlusPoints.ts"
import { replayEmfPlusPath } from "../plus/replayEmfPlusPath.ts"
import { surfaceDomain, withFewShapes } from "../replay-clip/combineClip.ts"
import { addClip } from "../replay-clip/reapplyClipRegion.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

/**
 * Set when the coordinates are 16-bit integers instead of floats, which halves the size of a
 * rectangle from 16 bytes to 8.
 */
const COMPRESSED = 0x4000
/** Of closed lines; for curves the same bit means another thing. */
const CLOSED = 0x2000
/**
 * Of closed curves that are filled: set, the nonzero rule applies, otherwise even-odd.
 */
const WINDING = 0x2000

/** The records that fill and draw shapes. */
export const plusDrawingRecords = plusRecordTable({
  [PLUS.clear]: (rCtx, _, dataOff, dataSize) => {
    if (dataSize < 4) return
    rCtx.ctx.fillStyle = argbToCss(rCtx.view.getUint32(dataOff, true))
    rCtx.ctx.fillRect(0, 0, rCtx.canvasW, rCtx.canvasH)
  },
  [PLUS.fillRects]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 8) return
    // The brush takes the first four bytes, so the count stands at 4 and the rectangles begin at
    // 8.
    const rects = readRects(rCtx, flags, dataOff + 4, dataOff + dataSize)
    fill(rCtx, flags, dataOff, (target) => addRects(target, rects))
  },
  [PLUS.drawRects]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 4) return
    const rects = readRects(rCtx, flags, dataOff, dataOff + dataSize)
    stroke(rCtx, flags, (target) => addRects(target, rects))
  },
  [PLUS.fillPolygon]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 8) return
    const points = readPoints(rCtx, flags, dataOff + 4, dataOff + dataSize)
    // Where a polygon crosses itself, even-odd leaves a hole, as in the middle of a five-pointed
    // star drawn in one go. The default rule of `fill` would cover it.
    fill(rCtx, flags, dataOff, (target) => addLines(target, points, true), "evenodd")
  },
  [PLUS.drawLines]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 4) return
    const points = readPoints(rCtx, flags, dataOff, dataOff + dataSize)
    stroke(rCtx, flags, (target) => addLines(target, points, (flags & CLOSED) !== 0))
  },
  [PLUS.drawBeziers]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 4) return
    const points = readPoints(rCtx, flags, dataOff, dataOff + dataSize)
    stroke(rCtx, flags, (target) => addBeziers(target, points))
  },
  [PLUS.fillEllipse]: withRect(4, (rCtx, flags, dataOff, rect) =>
    fill(rCtx, flags, dataOff, (target) => addEllipse(target, rect))
  ),
  [PLUS.drawEllipse]: withRect(0, (rCtx, flags, _, rect) =>
    stroke(rCtx, flags, (target) => addEllipse(target, rect))
  ),
  [PLUS.fillPie]: withRect(12, (rCtx, flags, dataOff, rect) =>
    fill(rCtx, flags, dataOff, (target) => addPie(target, rect, readAngles(rCtx, dataOff + 4)))
  ),
  [PLUS.drawPie]: withRect(8, (rCtx, flags, dataOff, rect) =>
    stroke(rCtx, flags, (target) => addPie(target, rect, readAngles(rCtx, dataOff)))
  ),
  [PLUS.drawArc]: withRect(8, (rCtx, flags, dataOff, rect) =>
    stroke(rCtx, flags, (target) => addArc(target, rect, readAngles(rCtx, dataOff)))
  ),
  [PLUS.fillPath]: (rCtx, flags, dataOff, dataSize) => {
    const path = pathAt(rCtx, flags)
    if (!path || dataSize < 4) return
    fill(rCtx, flags, dataOff, (target) => replayEmfPlusPath(target, path), path.fillRule)
  },
  [PLUS.drawPath]: (rCtx, flags, dataOff, dataSize) => {
    const path = pathAt(rCtx, flags)
    // The flags already name the path here, so the id of the pen comes from the data.
    const pen = dataSize >= 4 ? penAt(rCtx, rCtx.view.getUint32(dataOff, true)) : null
    if (!path || !pen) return
    // The rule of the path goes along because a pen that stays inside must know what inside is.
    // `stroke` passes none and so leaves it at even-odd.
    strokePlusPath(rCtx, pen, (target) => replayEmfPlusPath(target, path), path.fillRule)
  },
  [PLUS.strokeFillPath]: strokeFillPath,
  [PLUS.fillRegion]: fillRegion,
  [PLUS.drawCurve]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 16) return
    const { view } = rCtx
    // Tension, first piece and number of pieces take twelve bytes before the count, hence the
    // minimum of 16.
    const points = readPoints(rCtx, flags, dataOff + 12, dataOff + dataSize)
    const first = view.getUint32(dataOff + 4, true)
    const pieces = view.getUint32(dataOff + 8, true)
    stroke(rCtx, flags, (target) =>
      addCardinalSpline(target, points, view.getFloat32(dataOff, true), false, first, pieces)
    )
  },
  [PLUS.drawClosedCurve]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 8) return
    const points = readPoints(rCtx, flags, dataOff + 4, dataOff + dataSize)
    const tension = rCtx.view.getFloat32(dataOff, true)
    stroke(rCtx, flags, (target) => addCardinalSpline(target, points, tension, true))
  },
  [PLUS.fillClosedCurve]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 12) return
    const points = readPoints(rCtx, flags, dataOff + 8, dataOff + dataSize)
    const tension = rCtx.view.getFloat32(dataOff + 4, true)
    const rule = flags & WINDING ? "nonzero" : "evenodd"
    fill(rCtx, flags, dataOff, (target) => addCardinalSpline(target, points, tension, true), rule)
  }
})

/**
 * Adds one shape to a target. That may be a recorder instead of the surface: `strokePlusPath`
 * collects the segments first and replays them later.
 */
type Build = (target: PathTarget) => void

/** Fills with the brush whose colour or id stands at `brushOff`. */
function fill(
  rCtx: ReplayContext,
  flags: number,
  brushOff: number,
  build: Build,
  rule: FillRule = "nonzero"
): void {
  // The flags tell whether the four bytes are a colour or the id of a brush.
  const brush = recordBrush(rCtx, flags, rCtx.view.getUint32(brushOff, true))
  if (brush) fillPlusShape(rCtx, brush, build, rule)
}

/** Strokes with the pen whose id stands in the flags. */
function stroke(rCtx: ReplayContext, flags: number, build: Build): void {
  const pen = penAt(rCtx, flags)
  if (pen) strokePlusPath(rCtx, pen, build)
}

function penAt({ objectTable }: ReplayContext, id: number): PlusPen | null {
  // Callers may pass whole flags, as only the low byte counts. All kinds of objects share the ids,
  // so a slot may hold a brush by now; then there is no pen and nothing is stroked.
  const object = objectTable.get(id & 0xff)
  return object?.kind === "plus-pen" ? object : null
}

/** A count, then so many points, as far as they fit. */
function readPoints(
  { view }: ReplayContext,
  flags: number,
  countOff: number,
  end: number
): readonly Point[] {
  // Each caller has checked that the count itself lies within the record before it is read here.
  return readRecordPoints(view, countOff + 4, end, view.getUint32(countOff, true), flags)
}

function readRects(
  { view }: ReplayContext,
  flags: number,
  countOff: number,
  end: number
): readonly PlusRect[] {
  const compressed = (flags & COMPRESSED) !== 0
  const size = compressed ? 8 : 16
  // Only whole rectangles count. With 40 bytes after the count and 16 for each, two fit, and a
  // stated count of 1000 is cut down to them, so neither the array nor the reads go beyond the
  // data.
  const fits = Math.floor((end - countOff - 4) / size)
  return Array.from({ length: Math.min(fits, view.getUint32(countOff, true)) }, (_, index) =>
    readRectFromView(view, countOff + 4 + index * size, compressed)
  )
}

/** For records of one rectangle that `before` bytes precede. */
function withRect(
  before: number,
  play: (rCtx: ReplayContext, flags: number, dataOff: number, rect: PlusRect) => void
): PlusRecordHandler {
  return (rCtx, flags, dataOff, dataSize) => {
    const compressed = (flags & COMPRESSED) !== 0
    // A compressed pie to fill needs 12 + 8 = 20 bytes, one of floats 28.
    if (dataSize < before + (compressed ? 8 : 16)) return
    // `dataOff` still points at the start of the data, so that `play` can read the brush or the
    // angles in front of the rectangle.
    play(rCtx, flags, dataOff, readRectFromView(rCtx.view, dataOff + before, compressed))
  }
}

function addRects(target: PathTarget, rects: readonly PlusRect[]): void {
  for (const { x, y, w, h } of rects) target.rect(x, y, w, h)
}

function addLines(target: PathTarget, points: readonly Point[], close: boolean): void {
  for (const [index, { x, y }] of points.entries()) {
    if (index === 0) target.moveTo(x, y)
    else target.lineTo(x, y)
  }
  if (close) target.closePath()
}

function addBeziers(target: PathTarget, points: readonly Point[]): void {
  if (points.length < 4) return
  target.moveTo(points[0]!.x, points[0]!.y)
  // Each curve starts where the one before ended, so n curves take 3n + 1 points. Of nine points,
  // i = 1 and i = 4 make two curves, and the last two points are left out.
  for (let i = 1; i + 2 < points.length; i += 3) {
    const [one, two, end] = [points[i]!, points[i + 1]!, points[i + 2]!]
    target.bezierCurveTo(one.x, one.y, two.x, two.y, end.x, end.y)
  }
}

function addEllipse(target: PathTarget, { x, y, w, h }: PlusRect): void {
  // A rectangle may have a negative width or height. The centre comes out right for either sign,
  // but a canvas throws on a negative radius.
  target.ellipse(x + w / 2, y + h / 2, Math.abs(w / 2), Math.abs(h / 2), 0, 0, 2 * Math.PI)
  // Closed, the outline gets a join where it began instead of two caps, and an inset pen can stay
  // inside, which it does for closed figures only.
  target.closePath()
}

function readAngles({ view }: ReplayContext, at: number): readonly [start: number, sweep: number] {
  return [view.getFloat32(at, true), view.getFloat32(at + 4, true)]
}

function addArc(
  target: PathTarget,
  { x, y, w, h }: PlusRect,
  [startDeg, sweepDeg]: readonly [number, number]
): void {
  const [rx, ry] = [Math.abs(w / 2), Math.abs(h / 2)]
  // The radii matter because a direction seen from the centre is not the ellipse's own parameter
  // unless it is a circle: with radii 2 and 1, the direction of 45 degrees lies at about 63.
  const { start, sweep } = ellipseArcAngles(startDeg, sweepDeg, rx, ry)
  // A negative sweep must run backwards. Without the last argument, a canvas would draw a sweep of
  // -90 degrees as the other 270.
  target.ellipse(x + w / 2, y + h / 2, rx, ry, 0, start, start + sweep, sweep < 0)
}

function addPie(target: PathTarget, rect: PlusRect, angles: readonly [number, number]): void {
  // A canvas links the current point to the start of an arc with a line. Beginning at the centre
  // therefore gives the first straight side, and closing gives the second.
  target.moveTo(rect.x + rect.w / 2, rect.y + rect.h / 2)
  addArc(target, rect, angles)
  target.closePath()
}

/** Fills with one object and strokes with another; ids above 255 name none. */
function strokeFillPath(
  rCtx: ReplayContext,
  flags: number,
  dataOff: number,
  dataSize: number
): void {
  if (dataSize < 12) return
  // Dropped before the path is looked up, so it is gone even when there is no path to draw.
  if (rCtx.ext) rCtx.ext.pendingEffect = undefined
  const path = pathAt(rCtx, flags)
  if (!path) return
  const penId = rCtx.view.getUint32(dataOff, true)
  const brushId = rCtx.view.getUint32(dataOff + 4, true)
  // Flags of 0 have the value read as an id, never as a colour. The limit is checked first because
  // the pen lookup keeps only the low byte: 256 would otherwise find object 0.
  const brush = brushId <= 255 ? recordBrush(rCtx, 0, brushId) : null
  const pen = penId <= 255 ? penAt(rCtx, penId) : null
  const build: Build = (target) => replayEmfPlusPath(target, path)
  // The fill comes first, or it would cover the inner half of the line.
  if (brush) fillPlusShape(rCtx, brush, build, path.fillRule)
  if (pen) strokePlusPath(rCtx, pen, build, path.fillRule)
}

/** The region is flat in surface pixels, so the paint must be, too. */
function fillRegion(rCtx: ReplayContext, flags: number, dataOff: number, dataSize: number): void {
  const region = rCtx.objectTable.get(flags & 0xff)
  if (region?.kind !== "plus-region" || dataSize < 4) return
  const { ctx, canvasW, canvasH, budget } = rCtx
  const brush = recordBrush(rCtx, flags, rCtx.view.getUint32(dataOff, true))
  if (!brush) return
  const matrix = plusWorldMatrix(rCtx)
  const flat = flattenRegionNode(region.root, matrix, 0, surfaceDomain(rCtx), budget)
  ctx.save()
  addClip(ctx, withFewShapes(rCtx, flat.region) ?? [], budget)
  ctx.beginPath()
  ctx.rect(0, 0, canvasW, canvasH)
  // A canvas fixes the points of a path when they are added. The rectangle thus keeps covering the
  // whole surface, while the paint set from here on follows the world matrix. Set any earlier, the
  // matrix would move the rectangle as well.
  ctx.setTransform(...matrix)
  ctx.fillStyle = brushPaint(rCtx, brush)
  ctx.fill()
  ctx.restore()
}
