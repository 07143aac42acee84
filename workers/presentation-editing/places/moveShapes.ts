import {
  type EditorCommand,
  flattenSourceShapeTree,
  type PptxSourceModel,
  type ShapeNode,
  type SourceTransform
} from "#engines/presentation/index.ts"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { HeldShape } from "../targets.ts"
import { lineEndsOf, lineFrameOf, movedPoint } from "./lineEnds.ts"
import { type Place, placesOf } from "./placesOf.ts"

/** Where a shape is to lie on the slide. What isn't said of its turn stays. */
export interface ShapeMove
  extends
    HeldShape,
    Pick<SourceTransform, "offsetX" | "offsetY" | "width" | "height" | "rotation"> {}

type Connector = Extract<ShapeNode, { readonly kind: "connector" }>

interface Move {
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
  const inGroups = new Set(
    moves.flatMap(({ shape }) => flattenSourceShapeTree([shape]).filter((one) => one !== shape))
  )
  // What lies in a moved group goes with it.
  const own = moves.filter(({ shape }) => !inGroups.has(shape))
  const movedIds = new Map<string, Move>()
  const commands = own.map(({ shape, handle, ...transform }): EditorCommand => {
    const place = places.get(shape)
    if (!place) throw new Error("This shape can't be moved.")
    const move = { before: place.transform, after: { ...place.transform, ...transform } }
    for (const { nodeId } of flattenSourceShapeTree([shape])) {
      if (nodeId !== undefined) movedIds.set(nodeId, move)
    }
    return { kind: "setShapeTransform", handle, ...place.written(move.after) }
  })
  const moved = new Set(own.map(({ shape }) => shape))
  const lines = flattenSourceShapeTree(slide.shapes).flatMap((line) => {
    const place = places.get(line)
    if (line.kind !== "connector" || !place || inGroups.has(line)) return []
    const glued = ENDS.flatMap((end) => line.connection?.[end]?.shapeId ?? [])
    const isAlone = moved.has(line) && !glued.some((id) => movedIds.has(id))
    if (isAlone) return releaseLine(line)
    const isCarried = moved.has(line) && glued.every((id) => movedIds.has(id))
    return isCarried ? [] : followLine(line, place, movedIds)
  })
  return [...commands, ...lines]
}

/** Who drags a line away takes it off what it was glued to. */
const releaseLine = ({ handle, connection }: Connector): readonly EditorCommand[] =>
  handle && (connection?.start || connection?.end)
    ? [{ kind: "setConnectorConnection", handle, start: null, end: null }]
    : []

function followLine(
  { handle, connection }: Connector,
  { transform, written }: Place,
  moved: ReadonlyMap<string, Move>
): readonly EditorCommand[] {
  const [start, end] = ENDS.map((name) => moved.get(connection?.[name]?.shapeId ?? ""))
  if (!handle || (!start && !end)) return []
  const follow = (point: SlidePoint, move: Move | undefined): SlidePoint =>
    move ? movedPoint(point, move.before, move.after) : point
  const ends = lineEndsOf(transform)
  const { flipHorizontal, flipVertical, ...frame } = lineFrameOf(
    { start: follow(ends.start, start), end: follow(ends.end, end) },
    transform.rotation
  )
  return [
    {
      kind: "setShapeTransform",
      handle,
      ...written({ ...transform, ...frame }),
      flipHorizontal,
      flipVertical
    }
  ]
}
