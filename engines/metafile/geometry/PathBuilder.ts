/*
 * Turns canvas-style path calls into one flat list of numbers and reads such lists back.
 * Rectangles, arcs and ellipses come down to moves, lines, curves and closes, so a reader of
 * `segs` has four kinds to handle. Lines, curves and arcs go on from the point that earlier calls
 * left, so the order of calls matters, and so does the transform set before each one.
 * `replaySegments` and `mapSegments` walk the list by the lengths that `segmentLength` gives.
 */
import { IDENTITY, inv, mapPoint, type Matrix, type Point } from "./Matrix.ts"
import type { FigureTarget, PathTarget } from "./PathTarget.ts"

/** What the first number of a segment says; its coordinates follow it. */
export const SEGMENT = { move: 0, line: 1, curve: 2, close: 3 } as const

/**
 * Collects a path the way a canvas does. Each point goes through the transform of the moment it is added,
 * so `segs` lies in surface pixels: a flat list of segment kinds with their coordinates.
 */
export class PathBuilder implements PathTarget {
  transform: Matrix = IDENTITY
  segs: number[] = []
  /**
   * Both points are kept after mapping, in surface pixels, so a later change of `transform` does
   * not move them.
   */
  #start: Point | null = null
  #current: Point | null = null

  /** A new list, so that whoever took the old one keeps it. */
  reset(): void {
    this.segs = []
    this.#start = null
    this.#current = null
  }

  moveTo(x: number, y: number): void {
    if (!Number.isFinite(x + y)) return
    const point = mapPoint(this.transform, x, y)
    this.segs.push(SEGMENT.move, point.x, point.y)
    this.#start = point
    this.#current = point
  }

  lineTo(x: number, y: number): void {
    if (!this.#current) {
      this.moveTo(x, y)
      return
    }
    if (!Number.isFinite(x + y)) return
    const point = mapPoint(this.transform, x, y)
    this.segs.push(SEGMENT.line, point.x, point.y)
    this.#current = point
  }

