import { flattenBezier } from "../geometry/flattenBezier.ts"
import type { Point } from "../geometry/Matrix.ts"
import { CAP } from "./DevicePen.ts"
import { beside, segmentFrame, type SegmentFrame } from "./segmentFrames.ts"

/** The end of a line between two of its sides, from side o2 to side o1. The frame points outwards. */
export function capPoints(
  p: Point,
  frame: SegmentFrame,
  o1: number,
  o2: number,
  cap: number,
  half: number
): Point[] {
  const flat = [beside(p, frame, o2), beside(p, frame, o1)]
  const [from, to] = [flat[0]!, flat[1]!]
  switch (cap) {
    case CAP.square:
    case CAP.squareAnchor:
      return [beside(p, frame, o2, half), beside(p, frame, o1, half)]
    case CAP.round:
    case CAP.roundAnchor: {
      const radius = (o2 - o1) / 2
      const angle = Math.atan2(frame.ny * radius, frame.nx * radius)
      const centre = beside(p, frame, (o1 + o2) / 2)
      return [
        from,
        ...arcPoints2(centre, Math.abs(radius), angle, -Math.PI * Math.sign(radius)),
        to
      ]
    }
    case CAP.triangle:
    case CAP.diamondAnchor:
    case CAP.arrowAnchor:
      return Math.abs(o1 + o2) <= 1e-9 ? [from, beside(p, frame, (o1 + o2) / 2, half), to] : flat
    default:
      return flat
  }
}

/** The shape around an end of a line; null for caps that are no such anchor. */
export function centeredAnchor(
  points: readonly Point[],
  atEnd: boolean,
  half: number,
  cap: number
): Point[] | null {
  const { p, frame } = lineEnd(points, atEnd)
  const width = 2 * half
  if (cap === CAP.roundAnchor) {
    return arcPoints2(p, width, Math.atan2(frame.uy, frame.ux), 2 * Math.PI)
  }
  if (cap === CAP.diamondAnchor) {
    return [
      beside(p, frame, 0, width),
      beside(p, frame, width),
      beside(p, frame, 0, -width),
      beside(p, frame, -width)
    ]
  }
  if (cap !== CAP.squareAnchor) return null
  const side = Math.SQRT2 * half
  return [
    beside(p, frame, side, side),
    beside(p, frame, side, -side),
    beside(p, frame, -side, -side),
    beside(p, frame, -side, side)
  ]
}

/** An arrow whose tip is the end of the line. A line longer than it then ends at its base. */
export function arrowAnchor(points: Point[], atEnd: boolean, half: number): Point[] {
  const { p, frame, length } = lineEnd(points, atEnd)
  const height = 4 * half
  const side = height / Math.sqrt(3)
  if (length > height) points[atEnd ? points.length - 1 : 0] = beside(p, frame, 0, -height)
  return [p, beside(p, frame, side, -height), beside(p, frame, -side, -height)]
}

/** An end of a line with the frame that points out of it, and the length of its last piece. */
function lineEnd(points: readonly Point[], atEnd: boolean) {
  const p = points.at(atEnd ? -1 : 0)!
  const q = points.at(atEnd ? -2 : 1) ?? p
  return { p, frame: segmentFrame(q, p), length: Math.hypot(p.x - q.x, p.y - q.y) }
}

const FIXED = 16
/** Larger arcs than this many pixels have pieces that stray further, so that their number stays small. */
const LARGE_RADIUS = 1024

/** An arc after its first point, as straight pieces between sixteenths of a pixel. */
export function arcPoints2(centre: Point, radius: number, start: number, sweep: number): Point[] {
  if (!(radius > 0) || sweep === 0) return []
  const pieces = Math.max(1, Math.ceil(Math.abs(sweep) / (Math.PI / 2) - 1e-9))
  const step = sweep / pieces
  const k = (4 / 3) * Math.tan(step / 4)
  const at = (x: number, y: number): [number, number] => [
    Math.round((centre.x + x * radius) * FIXED),
    Math.round((centre.y + y * radius) * FIXED)
  ]
  const flat: number[] = []
  for (let piece = 0; piece < pieces; piece++) {
    const from = start + piece * step
    const [c0, s0] = [Math.cos(from), Math.sin(from)]
    const [c1, s1] = [Math.cos(from + step), Math.sin(from + step)]
    flattenBezier(
      ...at(c0, s0),
      ...at(c0 - k * s0, s0 + k * c0),
      ...at(c1 + k * s1, s1 - k * c1),
      ...at(c1, s1),
      flat,
      Math.max(1, radius / LARGE_RADIUS)
    )
  }
  const points: Point[] = []
  for (let i = 0; i < flat.length; i += 2) {
    points.push({ x: Math.round(flat[i]!) / FIXED, y: Math.round(flat[i + 1]!) / FIXED })
  }
  return points
}
