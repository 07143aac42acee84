/*
 * Draws single shapes from EMF records: pixels, lines, rectangles, rounded rectangles, ellipses
 * and arcs. Record handlers check the size and read the numbers, and exported functions such as
 * drawRectangle and drawArc do the drawing from logical values. Closed shapes and plain arcs go to
 * paintGdiShape as a build callback, while lines and joined arcs go through drawFromCurrent, which
 * extends an open path or draws at once. Both ways share the current position in rCtx.state, kept
 * in logical units and moved after the drawing that starts from it.
 */
import { rgbToCssHex } from "../colour/cssColors.ts"
import { resolveColorRefRgb } from "../gdi-objects/colorRefs.ts"
import { addArc, arcPoint, type EllipseArc } from "../geometry/arcBeziers.ts"
import type { Point } from "../geometry/Matrix.ts"
import { PathRecorder } from "../geometry/pathCommands.ts"
import type { FigureTarget } from "../geometry/PathTarget.ts"
import { flushRasterLayer } from "../pixels/flushRasterLayer.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { gdiDeviceMatrix, gmapPoint } from "../replay/mapping.ts"
import { recordFamily, type EmfRecordHandler } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { placeShape, type LogicalBox } from "./fixedBoxes.ts"
import { drawPiece, type AddPiece } from "./openLine.ts"
import { paintGdiShape } from "./paintGdiShape.ts"

const CLOCKWISE = 2

/** The records that draw one line, rectangle or piece of an ellipse. */
export const handleEmfGdiShapeRecord = recordFamily({
  [EMR.setPixelV]: handleSetPixelV,
  [EMR.moveToEx]: handleMoveToEx,
  [EMR.lineTo]: handleLineTo,
  [EMR.rectangle]: (rCtx, dataOff, recSize) => {
    // A box is four 32-bit numbers after the 8 bytes of type and size, which makes 24; the two
    // corner sizes of a rounded rectangle bring that to 32.
    if (recSize >= 24) drawRectangle(rCtx, readBox(rCtx.view, dataOff))
  },
  [EMR.roundRect]: (rCtx, dataOff, recSize) => {
    if (recSize < 32) return
    const { view } = rCtx
    const corner = { w: view.getInt32(dataOff + 16, true), h: view.getInt32(dataOff + 20, true) }
    drawRoundRect(rCtx, readBox(view, dataOff), corner.w, corner.h)
  },
  [EMR.ellipse]: (rCtx, dataOff, recSize) => {
    if (recSize >= 24) drawEllipse(rCtx, readBox(rCtx.view, dataOff))
  },
  [EMR.angleArc]: handleAngleArc,
  [EMR.arc]: handleArcFamily("arc"),
  [EMR.arcTo]: handleArcFamily("arcTo"),
  [EMR.chord]: handleArcFamily("chord"),
  [EMR.pie]: handleArcFamily("pie")
})

export function readBox(view: DataView, at: number): LogicalBox {
  return {
    l: view.getInt32(at, true),
    t: view.getInt32(at + 4, true),
    r: view.getInt32(at + 8, true),
    b: view.getInt32(at + 12, true)
  }
}

function handleSetPixelV(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 20) return
  const { ctx, view, state } = rCtx
  const at = gmapPoint(rCtx, view.getInt32(dataOff, true), view.getInt32(dataOff + 4, true))
  const color = resolveColorRefRgb(view.getUint32(dataOff + 8, true), state.palette?.entries)
  flushRasterLayer(rCtx)
  ctx.fillStyle = rgbToCssHex(color)
  // Rounding puts the square on the pixel grid, so that one pixel gets the full colour: x = 10.6
  // fills column 11.
  ctx.fillRect(Math.round(at.x), Math.round(at.y), 1, 1)
}

function handleMoveToEx(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 16) return
  const { view } = rCtx
  moveTo(rCtx, view.getInt32(dataOff, true), view.getInt32(dataOff + 4, true))
}

export function moveTo(rCtx: ReplayContext, x: number, y: number): void {
  rCtx.state.curX = x
  rCtx.state.curY = y
  if (!rCtx.inPath) return
  // The state keeps logical units, but the path gets surface pixels, mapped now. A later change of
  // the mapping therefore does not move points collected before it.
  const at = gmapPoint(rCtx, x, y)
  rCtx.pathCmds.push({ op: "moveTo", x: at.x, y: at.y })
}

function handleLineTo(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 16) return
  const { view } = rCtx
  lineTo(rCtx, view.getInt32(dataOff, true), view.getInt32(dataOff + 4, true))
}

export function lineTo(rCtx: ReplayContext, x: number, y: number): void {
  drawFromCurrent(rCtx, (target, map) => {
    const to = map(x, y)
    target.lineTo(to.x, to.y)
  })
  setCurrent(rCtx, { x, y })
}

