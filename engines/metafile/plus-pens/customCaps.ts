/*
 * Widens lines into polygons and adds caps that are drawn from paths. For each open line,
 * `takeCustomCap` places the cap at the original end and `cutBack` shortens the shared point list
 * by the cap's length, so the body must be widened after both caps are taken. Cap paths are
 * measured and placed in their own units, then scaled by the pen's width. Closed figures have no
 * ends and are widened as they are.
 */
import { flattenSegments, type Polyline } from "../geometry/flattenSegments.ts"
import type { Point } from "../geometry/Matrix.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import type { PlusPath } from "../plus-objects/PlusPath.ts"
import type { PlusLineCap, PlusPen } from "../plus-objects/PlusPen.ts"
import { replayEmfPlusPath } from "../plus/replayEmfPlusPath.ts"
import { CAP, JOIN, type DevicePen } from "./DevicePen.ts"
import { cleanPoints, segmentFrame } from "./segmentFrames.ts"
import { signedArea, widenFigures } from "./widenFigures.ts"

const FLT_EPS = 2 ** -23
const CLOSE = 0x80

/** The outline of lines whose pen has caps with paths of their own. */
export function customCapOutline(
  figures: readonly Polyline[],
  width: number,
  devicePen: DevicePen,
  { customStartCap, customEndCap }: PlusPen
): Point[][] {
  // The line is at least one unit wide here, and the caps scale with that width too.
  const pen: DevicePen = {
    ...devicePen,
    half: Math.max(width, 1) / 2,
    join: devicePen.join === JOIN.miter ? JOIN.miterClipped : devicePen.join
  }
  const start = pen.startCap === CAP.custom ? customStartCap : undefined
  const end = pen.endCap === CAP.custom ? customEndCap : undefined
  return figures.flatMap((figure) => {
    const points = cleanPoints(figure.pts, figure.closed)
    if (figure.closed || points.length < 2) return widenFigures([figure], pen)
    const caps: Point[][] = []
    // Both rounds change `points`, so the end cap sees a line that the start cap has already
    // shortened.
    for (const [atEnd, cap] of [
      [false, start],
      [true, end]
    ] as const) {
      if (cap) caps.push(...takeCustomCap(points, atEnd, cap, pen))
    }
    const body = { pts: points.flatMap(({ x, y }) => [x, y]), closed: false }
    // An end with a cap of its own is cut flat, or the pen would add a second cap there.
    const bodyPen = {
      ...pen,
      startCap: start ? CAP.flat : pen.startCap,
      endCap: end ? CAP.flat : pen.endCap
    }
    // Caps that use up the line leave one point, and then only they are drawn.
    return [...(points.length > 1 ? widenFigures([body], bodyPen) : []), ...caps]
  })
}

/** The polygons of the cap at one end of a line, which gets shorter by what the cap covers. */
function takeCustomCap(
  points: Point[],
  atEnd: boolean,
  cap: PlusLineCap,
  pen: DevicePen
): Point[][] {
  if (points.length < 2) return []
  const scale = 2 * pen.half * cap.widthScale
  // Taken before `cutBack` moves or removes this point, since the cap belongs at the old end.
  const origin = points.at(atEnd ? -1 : 0)!
  const { ux, uy } = segmentFrame(points.at(atEnd ? -2 : 1)!, origin)
  const path = cap.fillPath ?? cap.strokePath
  const length = path ? capPathLength(path.points, path.types) * scale : 0
  const base = length > 0 ? cutBack(points, atEnd, length) : null
  // On a bent line the cap follows the chord from the cut to the old end, not the last short
  // segment.
  const direction = base ? segmentFrame(base, origin) : { ux, uy }
  const placed = (path: PlusPath) =>
    placeCapPath(path, origin, { x: direction.ux, y: direction.uy }, scale)
  const polygons: Point[][] = []
  if (cap.fillPath) {
    const filled = capFigures(placed(cap.fillPath), true).map(({ pts }) => cleanPoints(pts, true))
    // The sum decides for all polygons together, so holes keep turning against their outlines.
    const area = filled.reduce((sum, polygon) => sum + signedArea(polygon), 0)
    polygons.push(...(area < 0 ? filled.map((polygon) => polygon.toReversed()) : filled))
  }
  if (cap.strokePath) {
    const stroke = {
      ...pen,
      half: scale / 2,
      join: cap.strokeJoin,
      miterLimit: Math.max(1, cap.strokeMiterLimit),
      startCap: cap.strokeStartCap,
      endCap: cap.strokeEndCap,
      dash: null,
      compound: null
    }
    polygons.push(...widenFigures(capFigures(placed(cap.strokePath), false), stroke))
  }
  return polygons
}

