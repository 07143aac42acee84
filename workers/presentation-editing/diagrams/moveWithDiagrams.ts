/*
 * Turns a move of shapes into editor commands that also redraw the affected diagram lines and
 * place their labels. The moves themselves come first; the frames they lead to go to the planner,
 * and each planned line becomes up to two commands, one for its geometry and one for its label.
 * Everything is computed from the document as it is before any of these commands is applied.
 */
import type {
  EditorCommand,
  PptxSourceModel,
  ShapeNode,
  SourceHandle,
  SourceTransform
} from "#engines/presentation/index.ts"
import type { Route } from "../../diagram-router/routeGeometry.ts"
import { moveShapes, type ShapeMove } from "../places/moveShapes.ts"
import { placesOf } from "../places/placesOf.ts"
import { presentationPixelsToEmu } from "../units.ts"
import { type DiagramContext, planDiagrams, type PlannedEdge } from "./planDiagrams.ts"

type Slide = PptxSourceModel["slides"][number]

/** Moves shapes of one slide, and takes along all lines that belong to them, glued ones and those of diagrams. */
export async function moveWithDiagrams(
  context: DiagramContext,
  slide: Slide,
  moves: readonly ShapeMove[]
): Promise<readonly EditorCommand[]> {
  const commands = moveShapes(context.document, slide, moves)
  const moved = movedFrames(context.document, slide, moves)
  const planned = await planDiagrams(context, slide, { moved })
  return [...commands, ...planned.flatMap(edgeCommands)]
}

/** Where drawings will lie. */
export function movedFrames(
  document: PptxSourceModel,
  slide: Slide,
  moves: readonly ShapeMove[]
): ReadonlyMap<ShapeNode, SourceTransform> {
  const places = placesOf(document, slide)
  return new Map(
    moves.flatMap(({ shape, handle: _handle, ...frame }) => {
      const place = places.get(shape)
      // What the move states replaces the old values, and the rest, such as a rotation it leaves
      // out, stays. A shape without a known place is skipped.
      return place ? [[shape, { ...place.transform, ...frame }] as const] : []
    })
  )
}

/** Draws a line and puts its label where they were planned. */
export function edgeCommands({ edge, route, label }: PlannedEdge): readonly EditorCommand[] {
  const { handle } = edge.shape
  const line = handle && route ? polylineGeometry(handle, route) : undefined
  const labelHandle = label?.shape.handle
  if (!label || !labelHandle) return line ? [line] : []
  const { width, height } = label.frame
  // The planned point is the label's middle in slide units, while its size is in EMU. For a middle
  // at x 480 and a width of 914,400 this gives 4,572,000 - 457,200 = 4,114,800.
  const place = {
    offsetX: Math.round(presentationPixelsToEmu(label.to.x) - width / 2),
    offsetY: Math.round(presentationPixelsToEmu(label.to.y) - height / 2)
  }
  const move = { kind: "setShapeTransform", handle: labelHandle, ...place, width, height } as const
  return line ? [line, move] : [move]
}

/** Undefined for a line without any length. */
function polylineGeometry(handle: SourceHandle, route: Route): EditorCommand | undefined {
  const [xs, ys] = [
    route.map(({ x }) => presentationPixelsToEmu(x)),
    route.map(({ y }) => presentationPixelsToEmu(y))
  ]
  const [offsetX, offsetY] = [Math.min(...xs), Math.min(...ys)]
  const [width, height] = [Math.max(...xs) - offsetX, Math.max(...ys) - offsetY]
  // The smallest of no numbers is Infinity, so an empty route needs its own check. A line that is
  // flat in one direction only is still drawn.
  if (route.length === 0 || (width === 0 && height === 0)) return undefined
  // Path points count from the top left corner of the shape's new frame, not from that of the
  // slide.
  const commands = xs.map((x, place) => ({
    kind: place === 0 ? ("moveTo" as const) : ("lineTo" as const),
    x: x - offsetX,
    y: ys[place]! - offsetY
  }))
  const paths = [{ width, height, commands }]
  return { kind: "setShapeGeometry", handle, offsetX, offsetY, width, height, paths }
}