/** Draws a line that goes on from the current position, which an open path has already. */
export function drawFromCurrent(rCtx: ReplayContext, add: AddPiece): void {
  if (rCtx.inPath) {
    startFigure(rCtx)
    add(new PathRecorder(rCtx.pathCmds), (x, y) => gmapPoint(rCtx, x, y))
    return
  }
  drawPiece(rCtx, add)
}

/** After a closed figure, or at the start of a path, the current position begins the next one. */
function startFigure(rCtx: ReplayContext): void {
  const last = rCtx.pathCmds.at(-1)
  // An open figure already ends at the current position, and another moveTo would split it in two.
  if (last && last.op !== "closePath") return
  const from = gmapPoint(rCtx, rCtx.state.curX, rCtx.state.curY)
  rCtx.pathCmds.push({ op: "moveTo", x: from.x, y: from.y })
}

/**
 * Unlike moveTo, this adds nothing to an open path: the drawing just done has brought it to this
 * point already.
 */
export function setCurrent(rCtx: ReplayContext, { x, y }: Point): void {
  rCtx.state.curX = x
  rCtx.state.curY = y
}

export function drawRectangle(rCtx: ReplayContext, box: LogicalBox): void {
  const { l, t, r, b } = box
  paintGdiShape(rCtx, {
    build: (target, map) => addPolygon(target, [map(l, t), map(r, t), map(r, b), map(l, b)]),
    place: placeShape(rCtx, box, "rectangle"),
    fill: true,
    stroke: true
  })
}

export function addPolygon(target: FigureTarget, points: readonly Point[]): void {
  for (const [index, { x, y }] of points.entries()) {
    if (index === 0) target.moveTo(x, y)
    else target.lineTo(x, y)
  }
  target.closePath()
}

export function drawEllipse(rCtx: ReplayContext, box: LogicalBox): void {
  const arc = { ...ellipseOf(box), start: 0, sweep: 2 * Math.PI }
  paintGdiShape(rCtx, {
    build: (target, map) => {
      const from = arcPoint(arc, 0)
      const start = map(from.x, from.y)
      // An arc goes on from where the target stands, so the callbacks here bring it to the arc's
      // first point before addArc.
      target.moveTo(start.x, start.y)
      addArc(target, arc, map)
      target.closePath()
    },
    place: placeShape(rCtx, box, "curve"),
    fill: true,
    stroke: true
  })
}

function ellipseOf({ l, t, r, b }: LogicalBox): Omit<EllipseArc, "start" | "sweep"> {
  // Absolute radii make a reversed box give the same ellipse: l = 10 and r = 2 yield cx = 6 and rx
  // = 4.
  return { cx: (l + r) / 2, cy: (t + b) / 2, rx: Math.abs(r - l) / 2, ry: Math.abs(b - t) / 2 }
}

export function drawRoundRect(
  rCtx: ReplayContext,
  box: LogicalBox,
  cornerW: number,
  cornerH: number
): void {
  // The sides are sorted because the corner centres below are found by going inwards from each
  // side, which a reversed box would turn outwards.
  const { l, t, r, b } = {
    l: Math.min(box.l, box.r),
    t: Math.min(box.t, box.b),
    r: Math.max(box.l, box.r),
    b: Math.max(box.t, box.b)
  }
  // The record gives whole corner widths, hence the half. They are cut to the box so that corners
  // cannot overlap: a width of 30 in a box 10 wide gives rx = 5, and the two arcs meet in the
  // middle.
  const rx = Math.min(Math.abs(cornerW), r - l) / 2
  const ry = Math.min(Math.abs(cornerH), b - t) / 2
  const quarter = Math.PI / 2
  // The corners run top right, bottom right, bottom left, top left, with y growing downwards. Each
  // arc ends where a straight side begins, and the lineTo below draws that side.
  const corners: readonly EllipseArc[] = [
    { cx: r - rx, cy: t + ry, rx, ry, start: -quarter, sweep: quarter },
    { cx: r - rx, cy: b - ry, rx, ry, start: 0, sweep: quarter },
    { cx: l + rx, cy: b - ry, rx, ry, start: quarter, sweep: quarter },
    { cx: l + rx, cy: t + ry, rx, ry, start: 2 * quarter, sweep: quarter }
  ]
  paintGdiShape(rCtx, {
    build: (target, map) => {
      for (const [index, arc] of corners.entries()) {
        const from = arcPoint(arc, arc.start)
        const start = map(from.x, from.y)
        if (index === 0) target.moveTo(start.x, start.y)
        else target.lineTo(start.x, start.y)
        addArc(target, arc, map)
      }
      target.closePath()
    },
    place: placeShape(rCtx, { l, t, r, b }, "curve"),
    fill: true,
    stroke: true
  })
}

