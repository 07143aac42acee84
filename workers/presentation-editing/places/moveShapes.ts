/*
 * Turns moves of shapes into editor commands, without changing the document itself. The moves are
 * first noted by the id of each shape they carry, nested ones included. From this the boxes after
 * the move are worked out, and then the lines of the slide are gone through: a line is released,
 * carried along or led to its new ends. Lengths are those of the slide until a place's "written"
 * turns them into what the command needs.
 */
import {
  type EditorCommand,
  flattenSourceShapeTree,
  type PptxSourceModel,
  type ShapeNode,
  type SourceTransform
} from "#engines/presentation/index.ts"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import { type Box, rotatedExtent } from "../../diagram-router/routeGeometry.ts"
import { contentsOf, type HeldShape, isChangeable } from "../targets.ts"
import { presentationAngleToDegrees } from "../units.ts"
import { connectionSitesOf } from "./connectionSites.ts"
import { lineEndsOf, movedPoint } from "./lineEnds.ts"
import { fitElbow, placeLine } from "./placeLine.ts"
import { type Place, placesOf } from "./placesOf.ts"

/** Where a shape is to lie on the slide. What isn't said of its turn stays. */
export interface ShapeMove
  extends
    HeldShape,
    Pick<SourceTransform, "offsetX" | "offsetY" | "width" | "height" | "rotation"> {}

type Connector = Extract<ShapeNode, { readonly kind: "connector" }>
type ConnectionEnd = NonNullable<NonNullable<Connector["connection"]>["start"]>

/**
 * Shapes within a moved group share the Move of that group, so "shape" tells whether something
 * moves by itself or is carried.
 */
interface Move {
  /** What moves, alone or with all that lies in it. */
  readonly shape: ShapeNode
  readonly before: SourceTransform
  readonly after: SourceTransform
}

const ENDS = ["start", "end"] as const

/** Moves, resizes and turns shapes of one slide, and takes along the lines that are glued to them. */
export function moveShapes(
  document: PptxSourceModel,
  slide: PptxSourceModel["slides"][number],
  moves: readonly ShapeMove[]
): readonly EditorCommand[] {
  const places = placesOf(document, slide)
  const inGroups = contentsOf(moves)
  // What lies in a moved group goes with it.
  const own = moves.filter(({ shape }) => !inGroups.has(shape))
  const movedIds = new Map<string, Move>()
  // Fields that a move doesn't name, flips among them, are kept from the present place. One shape
  // without a place makes the whole call throw, so no part of the moves is returned.
  const commands = own.map(({ shape, handle, ...transform }): EditorCommand => {
    const place = places.get(shape)
    if (!place) throw new Error("This shape can't be moved.")
    const move = { shape, before: place.transform, after: { ...place.transform, ...transform } }
    for (const { nodeId } of flattenSourceShapeTree([shape])) {
      if (nodeId !== undefined) movedIds.set(nodeId, move)
    }
    return { kind: "setShapeTransform", handle, ...place.written(move.after) }
  })
  const moved = new Set(own.map(({ shape }) => shape))
  // Needs the complete movedIds, and so comes after the commands are made.
  const boxes = boxesAfter(places, movedIds)
  const lines = flattenSourceShapeTree(slide.shapes).flatMap((line) => {
    const place = places.get(line)
    // Lines in a moved group need no command of their own, as the group takes them along.
    if (line.kind !== "connector" || !place || inGroups.has(line) || !isChangeable(line)) return []
    const glued = ENDS.flatMap((end) => line.connection?.[end]?.shapeId ?? [])
    // The line was moved and nothing it is glued to was. A line that isn't glued counts here too,
    // and releaseLine then has nothing to do.
    const isAlone = moved.has(line) && !glued.some((id) => movedIds.has(id))
    if (isAlone) return releaseLine(line)
    // When everything it is glued to moves as well, the line's own transform is enough. If just
    // one of two shapes moves with it, the line follows its ends instead.
    const isCarried = moved.has(line) && glued.every((id) => movedIds.has(id))
    return isCarried ? [] : followLine(line, place, movedIds, boxes)
  })
  // The lines come last: one that was moved and also follows a shape gets its final place after
  // its own transform.
  return [...commands, ...lines]
}

/** Who drags a line away takes it off what it was glued to. */
const releaseLine = ({ handle, connection }: Connector): readonly EditorCommand[] =>
  handle && (connection?.start || connection?.end)
    ? [{ kind: "setConnectorConnection", handle, start: null, end: null }]
    : []

