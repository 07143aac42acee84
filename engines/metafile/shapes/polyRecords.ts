/*
 * Draws the records that carry lists of points: lines, polygons, curves, several figures at once
 * and mixed lists. The record type selects a reader and its options from three maps, and the
 * reader turns the bytes into logical points. These go to paintGdiShape as a shape of their own,
 * or to drawFromCurrent as a continuation of the current line. Points stay logical until the build
 * callback runs them through the map it is given. Records that continue a line move the current
 * position afterwards, because the drawing still needs the old one.
 */
import type { Point } from "../geometry/Matrix.ts"
import type { FigureTarget } from "../geometry/PathTarget.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { MapPoint } from "./fixedBoxes.ts"
import { paintGdiShape } from "./paintGdiShape.ts"
import { drawFromCurrent, setCurrent } from "./shapeRecords.ts"

const WINDING = 2

interface PolyOptions {
  readonly polygon?: boolean
  readonly bezier?: boolean
  /** Starts at the current position, which the record moves. */
  readonly to?: boolean
}

const point32 = new Map<number, PolyOptions>([
  [EMR.polyBezier, { bezier: true }],
  [EMR.polygon, { polygon: true }],
  [EMR.polyline, {}],
  [EMR.polyBezierTo, { bezier: true, to: true }],
  [EMR.polylineTo, { to: true }]
])
const point16 = new Map<number, PolyOptions>([
  [EMR.polyBezier16, { bezier: true }],
  [EMR.polygon16, { polygon: true }],
  [EMR.polyline16, {}],
  [EMR.polyBezierTo16, { bezier: true, to: true }],
  [EMR.polylineTo16, { to: true }]
])
/**
 * The size is the bytes of one point. The close flag both adds the closing edge to figures and
 * turns on the filling, so polylines are stroked alone.
 */
const polyPoly = new Map<number, { readonly size: 4 | 8; readonly close: boolean }>([
  [EMR.polyPolyline, { size: 8, close: false }],
  [EMR.polyPolygon, { size: 8, close: true }],
  [EMR.polyPolyline16, { size: 4, close: false }],
  [EMR.polyPolygon16, { size: 4, close: true }]
])

/** The records that draw lists of points. */
export function handleEmfGdiPolyRecord(
  rCtx: ReplayContext,
  recType: number,
  offset: number,
  dataOff: number,
  recSize: number
): boolean {
  if (point16.has(recType)) return handlePoly16(rCtx, recType, offset, dataOff, recSize)
  if (point32.has(recType)) return handlePoly32(rCtx, recType, offset, dataOff, recSize)
  const figures = polyPoly.get(recType)
  if (figures) handlePolyPoly(rCtx, dataOff, recSize, figures.size, figures.close)
  else if (recType === EMR.polyDraw) handlePolyDraw(rCtx, dataOff, recSize, 8)
  else if (recType === EMR.polyDraw16) handlePolyDraw(rCtx, dataOff, recSize, 4)
  else return false
  // True means that the type belongs here, not that something was drawn: a record that is too
  // short also gets this answer.
  return true
}

/**
 * The type must be a key of point32. The lookup is not checked, and handlePoly cannot take its
 * options from undefined.
 */
export function handlePoly32(
  rCtx: ReplayContext,
  recType: number,
  offset: number,
  dataOff: number,
  recSize: number
): true {
  playPoints(rCtx, offset, dataOff, recSize, 8, point32.get(recType)!)
  return true
}

export function handlePoly16(
  rCtx: ReplayContext,
  recType: number,
  offset: number,
  dataOff: number,
  recSize: number
): true {
  playPoints(rCtx, offset, dataOff, recSize, 4, point16.get(recType)!)
  return true
}

function playPoints(
  rCtx: ReplayContext,
  offset: number,
  dataOff: number,
  recSize: number,
  size: 4 | 8,
  options: PolyOptions
): void {
  // 28 bytes are the type and size (8), the bounds (16) and the count (4).
  if (recSize < 28) return
  const count = rCtx.view.getUint32(dataOff + 16, true)
  // A count that promises more points than the record holds drops the whole record. Three 16-bit
  // points need 20 + 3 * 4 = 32 bytes from dataOff, so a record with room for two draws nothing
  // rather than a shorter line.
  if (count === 0 || dataOff + 20 + count * size > offset + recSize) return
  handlePoly(rCtx, readPoints(rCtx.view, dataOff + 20, count, size), options)
}

/** Points of two 32-bit or two 16-bit whole numbers, as their size in bytes says. */
export function readPoints(view: DataView, at: number, count: number, size: 4 | 8): Point[] {
  const points: Point[] = []
  for (let i = 0; i < count; i++, at += size) {
    points.push(
      size === 8
        ? { x: view.getInt32(at, true), y: view.getInt32(at + 4, true) }
        : { x: view.getInt16(at, true), y: view.getInt16(at + 2, true) }
    )
  }
  return points
}