  bezierCurveTo(
    cp1x: number,
    cp1y: number,
    cp2x: number,
    cp2y: number,
    x: number,
    y: number
  ): void {
    if (!Number.isFinite(cp1x + cp1y + cp2x + cp2y + x + y)) return
    // Without a current point the curve starts at its first control point, which puts a move
    // before it in `segs`.
    if (!this.#current) this.moveTo(cp1x, cp1y)
    const m = this.transform
    const one = mapPoint(m, cp1x, cp1y)
    const two = mapPoint(m, cp2x, cp2y)
    const end = mapPoint(m, x, y)
    this.segs.push(SEGMENT.curve, one.x, one.y, two.x, two.y, end.x, end.y)
    this.#current = end
  }

  closePath(): void {
    if (!this.#current) return
    this.segs.push(SEGMENT.close)
    // A line added next goes on from the start of the closed figure, without a new move in `segs`.
    this.#current = this.#start
  }

  rect(x: number, y: number, w: number, h: number): void {
    // Checked as a whole first: with an infinite `w`, the calls below would still record the move
    // and the left side.
    if (!areFinite(x, y, w, h)) return
    this.moveTo(x, y)
    this.lineTo(x + w, y)
    this.lineTo(x + w, y + h)
    this.lineTo(x, y + h)
    this.closePath()
    this.moveTo(x, y)
  }

  ellipse(
    cx: number,
    cy: number,
    rx: number,
    ry: number,
    rotation: number,
    startAngle: number,
    endAngle: number,
    counterclockwise = false
  ): void {
    if (!areFinite(cx, cy, rx, ry, rotation, startAngle, endAngle) || rx < 0 || ry < 0) return
    const cos = Math.cos(rotation)
    const sin = Math.sin(rotation)
    const at = (u: number, v: number): Point => ({
      x: cx + u * rx * cos - v * ry * sin,
      y: cy + u * rx * sin + v * ry * cos
    })
    const sweep = arcSweep(startAngle, endAngle, counterclockwise)
    // At most a quarter turn each. The small subtraction keeps a half turn at 2 pieces when
    // rounding makes the quotient slightly more than 2; a sweep of 0 still gives one piece, so
    // `step` never divides by zero.
    const pieces = Math.max(1, Math.ceil(Math.abs(sweep) / (Math.PI / 2) - 1e-9))
    const step = sweep / pieces
    // Length of the control arms for a unit circle, about 0.5523 for a quarter turn. It is
    // negative for a negative step, which turns the arms the right way.
    const k = (4 / 3) * Math.tan(step / 4)
    const first = at(Math.cos(startAngle), Math.sin(startAngle))
    this.lineTo(first.x, first.y)
    for (let piece = 0; piece < pieces; piece++) {
      const from = startAngle + piece * step
      const [c0, s0] = [Math.cos(from), Math.sin(from)]
      const [c1, s1] = [Math.cos(from + step), Math.sin(from + step)]
      const one = at(c0 - k * s0, s0 + k * c0)
      const two = at(c1 + k * s1, s1 - k * c1)
      const end = at(c1, s1)
      this.bezierCurveTo(one.x, one.y, two.x, two.y, end.x, end.y)
    }
  }

  arcTo(x1: number, y1: number, x2: number, y2: number, radius: number): void {
    if (!areFinite(x1, y1, x2, y2, radius)) return
    const back = inv(this.transform)
    // The current point goes back through the transform, since the corner and the radius are given
    // in coordinates before it. Without a point or an inverse, a plain line has to do.
    const from = this.#current && back ? mapPoint(back, this.#current.x, this.#current.y) : null
    if (!from) {
      this.lineTo(x1, y1)
      return
    }
    const [ax, ay] = [from.x - x1, from.y - y1]
    const [bx, by] = [x2 - x1, y2 - y1]
    const [la, lb] = [Math.hypot(ax, ay), Math.hypot(bx, by)]
    const cross = ax * by - ay * bx
    // `cross` is `la * lb` times the sine of the corner's angle, so the limit holds at any scale.
    // Sides on one line have no circle that touches both.
    if (radius <= 0 || la === 0 || lb === 0 || Math.abs(cross) < 1e-9 * la * lb) {
      this.lineTo(x1, y1)
      return
    }
    // Clamped, since rounding past 1 would make `acos` give NaN. From (0, 0) around (10, 0)
    // towards (10, 10) with radius 5, `half` is 45 degrees, the circle touches at (5, 0) and (10,
    // 5), and its centre is (5, 5). `cross` is -100, so the arc runs clockwise.
    const half = Math.acos(Math.max(-1, Math.min(1, (ax * bx + ay * by) / (la * lb)))) / 2
    const reach = radius / Math.tan(half)
    const [tx, ty] = [x1 + (ax / la) * reach, y1 + (ay / la) * reach]
    const [ux, uy] = [x1 + (bx / lb) * reach, y1 + (by / lb) * reach]
    const middle = radius / Math.sin(half)
    const [mx, my] = [ax / la + bx / lb, ay / la + by / lb]
    const length = Math.hypot(mx, my)
    const [cx, cy] = [x1 + (mx / length) * middle, y1 + (my / length) * middle]
    this.lineTo(tx, ty)
    this.ellipse(
      cx,
      cy,
      radius,
      radius,
      0,
      Math.atan2(ty - cy, tx - cx),
      Math.atan2(uy - cy, ux - cx),
      cross > 0
    )
  }
}

/** How far an arc turns, with the sign of its direction, as a canvas reads its two angles. */
function arcSweep(start: number, end: number, counterclockwise: boolean): number {
  const turn = 2 * Math.PI
  const ahead = counterclockwise ? start - end : end - start
  // A full turn or more stays one full turn; anything else wraps into 0 up to a turn. Clockwise
  // from 0 to -90 degrees gives 270.
  const sweep = ahead >= turn ? turn : ((ahead % turn) + turn) % turn
  return counterclockwise ? -sweep : sweep
}

function areFinite(...values: readonly number[]): boolean {
  return values.every((value) => Number.isFinite(value))
}

/** Adds recorded segments to a target as they are; `end` leaves out what came later. */
export function replaySegments(
  target: FigureTarget,
  segs: readonly number[],
  end = segs.length
): void {
  // `end` counts numbers, not segments; a segment that begins before it is passed on whole.
  for (let i = 0; i < end;) {
    const kind = segs[i]
    const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = segs.slice(i + 1, i + 7)
    if (kind === SEGMENT.move) target.moveTo(a, b)
    else if (kind === SEGMENT.line) target.lineTo(a, b)
    else if (kind === SEGMENT.curve) target.bezierCurveTo(a, b, c, d, e, f)
    else target.closePath()
    i += segmentLength(kind)
  }
}

/** Recorded segments with each point mapped. */
export function mapSegments(segs: readonly number[], m: Matrix): number[] {
  const mapped: number[] = []
  for (let i = 0; i < segs.length;) {
    const next = i + segmentLength(segs[i])
    mapped.push(segs[i]!)
    for (let at = i + 1; at < next; at += 2) {
      const point = mapPoint(m, segs[at]!, segs[at + 1]!)
      mapped.push(point.x, point.y)
    }
    i = next
  }
  return mapped
}

/** Of a segment with its kind. */
export function segmentLength(kind: number | undefined): number {
  // Counts the kind itself plus its coordinates. A missing kind gives 3, so loops over a list
  // still move forward.
  if (kind === SEGMENT.curve) return 7
  return kind === SEGMENT.close ? 1 : 3
}
