import type { Point } from "../geometry/Matrix.ts"
import { JOIN, type DevicePen } from "./DevicePen.ts"
import { arcPoints2 } from "./lineCaps.ts"

/** The unit direction of a piece of a line, and its normal, a quarter turn from x towards y. */
export interface SegmentFrame {
  readonly ux: number
  readonly uy: number
  readonly nx: number
  readonly ny: number
}

const STRAIGHT = 1e-9

export function segmentFrame(from: Point, to: Point): SegmentFrame {
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  const length = Math.hypot(dx, dy)
  const [ux, uy] = length > 0 ? [dx / length, dy / length] : [1, 0]
  return { ux, uy, nx: -uy, ny: ux }
}

export function reversed({ ux, uy, nx, ny }: SegmentFrame): SegmentFrame {
  return { ux: -ux, uy: -uy, nx: -nx, ny: -ny }
}

/** The point beside p at this offset, and so far ahead. */
export function beside(
  p: Point,
  { ux, uy, nx, ny }: SegmentFrame,
  offset: number,
  ahead = 0
): Point {
  return { x: p.x + nx * offset + ux * ahead, y: p.y + ny * offset + uy * ahead }
}

/** Pairs of numbers as points, without those that repeat the one before. */
export function cleanPoints(numbers: readonly number[], closed: boolean): Point[] {
  const points: Point[] = []
  for (let i = 0; i + 1 < numbers.length; i += 2) {
    const point = { x: numbers[i]!, y: numbers[i + 1]! }
    const last = points.at(-1)
    if (!last || !areSame(last, point)) points.push(point)
  }
  if (closed && points.length > 1 && areSame(points[0]!, points.at(-1)!)) points.pop()
  return points
}

function areSame(one: Point, other: Point): boolean {
  return Math.abs(one.x - other.x) <= STRAIGHT && Math.abs(one.y - other.y) <= STRAIGHT
}

/** The side of a line at this offset, with the pen's joins between its pieces. */
export function sidePoints(
  points: readonly Point[],
  closed: boolean,
  offset: number,
  pen: DevicePen
): Point[] {
  const count = points.length
  const frames = points.map((point, i) => segmentFrame(point, points[(i + 1) % count]!))
  return points.flatMap((point, i) => {
    if (!closed && i === 0) return [beside(point, frames[0]!, offset)]
    const before = frames[(i + count - 1) % count]!
    if (!closed && i === count - 1) return [beside(point, before, offset)]
    const previous = points[(i + count - 1) % count]!
    const next = points[(i + 1) % count]!
    const room = Math.min(distance(point, previous), distance(point, next))
    return joinPoints(point, before, frames[i]!, offset, room, pen)
  })
}

function distance(one: Point, other: Point): number {
  return Math.hypot(one.x - other.x, one.y - other.y)
}

/** How one side gets round a corner between two pieces, of which the shorter one has the length `room`. */
function joinPoints(
  p: Point,
  from: SegmentFrame,
  to: SegmentFrame,
  offset: number,
  room: number,
  pen: DevicePen
): Point[] {
  const turn = from.ux * to.uy - from.uy * to.ux
  const along = from.ux * to.ux + from.uy * to.uy
  if (Math.abs(turn) < STRAIGHT && along > 0) return [beside(p, to, offset)]
  const [start, end] = [beside(p, from, offset), beside(p, to, offset)]
  const scale = offset / (1 + along)
  const tip = { x: p.x + (from.nx + to.nx) * scale, y: p.y + (from.ny + to.ny) * scale }
  if (turn * offset > 0) {
    // Through the corner itself, the inner side never leaves the line, however short its pieces are. Lines
    // beside each other must not meet there.
    if (!pen.compound) return [start, p, end]
    return Math.abs(turn * scale) < room ? [tip] : [start, end]
  }
  if (pen.join === JOIN.bevel) return [start, end]
  if (pen.join === JOIN.round) {
    const sweep = Math.abs(turn) < STRAIGHT ? -Math.PI * Math.sign(offset) : Math.atan2(turn, along)
    const angle = Math.atan2(from.ny * offset, from.nx * offset)
    return [start, ...arcPoints2(p, Math.abs(offset), angle, sweep), end]
  }
  // The tip lies so many times further out than the sides.
  const reach = Math.sqrt(2 / (1 + along))
  if (reach <= pen.miterLimit) return [tip]
  if (pen.join === JOIN.miterClipped) return [start, end]
  // The tip is cut off at the limit, straight across.
  const cos = 1 / reach
  const sin = Math.sqrt(1 - cos * cos)
  const ahead = (Math.abs(offset) * (pen.miterLimit - cos)) / sin
  return [beside(p, from, offset, ahead), beside(p, to, offset, -ahead)]
}