/** Draws logical points as lines, a polygon or curves. */
export function handlePoly(
  rCtx: ReplayContext,
  points: readonly Point[],
  { polygon = false, bezier = false, to = false }: PolyOptions
): void {
  if (to) {
    // All points are targets here, as the start is the current position: three points make one
    // curve, where the form without "to" needs four. The position may change only after this call,
    // since startFigure reads the old one.
    drawFromCurrent(rCtx, (target, map) => addPoints(target, mapped(points, map), bezier))
    setCurrent(rCtx, points.at(-1)!)
    return
  }
  const build = (target: FigureTarget, map: MapPoint) => {
    // The list must hold at least one point; playPoints makes sure of it by turning away a count
    // of zero.
    const [first, ...others] = mapped(points, map)
    target.moveTo(first!.x, first!.y)
    addPoints(target, others, bezier)
    if (polygon) target.closePath()
  }
  paintGdiShape(rCtx, { build, fill: polygon, stroke: true, fillRule: polyFillRule(rCtx) })
}

function mapped(points: readonly Point[], map: MapPoint): Point[] {
  return points.map(({ x, y }) => map(x, y))
}

function addPoints(target: FigureTarget, points: readonly Point[], bezier: boolean): void {
  if (!bezier) {
    for (const { x, y } of points) target.lineTo(x, y)
    return
  }
  // Each curve takes two control points and an end. Leftovers are dropped: of five points the
  // first three make a curve, and at i = 3 the test 5 < 5 ends the loop.
  for (let i = 0; i + 2 < points.length; i += 3) {
    const [one, two, end] = [points[i]!, points[i + 1]!, points[i + 2]!]
    target.bezierCurveTo(one.x, one.y, two.x, two.y, end.x, end.y)
  }
}

export function polyFillRule({ state }: ReplayContext): "nonzero" | "evenodd" {
  // A mode other than WINDING, also one that was never set, gives the even-odd rule.
  return state.polyFillMode === WINDING ? "nonzero" : "evenodd"
}

function handlePolyPoly(
  rCtx: ReplayContext,
  dataOff: number,
  recSize: number,
  size: 4 | 8,
  close: boolean
): void {
  if (recSize < 32) return
  const { view } = rCtx
  const numPolys = view.getUint32(dataOff + 16, true)
  const totalPoints = view.getUint32(dataOff + 20, true)
  const countsOff = dataOff + 24
  const pointsOff = countsOff + numPolys * 4
  if (pointsOff + totalPoints * size > recSize) return
  const points = readPoints(view, pointsOff, totalPoints, size)
  paintGdiShape(rCtx, {
    build: (target, map) =>
      buildPolyPolygonPath(
        target,
        rCtx,
        (index) => map(points[index]!.x, points[index]!.y),
        countsOff,
        numPolys,
        totalPoints,
        close
      ),
    fill: close,
    stroke: true,
    fillRule: polyFillRule(rCtx)
  })
}

/** Adds figures whose point counts stand in the record; they never take more points than there are. */
export function buildPolyPolygonPath(
  target: FigureTarget,
  { view }: ReplayContext,
  readPoint: (index: number) => Point,
  countsOff: number,
  numPolys: number,
  totalPoints: number,
  close: boolean
): void {
  let next = 0
  for (let poly = 0; poly < numPolys && next < totalPoints; poly++) {
    // One index runs on through all figures, and the cap holds it within the points. With counts 3
    // and 4 but five points, the first figure takes 0 to 2 and the second ends at min(5, 3 + 4) =
    // 5, taking 3 and 4.
    const end = Math.min(totalPoints, next + view.getUint32(countsOff + poly * 4, true))
    // An empty figure must not reach readPoint, which would take the first point of the next one.
    if (end === next) continue
    const first = readPoint(next++)
    target.moveTo(first.x, first.y)
    while (next < end) {
      const { x, y } = readPoint(next++)
      target.lineTo(x, y)
    }
    if (close) target.closePath()
  }
}

/**
 * closeFigure is a bit added to a line or curve, so 3 is a line that closes and 5 a curve that
 * closes. moveTo has the bits of both lineTo and bezierTo, which is why kinds are compared whole
 * and not bit by bit.
 */
const PT = { closeFigure: 1, lineTo: 2, bezierTo: 4, moveTo: 6 } as const

/** Lines, curves and moves mixed, with one byte a point saying which. */
function handlePolyDraw(rCtx: ReplayContext, dataOff: number, recSize: number, size: 4 | 8): void {
  if (recSize < 28) return
  const { view } = rCtx
  const count = view.getUint32(dataOff + 16, true)
  // The type bytes follow the whole list of points: with four 16-bit points they begin 20 + 16 =
  // 36 bytes after dataOff.
  const typesOff = dataOff + 20 + count * size
  if (count === 0 || typesOff + count > recSize) return
  const points = readPoints(view, dataOff + 20, count, size)
  drawFromCurrent(rCtx, (target, map) => {
    for (let i = 0; i < count; i++) {
      const type = view.getUint8(typesOff + i)
      const { x, y } = map(points[i]!.x, points[i]!.y)
      const kind = type & ~PT.closeFigure
      let last = type
      if (kind === PT.moveTo) target.moveTo(x, y)
      else if (kind === PT.lineTo) target.lineTo(x, y)
      else if (kind === PT.bezierTo && i + 2 < count) {
        const two = map(points[i + 1]!.x, points[i + 1]!.y)
        const end = map(points[i + 2]!.x, points[i + 2]!.y)
        target.bezierCurveTo(x, y, two.x, two.y, end.x, end.y)
        i += 2
        // A curve uses up three points, and the byte of its third one tells whether the figure
        // closes.
        last = view.getUint8(typesOff + i)
      }
      if (last & PT.closeFigure && kind !== PT.moveTo) target.closePath()
    }
  })
  setCurrent(rCtx, points.at(-1)!)
}
