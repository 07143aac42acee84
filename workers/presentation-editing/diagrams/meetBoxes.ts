/*
 * Works out where a line touches the boxes at its two ends, and a point outside each box through
 * which it leaves or arrives. Each box is reduced to the upright extent it takes of the slide,
 * which gives the side; the drawing itself then decides the exact point, as a diamond doesn't fill
 * its extent. Frames come in EMU, while extents, routes and results are in slide units.
 */
import type { ShapeNode, SourceTransform } from "#engines/presentation/index.ts"
import {
  type Box,
  type Point,
  type Route,
  type RouteEnd,
  rotatedExtent,
  type Side,
  sideAt
} from "../../diagram-router/routeGeometry.ts"
import { connectionSitesOf } from "../places/connectionSites.ts"
import { boundsOf, presentationAngleToDegrees, presentationEmuToPixels } from "../units.ts"

export interface PlacedNode {
  readonly shape: ShapeNode
  /** Where it lies in the file. */
  readonly frame: SourceTransform
}

/** What a drawing takes of the slide, in slide units. */
export const extentOf = (frame: SourceTransform): Box =>
  rotatedExtent(boundsOf(frame), presentationAngleToDegrees(frame.rotation ?? 0))

export const inPixels = ({ x, y }: Point): Point => ({
  x: presentationEmuToPixels(x),
  y: presentationEmuToPixels(y)
})

/** Where a line meets its two boxes: where the found way ends, or else at the sides that face each other. */
export function meetBoxes(
  from: PlacedNode,
  to: PlacedNode,
  found: Route | undefined
): { readonly start: RouteEnd; readonly end: RouteEnd } {
  const [one, other] = [extentOf(from.frame), extentOf(to.frame)]
  const [first, last] = [found?.[0], found?.at(-1)]
  // An empty route has neither point and is treated like none at all.
  if (first && last) {
    return {
      start: meet(from, { side: sideAt(first, one), at: first, distance: 2 }),
      end: meet(to, { side: sideAt(last, other), at: last, distance: 2 })
    }
  }
  const { sides, gap } = facingSides(one, other)
  // The corner lies halfway between them.
  const distance = Math.max(gap / 2, 1)
  // With a gap of 288 between a bottom at y 192 and a top at y 480, the distance is 144 and both
  // outside points lie at y 336, so the line turns once on its way across.
  return {
    start: meet(from, { side: sides[0], at: middleOf(one, sides[0]), distance }),
    end: meet(to, { side: sides[1], at: middleOf(other, sides[1]), distance })
  }
}

interface Meeting {
  readonly side: Side
  /** On that side of what the drawing takes of the slide. */
  readonly at: Point
  readonly distance: number
}

/**
 * The outside point is measured from the extent but keeps the attachment's other coordinate, so
 * the line leaves at a right angle even if the attachment lies further in. A shape without
 * connection sites is met on its extent.
 */
function meet({ shape, frame }: PlacedNode, { side, at, distance }: Meeting): RouteEnd {
  const attachment = isBox(shape, frame) ? at : (nearestSite(shape, frame, at) ?? at)
  const { x, y, width, height } = extentOf(frame)
  const outside = {
    top: { x: attachment.x, y: y - distance },
    right: { x: x + width + distance, y: attachment.y },
    bottom: { x: attachment.x, y: y + height + distance },
    left: { x: x - distance, y: attachment.y }
  }
  return { attachment, outside: outside[side] }
}

const QUARTER_TURN = 5_400_000
const BOXES: ReadonlySet<string> = new Set(["rect", "roundRect", "flowChartProcess"])

/** Lines can end anywhere on its sides. */
function isBox(shape: ShapeNode, { rotation = 0 }: SourceTransform): boolean {
  // At other angles the extent is larger than the drawing, and a point on its side could miss the
  // shape.
  if (rotation % QUARTER_TURN !== 0) return false
  const geometry = shape.kind === "shape" ? shape.geometry : undefined
  return !geometry || ("preset" in geometry && BOXES.has(geometry.preset))
}

function nearestSite(shape: ShapeNode, frame: SourceTransform, to: Point): Point | undefined {
  const sites = connectionSitesOf(shape, frame).map(inPixels)
  const distanceTo = ({ x, y }: Point) => Math.hypot(x - to.x, y - to.y)
  return sites.toSorted((one, other) => distanceTo(one) - distanceTo(other))[0]
}

const middleOf = ({ x, y, width, height }: Box, side: Side): Point =>
  ({
    top: { x: x + width / 2, y },
    right: { x: x + width, y: y + height / 2 },
    bottom: { x: x + width / 2, y: y + height },
    left: { x, y: y + height / 2 }
  })[side]

function facingSides(
  one: Box,
  other: Box
): { readonly sides: readonly [Side, Side]; readonly gap: number } {
  // Gaps are negative where boxes overlap in that direction. The largest one wins, even below
  // zero, so there is always a pair of sides; on a tie the earlier entry stays first.
  const gaps: readonly (readonly [number, Side, Side])[] = [
    [other.x - one.x - one.width, "right", "left"],
    [one.x - other.x - other.width, "left", "right"],
    [other.y - one.y - one.height, "bottom", "top"],
    [one.y - other.y - other.height, "top", "bottom"]
  ]
  const [gap, side, opposite] = gaps.toSorted(([left], [right]) => right - left)[0]!
  return { sides: [side, opposite], gap }
}