function followLine(
  { handle, connection, geometry }: Connector,
  place: Place,
  moved: ReadonlyMap<string, Move>,
  boxes: ReadonlyMap<string, Box>
): readonly EditorCommand[] {
  // Taken from the place before the move, even if the line itself is among the moved shapes. An
  // end whose shape stays therefore remains where it was.
  const before = lineEndsOf(place.transform)
  const follow = (end: "start" | "end"): SlidePoint => {
    const glued = connection?.[end]
    const move = moved.get(glued?.shapeId ?? "")
    return glued && move ? followSite(before[end], glued, move) : before[end]
  }
  const isGlued = ENDS.some((end) => moved.has(connection?.[end]?.shapeId ?? ""))
  if (!handle || !isGlued) return []
  const ends = { start: follow("start"), end: follow("end") }
  // The boxes are those after the move, to match the new ends. A shape that didn't move has to be
  // gone around too.
  const elbow = fitElbow(geometry, place.transform.rotation, ends, {
    start: boxes.get(connection?.start?.shapeId ?? ""),
    end: boxes.get(connection?.end?.shapeId ?? "")
  })
  if (!elbow) return [placeLine(handle, place, ends)]
  // Frame and geometry belong together, since the adjust values are shares of just this frame.
  return [
    placeLine(handle, place, ends, elbow.frame),
    { kind: "setShapePresetGeometry", handle, geometry: elbow.geometry }
  ]
}

/** What each shape takes of the slide once all has moved, by its id. */
export function boxesAfter(
  places: ReadonlyMap<ShapeNode, Place>,
  moved: ReadonlyMap<string, Move> = new Map()
): ReadonlyMap<string, Box> {
  return new Map(
    Array.from(places, ([shape, { transform }]): [string, Box] => {
      const id = shape.nodeId ?? ""
      const move = moved.get(id)
      const {
        offsetX: x,
        offsetY: y,
        width,
        height,
        rotation = 0
      } = move?.shape === shape ? move.after : transform
      // The upright box around a turned shape: one of 200 by 100 that is turned by 90 degrees
      // takes 100 by 200 around the same centre.
      const box = rotatedExtent({ x, y, width, height }, presentationAngleToDegrees(rotation))
      // A shape that moves by itself has its new transform in the box already. For one in a moved
      // group the box is still the old one and has to be carried.
      return [id, move && move.shape !== shape ? carriedBox(box, move) : box]
    })
  )
}

/** Of something in a moved group. */
function carriedBox({ x, y, width, height }: Box, { before, after }: Move): Box {
  // Carries the four corners and draws an upright box around them again. If the group is turned by
  // 45 degrees, a box of 100 by 100 becomes about 141 by 141.
  const corners = [x, x + width].flatMap((left) =>
    [y, y + height].map((top) => movedPoint({ x: left, y: top }, before, after))
  )
  const [xs, ys] = [corners.map((corner) => corner.x), corners.map((corner) => corner.y)]
  const [left, top] = [Math.min(...xs), Math.min(...ys)]
  return { x: left, y: top, width: Math.max(...xs) - left, height: Math.max(...ys) - top }
}

/** Sites don't all keep their share of a box that is resized: the tip of an arrow has a length of its own. */
function followSite(
  point: SlidePoint,
  { shapeId, connectionSiteIndex }: ConnectionEnd,
  { shape, before, after }: Move
): SlidePoint {
  // Keeps the point's share of the frame, which is right for most of what scales and is the answer
  // where nothing better is known.
  const next = movedPoint(point, before, after)
  // The line is glued to something inside of the moved group, whose sites can't be had from the
  // frame of the group.
  if (shape.nodeId !== shapeId) return next
  // Either is undefined if the shape has no site of that index, as with a drawn outline.
  const [from, to] = [before, after].map(
    (frame) => connectionSitesOf(shape, frame)[connectionSiteIndex]
  )
  if (!from || !to) return next
  // Adds how far the real site is from where scaling would put it. If an arrow grows from 384 to
  // 768 with a site at 336, scaling gives 672 but the site is at 720, so 48 is added. An end that
  // lay a little beside its site isn't pulled onto it.
  const carried = movedPoint(from, before, after)
  return { x: next.x + to.x - carried.x, y: next.y + to.y - carried.y }
}
