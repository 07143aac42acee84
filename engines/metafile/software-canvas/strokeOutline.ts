import type { Polyline } from "../geometry/flattenSegments.ts"
import { mapPoint, type Matrix } from "../geometry/Matrix.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { cutDashes } from "./cutDashes.ts"

export interface StrokeStyle {
  readonly lineWidth: number
  readonly lineCap: DrawingSurface["lineCap"]
  readonly lineJoin: DrawingSurface["lineJoin"]
  readonly miterLimit: number
  readonly lineDash: readonly number[]
  readonly lineDashOffset: number
}

/** Of a round pen; as many as its size on the device needs. */
const MOST_CORNERS = 64
const FEWEST_CORNERS = 8

/**
 * The polygons that a pen covers along some lines. Lines and pen are in user units, the polygons in device
 * pixels; around what they cover all turn the same way, so that a fill by the nonzero rule joins them.
 */
export function strokeOutline(
  lines: readonly Polyline[],
  style: StrokeStyle,
  toDevice: Matrix
): Polyline[] {
  const [a, b, c, d] = toDevice
  const radius = (style.lineWidth / 2) * Math.max(Math.hypot(a, b), Math.hypot(c, d))
  const corners = Math.max(FEWEST_CORNERS, Math.ceil(4 * Math.sqrt(radius)) * 4)
  const pen = {
    ...style,
    half: style.lineWidth / 2,
    step: (2 * Math.PI) / Math.min(MOST_CORNERS, corners)
  }
  const pieces = style.lineDash.length > 0 ? lines.flatMap((line) => cutDashes(line, style)) : lines
  return pieces
    .flatMap((piece) => outlinesOf(withoutRepeats(piece), pen))
    .map((pts) => {
      for (let i = 0; i < pts.length; i += 2) {
        const { x, y } = mapPoint(toDevice, pts[i]!, pts[i + 1]!)
        pts[i] = x
        pts[i + 1] = y
      }
      return { pts, closed: true }
    })
}

interface Pen extends StrokeStyle {
  readonly half: number
  /** The angle between the corners of round parts. */
  readonly step: number
}

/** A side of a line: from one point to the next, with the unit direction between them. */
interface Side {
  readonly x0: number
  readonly y0: number
  readonly x1: number
  readonly y1: number
  readonly dx: number
  readonly dy: number
  readonly length: number
}

function outlinesOf({ pts, closed }: Polyline, pen: Pen): number[][] {
  const [x = 0, y = 0] = pts
  const sides = sidesOf(pts, closed)
  const first = sides[0]
  const last = sides.at(-1)
  if (!first || !last) {
    // A line without length shows only its round caps.
    const dot: number[] = []
    if (pen.lineCap === "round") addArc(dot, x, y, 0, pen.half, -2 * Math.PI, pen)
    return dot.length > 0 ? [dot] : []
  }
  // There along one edge of the line, and back along the other, which is that edge of the way back.
  const back = sides.toReversed().map(reversed)
  if (closed) return [edgeOf(sides, true, pen), edgeOf(back, true, pen)]
  const outline = edgeOf(sides, false, pen)
  addCap(outline, last, pen)
  for (const value of edgeOf(back, false, pen)) outline.push(value)
  addCap(outline, reversed(first), pen)
  return [outline]
}

function sidesOf(pts: readonly number[], closed: boolean): Side[] {
  const sides: Side[] = []
  const end = closed ? pts.length : pts.length - 2
  for (let i = 0; i < end; i += 2) {
    const j = (i + 2) % pts.length
    const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = [pts[i], pts[i + 1], pts[j], pts[j + 1]]
    const length = Math.hypot(x1 - x0, y1 - y0)
    if (length === 0) continue
    sides.push({ x0, y0, x1, y1, dx: (x1 - x0) / length, dy: (y1 - y0) / length, length })
  }
  return sides
}

