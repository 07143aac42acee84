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

const MOST_CORNERS = 64

/**
 * The polygons that a pen covers along some lines. Lines and pen are in user units, the polygons in device
 * pixels; all turn the same way, so that a fill by the nonzero rule joins them.
 */
export function strokeOutline(
  lines: readonly Polyline[],
  style: StrokeStyle,
  toDevice: Matrix
): Polyline[] {
  const polygons: Polyline[] = []
  const add = (...pts: readonly number[]) => {
    const mapped: number[] = []
    for (let i = 0; i < pts.length; i += 2) {
      const point = mapPoint(toDevice, pts[i]!, pts[i + 1]!)
      mapped.push(point.x, point.y)
    }
    polygons.push({ pts: turnedRight(mapped), closed: true })
  }
  const pieces = style.lineDash.length > 0 ? lines.flatMap((line) => cutDashes(line, style)) : lines
  for (const piece of pieces) strokeLine(withoutRepeats(piece), style, toDevice, add)
  return polygons
}

type AddPolygon = (...pts: readonly number[]) => void

/** A side of a line: from one point to the next, with the unit direction between them. */
interface Side {
  readonly x0: number
  readonly y0: number
  readonly x1: number
  readonly y1: number
  readonly dx: number
  readonly dy: number
}

function strokeLine(
  { pts, closed }: Polyline,
  style: StrokeStyle,
  toDevice: Matrix,
  add: AddPolygon
): void {
  const half = style.lineWidth / 2
  const round = roundPen(half, toDevice)
  if (pts.length === 2) {
    // A line without length shows only its caps.
    const [x = 0, y = 0] = pts
    if (style.lineCap === "round") add(...round(x, y))
    return
  }
  const sides = sidesOf(pts, closed)
  for (const { x0, y0, x1, y1, dx, dy } of sides) {
    const [nx, ny] = [-dy * half, dx * half]
    add(x0 + nx, y0 + ny, x1 + nx, y1 + ny, x1 - nx, y1 - ny, x0 - nx, y0 - ny)
  }
  for (const [index, side] of sides.entries()) {
    const next = sides[index + 1] ?? (closed ? sides[0] : undefined)
    if (next) addJoin(side, next, half, style, round, add)
  }
  if (closed || sides.length === 0) return
  const first = sides[0]!
  const last = sides.at(-1)!
  for (const [x, y, dx, dy] of [
    [first.x0, first.y0, -first.dx, -first.dy],
    [last.x1, last.y1, last.dx, last.dy]
  ] as const) {
    if (style.lineCap === "round") add(...round(x, y))
    if (style.lineCap !== "square") continue
    const [nx, ny, ex, ey] = [-dy * half, dx * half, dx * half, dy * half]
    add(x + nx, y + ny, x + nx + ex, y + ny + ey, x - nx + ex, y - ny + ey, x - nx, y - ny)
  }
}

function sidesOf(pts: readonly number[], closed: boolean): Side[] {
  const sides: Side[] = []
  const end = closed ? pts.length : pts.length - 2
  for (let i = 0; i < end; i += 2) {
    const j = (i + 2) % pts.length
    const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = [pts[i], pts[i + 1], pts[j], pts[j + 1]]
    const length = Math.hypot(x1 - x0, y1 - y0)
    if (length > 0) sides.push({ x0, y0, x1, y1, dx: (x1 - x0) / length, dy: (y1 - y0) / length })
  }
  return sides
}

function addJoin(
  { x1: x, y1: y, dx: ax, dy: ay }: Side,
  { dx: bx, dy: by }: Side,
  half: number,
  { lineJoin, miterLimit }: StrokeStyle,
  round: (x: number, y: number) => readonly number[],
  add: AddPolygon
): void {
  const turn = ax * by - ay * bx
  const along = ax * bx + ay * by
  if (turn === 0 && along > 0) return
  if (lineJoin === "round") {
    add(...round(x, y))
    return
  }
  // The gap opens on the outer side of the turn.
  const side = turn > 0 ? -half : half
  const [px, py] = [x - ay * side, y + ax * side]
  const [qx, qy] = [x - by * side, y + bx * side]
  const miter = Math.sqrt(2 / (1 + along))
  if (lineJoin === "miter" && miter <= miterLimit && along > -1) {
    const reach = side / (1 + along)
    add(x, y, px, py, x - (ay + by) * reach, y + (ax + bx) * reach, qx, qy)
  } else {
    add(x, y, px, py, qx, qy)
  }
}

/** A round pen with as many corners as its size on the device needs. */
function roundPen(half: number, [a, b, c, d]: Matrix): (x: number, y: number) => readonly number[] {
  const radius = half * Math.max(Math.hypot(a, b), Math.hypot(c, d))
  const corners = Math.min(MOST_CORNERS, Math.max(8, Math.ceil(4 * Math.sqrt(radius)) * 4))
  const pen = Array.from({ length: corners }, (_, corner) => {
    const angle = (corner * 2 * Math.PI) / corners
    return [Math.cos(angle) * half, Math.sin(angle) * half] as const
  })
  return (x, y) => pen.flatMap(([dx, dy]) => [x + dx, y + dy])
}

function turnedRight(pts: readonly number[]): number[] {
  let area = 0
  for (let i = 0; i < pts.length; i += 2) {
    const j = (i + 2) % pts.length
    area += pts[i]! * pts[j + 1]! - pts[j]! * pts[i + 1]!
  }
  if (area >= 0) return [...pts]
  const reversed: number[] = []
  for (let i = pts.length - 2; i >= 0; i -= 2) reversed.push(pts[i]!, pts[i + 1]!)
  return reversed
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