/** Ends a line where it comes within `length` of its end. A shorter one has no place left but its other end. */
function cutBack(points: Point[], atEnd: boolean, length: number): Point | null {
  // Distances are measured from the original end, even after points are dropped. With points (0,
  // 0) and (10, 0) and a length of 3 at the end, the cut falls at (7, 0).
  const centre = points.at(atEnd ? -1 : 0)!
  while (points.length > 1) {
    const inner = points.at(atEnd ? -1 : 0)!
    const outer = points.at(atEnd ? -2 : 1)!
    if (Math.hypot(outer.x - centre.x, outer.y - centre.y) >= length) {
      const cut = intersectCircleLine(centre, length * length, inner, outer) ?? outer
      points[atEnd ? points.length - 1 : 0] = cut
      return cut
    }
    if (atEnd) points.pop()
    else points.shift()
  }
  const [rest] = points
  return rest && (rest.x !== centre.x || rest.y !== centre.y) ? rest : null
}

/** How far a cap reaches back along its line, which is the negative half of its y axis. */
export function capPathLength(points: readonly Point[], types: Uint8Array): number {
  let lowest = 0
  // Only a closed path has an edge from its last point back to the first.
  const edges = (types.at(-1) ?? 0) & CLOSE ? points.length : points.length - 1
  for (let i = 0; i < edges; i++) {
    const [a, b] = [points[i]!, points[(i + 1) % points.length]!]
    const width = Math.fround(b.x - a.x)
    if (Math.abs(width) < FLT_EPS) continue
    // The place on the edge where x is 0. An edge from (-1, -2) to (1, -2) gives 0.5 and y = -2,
    // so the cap is 2 long.
    const t = Math.fround(-a.x / width)
    if (t < -FLT_EPS || t > 1 + FLT_EPS) continue
    lowest = Math.min(lowest, Math.fround(a.y + Math.fround(t * Math.fround(b.y - a.y))))
  }
  // Turns a negative zero into plain 0.
  return -lowest || 0
}

/** Where the ray from a through b meets a circle: coming from outside it enters, from inside it leaves. */
export function intersectCircleLine(centre: Point, r2: number, a: Point, b: Point): Point | null {
  const [dx, dy] = [b.x - a.x, b.y - a.y]
  const [fx, fy] = [a.x - centre.x, a.y - centre.y]
  const square = dx * dx + dy * dy
  const ahead = -(fx * dx + fy * dy)
  const outside = fx * fx + fy * fy - r2
  const discriminant = Math.fround(ahead * ahead - square * outside)
  // No result for a segment without length, a circle that lies behind, or one that is missed or
  // barely touched.
  if (square < FLT_EPS || (outside > 0 && ahead < 0) || discriminant < FLT_EPS) return null
  const root = Math.sqrt(discriminant)
  const t = (outside > 0 ? ahead - root : ahead + root) / square
  return { x: Math.fround(a.x + t * dx), y: Math.fround(a.y + t * dy) }
}

/** A cap path at the end of a line: its y axis runs along the unit direction d. */
export function placeCapPath(path: PlusPath, origin: Point, d: Point, s: number): PlusPath {
  // With d = (1, 0) and s = 3, the cap point (0, -2) lands 6 to the left of the origin, back along
  // the line.
  return {
    ...path,
    points: path.points.map(({ x, y }) => ({
      x: Math.fround(origin.x + s * (x * d.y + y * d.x)),
      y: Math.fround(origin.y + s * (y * d.y - x * d.x))
    }))
  }
}

function capFigures(path: PlusPath, closeAll: boolean): readonly Polyline[] {
  const builder = new PathBuilder()
  replayEmfPlusPath(builder, path)
  const figures = flattenSegments(builder.segs)
  // A fill needs closed outlines, while a stroke keeps open figures open so that they get their
  // own caps.
  return closeAll ? figures.map(({ pts }) => ({ pts, closed: true })) : figures
}