function reversed({ x0, y0, x1, y1, dx, dy, length }: Side): Side {
  return { x0: x1, y0: y1, x1: x0, y1: y0, dx: -dx, dy: -dy, length }
}

/** The points half a pen beside a line, on the side to which x turns into y. */
function edgeOf(sides: readonly Side[], closed: boolean, pen: Pen): number[] {
  const edge: number[] = []
  const { half } = pen
  const first = sides[0]!
  const last = sides.at(-1)!
  if (!closed) edge.push(first.x0 - first.dy * half, first.y0 + first.dx * half)
  for (let i = 1; i < sides.length; i++) addJoin(edge, sides[i - 1]!, sides[i]!, pen)
  if (closed) addJoin(edge, last, first, pen)
  else edge.push(last.x1 - last.dy * half, last.y1 + last.dx * half)
  return edge
}

function addJoin(edge: number[], from: Side, to: Side, pen: Pen): void {
  const { half, lineJoin, miterLimit } = pen
  const { x1: x, y1: y, dx: ax, dy: ay } = from
  const { dx: bx, dy: by } = to
  const turn = ax * by - ay * bx
  const along = ax * bx + ay * by
  // Where the lines beside both sides meet, seen from the corner.
  const reach = half / (1 + along)
  const [mx, my] = [-(ay + by) * reach, (ax + bx) * reach]
  const isOuter = turn < 0 || (turn === 0 && along < 0)
  const fits = Math.abs(turn) * reach <= Math.min(from.length, to.length)
  if (!isOuter && fits) {
    edge.push(x + mx, y + my)
    return
  }
  edge.push(x - ay * half, y + ax * half)
  if (!isOuter) edge.push(x, y)
  else if (lineJoin === "round") {
    const sweep = turn === 0 ? -Math.PI : Math.atan2(turn, along)
    addArc(edge, x, y, -ay * half, ax * half, sweep, pen)
  } else if (lineJoin === "miter" && along > -1 && Math.sqrt(2 / (1 + along)) <= miterLimit) {
    edge.push(x + mx, y + my)
  }
  edge.push(x - by * half, y + bx * half)
}

function addCap(outline: number[], { x1: x, y1: y, dx, dy }: Side, pen: Pen): void {
  const { half, lineCap } = pen
  if (lineCap === "round") addArc(outline, x, y, -dy * half, dx * half, -Math.PI, pen)
  if (lineCap !== "square") return
  const [ex, ey] = [dx * half, dy * half]
  outline.push(x - ey + ex, y + ex + ey, x + ey + ex, y - ex + ey)
}

/** The points between the ends of an arc around a corner, which begins at (dx, dy) from it. */
function addArc(
  points: number[],
  x: number,
  y: number,
  dx: number,
  dy: number,
  sweep: number,
  { step }: Pen
): void {
  const pieces = Math.ceil(Math.abs(sweep) / step)
  for (let piece = 1; piece < pieces; piece++) {
    const angle = (sweep * piece) / pieces
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    points.push(x + dx * cos - dy * sin, y + dx * sin + dy * cos)
  }
}

const EPS = 1e-9

/** Without points that repeat the one before, and, in a closed line, without an end that repeats its start. */
function withoutRepeats({ pts, closed }: Polyline): Polyline {
  const kept: number[] = []
  for (let i = 0; i < pts.length; i += 2) {
    const [x, y] = [pts[i]!, pts[i + 1]!]
    const repeats =
      kept.length > 0 && Math.abs(kept.at(-2)! - x) < EPS && Math.abs(kept.at(-1)! - y) < EPS
    if (!repeats) kept.push(x, y)
  }
  const isBack =
    closed &&
    kept.length > 2 &&
    Math.abs(kept[0]! - kept.at(-2)!) < EPS &&
    Math.abs(kept[1]! - kept.at(-1)!) < EPS
  if (isBack) kept.length -= 2
  return { pts: kept, closed }
}
