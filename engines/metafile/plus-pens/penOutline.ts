/*
 * Turns the stroke of a path into polygons that can be filled. The path is built in the frame of
 * the pen, flattened, widened to an outline and brought to surface pixels, and from there to world
 * units when it is to be filled under the world matrix. Null means that there is no outline and
 * lets the caller do something else. An empty list means that the budget refused the work, and the
 * stroke then counts as done with nothing drawn.
 */
import { flattenSegments, type Polyline } from "../geometry/flattenSegments.ts"
import { inv, mapPoint, type Matrix, type Point } from "../geometry/Matrix.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import type { PathTarget } from "../geometry/PathTarget.ts"
import type { PlusPen } from "../plus-objects/PlusPen.ts"
import { inPlusWorld, plusWorldMatrix } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { SurfacePaint } from "../surface/DrawingSurface.ts"
import { customCapOutline } from "./customCaps.ts"
import { MOST_DASHES } from "./cutPlusDashes.ts"
import { CAP, framePen, JOIN, penFrame, type DevicePen } from "./DevicePen.ts"
import { MOST_BANDS, widenFigures } from "./widenFigures.ts"

type BuildPath = (target: PathTarget) => void

/** What a corner of an outline costs, in pixels. */
const CORNER_COST = 110
/** Of a dash with its caps. */
const DASH_CORNERS = 24

/** The outline of a path drawn with a pen, in surface pixels; null where the pen has none. */
export function penOutlineDevice(
  { budget }: ReplayContext,
  pen: PlusPen,
  nib: Matrix | null,
  buildPath: BuildPath,
  device: Matrix
): Point[][] | null {
  const frame = penFrame(device, nib)
  if (!frame) return null
  const path = new PathBuilder()
  path.transform = frame.record
  buildPath(path)
  const devicePen = framePen(pen, frame.unit, nib)
  const figures = flattenSegments(path.segs)
  // The cost is claimed before the widening, which is the expensive part.
  if (!budget.takePixels(outlineCorners(figures, devicePen) * CORNER_COST)) return []
  const hasOwnCap =
    (pen.startCap === CAP.custom && pen.customStartCap) ||
    (pen.endCap === CAP.custom && pen.customEndCap)
  // The custom caps are given the whole width, hence the doubled half.
  const outline = hasOwnCap
    ? customCapOutline(figures, 2 * devicePen.half, devicePen, pen)
    : widenFigures(figures, devicePen)
  // Without a nib the outline is already in surface pixels.
  return nib ? mapPolygons(outline, frame.toDevice) : outline
}

/** About how many corners an outline will have. */
function outlineCorners(figures: readonly Polyline[], pen: DevicePen): number {
  // For example, a line of two points, 100 long, with mitred joins and a dash period of 10 has 2 *
  // 5 + 10 * 24 = 250 corners, which cost 27,500 pixels. A compound list of four numbers makes two
  // bands and doubles that.
  const { half, join, dash, compound } = pen
  const bands = compound ? Math.ceil(compound.length / 2) : 1
  const perPoint = join === JOIN.round ? 8 + 4 * Math.sqrt(half) : 5
  const period = dash?.reduce((sum, length) => sum + length, 0) ?? 0
  const corners = figures.reduce((sum, { pts }) => {
    // The test for a period of 0 keeps undashed pens, and patterns that add up to nothing, from
    // dividing by zero.
    const dashes = period > 0 ? Math.min(MOST_DASHES, lengthOf(pts) / period) : 0
    return sum + (pts.length / 2) * perPoint + dashes * DASH_CORNERS
  }, 0)
  return corners * Math.min(MOST_BANDS, bands)
}

function lengthOf(pts: readonly number[]): number {
  let length = 0
  for (let i = 2; i < pts.length; i += 2) {
    length += Math.hypot(pts[i]! - pts[i - 2]!, pts[i + 1]! - pts[i - 1]!)
  }
  return length
}

/** The same in world units. */
export function penOutlineWorld(
  rCtx: ReplayContext,
  pen: PlusPen,
  nib: Matrix | null,
  buildPath: BuildPath
): Point[][] | null {
  const device = plusWorldMatrix(rCtx)
  // A world matrix without an inverse gives null here, and so no outline.
  const back = inv(device)
  const outline = back && penOutlineDevice(rCtx, pen, nib, buildPath, device)
  return outline && mapPolygons(outline, back)
}

/** Strokes by filling the outline. False when there is none. */
export function fillPenOutline(
  rCtx: ReplayContext,
  pen: PlusPen,
  nib: Matrix | null,
  paint: SurfacePaint,
  buildPath: BuildPath
): boolean {
  const outline = penOutlineWorld(rCtx, pen, nib, buildPath)
  if (!outline) return false
  const { ctx } = rCtx
  inPlusWorld(rCtx, () => {
    ctx.fillStyle = paint
    ctx.beginPath()
    // All polygons go into one path with a single nonzero fill, so that a translucent paint does
    // not get darker where they overlap.
    for (const polygon of outline) {
      for (const [index, { x, y }] of polygon.entries()) {
        if (index === 0) ctx.moveTo(x, y)
        else ctx.lineTo(x, y)
      }
      ctx.closePath()
    }
    ctx.fill("nonzero")
  })
  return true
}

function mapPolygons(polygons: readonly (readonly Point[])[], m: Matrix): Point[][] {
  return polygons.map((polygon) => polygon.map(({ x, y }) => mapPoint(m, x, y)))
}

/**
 * Polygons as closed polylines, with x and y in turn in one flat list.
 */
export function polylinesOf(polygons: readonly (readonly Point[])[]): Polyline[] {
  return polygons.map((polygon) => ({ pts: polygon.flatMap(({ x, y }) => [x, y]), closed: true }))
}
