import type { Polyline } from "../geometry/flattenSegments.ts"
import type { Point } from "../geometry/Matrix.ts"
import { cutPlusDashes } from "./cutPlusDashes.ts"
import { CAP, type DevicePen } from "./DevicePen.ts"
import { arrowAnchor, capPoints, centeredAnchor } from "./lineCaps.ts"
import { cleanPoints, reversed, segmentFrame, sidePoints } from "./segmentFrames.ts"

/** Two sides of a line between which the pen draws, as offsets from it. */
type Band = readonly [from: number, to: number]

/** More lines and dashes than this no picture draws at once; a hostile one would ask for millions. */
const MOST_POLYGONS = 50_000
export const MOST_BANDS = 16

/**
 * The outline of lines drawn with a pen, in the pen's own space. All polygons turn from x towards y, so that
 * together, filled by the nonzero rule, they are what the pen covers.
 */
export function widenFigures(figures: readonly Polyline[], pen: DevicePen): Point[][] {
  const outline: Point[][] = []
  for (const { pts, closed } of figures) {
    if (outline.length > MOST_POLYGONS) break
    const points = cleanPoints(pts, closed)
    if (points.length > 0) outline.push(...widenFigure(points, closed && points.length > 1, pen))
  }
  return outline
}

function widenFigure(points: Point[], closed: boolean, pen: DevicePen): Point[][] {
  const bands = bandsOf(pen, closed ? points : null)
  if (closed && !pen.dash) {
    return bands.flatMap(([from, to]) => [
      sidePoints(points, true, from, pen),
      sidePoints(points, true, to, pen).toReversed()
    ])
  }
  const anchors = closed ? [] : takeAnchors(points, pen)
  const dashes = cutPlusDashes(points, closed, pen)
  const lines = dashes.flatMap(({ points: dash, hasStart, hasEnd }) => {
    const startCap = hasStart ? pen.startCap : pen.dashCap
    const endCap = hasEnd ? pen.endCap : pen.dashCap
    return bands.map((band) => widenLine(dash, band, startCap, endCap, pen))
  })
  return [...lines, ...anchors]
}

/** A closed figure may have its line inside; any other has it in the middle. */
function bandsOf({ half, compound, inset }: DevicePen, closed: readonly Point[] | null): Band[] {
  if (compound) {
    const bands: Band[] = []
    for (let i = 0; i + 1 < Math.min(compound.length, 2 * MOST_BANDS); i += 2) {
      bands.push([half * (2 * compound[i]! - 1), half * (2 * compound[i + 1]! - 1)])
    }
    return bands
  }
  if (!inset || !closed) return [[-half, half]]
  // Turning from x towards y, a figure has its normals inside.
  return signedArea(closed) > 0 ? [[0, 2 * half]] : [[-2 * half, 0]]
}

/** Positive when they turn from x towards y. */
export function signedArea(points: readonly Point[]): number {
  return points.reduce((area, { x, y }, i) => {
    const next = points[(i + 1) % points.length]!
    return area + x * next.y - next.x * y
  }, 0)
}

function takeAnchors(points: Point[], pen: DevicePen): Point[][] {
  return [false, true].flatMap((atEnd) => {
    const cap = atEnd ? pen.endCap : pen.startCap
    if (cap === CAP.arrowAnchor) return [arrowAnchor(points, atEnd, pen.half)]
    const anchor = centeredAnchor(points, atEnd, pen.half, cap)
    return anchor ? [anchor] : []
  })
}

function widenLine(
  line: readonly Point[],
  [from, to]: Band,
  startCap: number,
  endCap: number,
  pen: DevicePen
): Point[] {
  const [first, last] = [line[0]!, line.at(-1)!]
  const out = segmentFrame(line.at(-2) ?? last, last)
  const back = reversed(segmentFrame(first, line[1] ?? first))
  const polygon = [
    ...sidePoints(line, false, to, pen).slice(1, -1),
    ...capPoints(last, out, from, to, endCap, pen.half),
    ...sidePoints(line, false, from, pen).slice(1, -1).toReversed(),
    ...capPoints(first, back, -to, -from, startCap, pen.half)
  ]
  return polygon.toReversed()
}