/** Angles count in degrees, counter-clockwise as seen. */
function handleAngleArc(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 28) return
  const { view } = rCtx
  const radius = view.getUint32(dataOff + 8, true)
  const start = view.getFloat32(dataOff + 12, true)
  const sweep = view.getFloat32(dataOff + 16, true)
  // NaN would pass through the min and max below and spoil the coordinates of the arc.
  if (!Number.isFinite(start) || !Number.isFinite(sweep)) return
  // The arc's own angles grow clockwise where y points down, so both signs turn: a sweep of 90
  // degrees becomes -PI / 2. Sweeps are limited to eight turns either way, so 5000 degrees count
  // as 2880.
  const arc: EllipseArc = {
    cx: view.getInt32(dataOff, true),
    cy: view.getInt32(dataOff + 4, true),
    rx: radius,
    ry: radius,
    start: (-start * Math.PI) / 180,
    sweep: (-Math.max(-8 * 360, Math.min(8 * 360, sweep)) * Math.PI) / 180
  }
  joinArc(rCtx, arc)
}

/** A line from the current position to the arc, and the arc, at whose end it then stands. */
function joinArc(rCtx: ReplayContext, arc: EllipseArc): void {
  drawFromCurrent(rCtx, (target, map) => {
    const first = arcPoint(arc, arc.start)
    const start = map(first.x, first.y)
    target.lineTo(start.x, start.y)
    addArc(target, arc, map)
  })
  // The new position is the logical end of the arc and may have fractions: around 0, 0 with radius
  // 10, start 0 and sweep -PI / 2 it is 0, -10.
  setCurrent(rCtx, arcPoint(arc, arc.start + arc.sweep))
}

export type ArcKind = "arc" | "arcTo" | "chord" | "pie"

function handleArcFamily(kind: ArcKind): EmfRecordHandler {
  return (rCtx, dataOff, recSize) => {
    if (recSize < 40) return
    // The two ray points lie like another box behind the first, so its left and top are the start
    // and its right and bottom the end.
    const { l: xs, t: ys, r: xe, b: ye } = readBox(rCtx.view, dataOff + 16)
    drawArc(rCtx, kind, readBox(rCtx.view, dataOff), { x: xs, y: ys }, { x: xe, y: ye })
  }
}

/** The arc of the box's ellipse between the rays from its centre through two points. */
export function drawArc(
  rCtx: ReplayContext,
  kind: ArcKind,
  box: LogicalBox,
  from: Point,
  to: Point
): void {
  const ellipse = ellipseOf(box)
  const { cx, cy } = ellipse
  // Dividing by the radii turns a ray into the ellipse's own angle: with rx = 20 and ry = 10, a
  // point 20 right and 10 down of the centre gives atan2(1, 1), 45 degrees. The 1 stands in for a
  // zero radius of a flat box.
  const angleTo = ({ x, y }: Point) =>
    Math.atan2((y - cy) / (ellipse.ry || 1), (x - cx) / (ellipse.rx || 1))
  const start = angleTo(from)
  const arc = { ...ellipse, start, sweep: sweepTo(rCtx, start, angleTo(to)) }
  if (kind === "arcTo") {
    joinArc(rCtx, arc)
    return
  }
  paintGdiShape(rCtx, {
    build: (target, map) => {
      const first = arcPoint(arc, start)
      const begin = map(first.x, first.y)
      const centre = map(cx, cy)
      // A pie starts at the centre, so closePath draws its second radius; for a chord the same
      // call joins the arc's two ends.
      if (kind === "pie") {
        target.moveTo(centre.x, centre.y)
        target.lineTo(begin.x, begin.y)
      } else {
        target.moveTo(begin.x, begin.y)
      }
      addArc(target, arc, map)
      if (kind !== "arc") target.closePath()
    },
    place: placeShape(rCtx, box, "curve"),
    fill: kind !== "arc",
    stroke: true
  })
}

/** Arcs run counter-clockwise as seen, unless the picture turns them round. Equal angles make a whole ellipse. */
function sweepTo(rCtx: ReplayContext, start: number, end: number): number {
  const [a, b, c, d] = gdiDeviceMatrix(rCtx)
  const isMirrored = a * d - b * c < 0
  // Growing angles run clockwise where y points down. A negative determinant mirrors the picture,
  // so the direction must flip to look the same.
  const grows = (rCtx.state.arcDirection === CLOCKWISE) !== isMirrored
  const turn = 2 * Math.PI
  // The double remainder brings the difference into 0 up to a full turn, and zero becomes a full
  // turn. Counter-clockwise from 0 to PI / 2, the difference -PI / 2 becomes 3 * PI / 2, returned
  // as negative.
  const ahead = (((grows ? end - start : start - end) % turn) + turn) % turn || turn
  return grows ? ahead : -ahead
}
