/*
 * Adds a label to a line of a diagram, or glues one end of such a line to another box. What
 * belongs to which diagram is read from the shapes' names, which `parseDiagramName` takes apart
 * and `diagramName` puts together. Both handlers look everything up in the current document and
 * throw before any command is made if the line or its boxes don't fit. Commands for a shape that
 * is still to be added are worked out on a trial document in which it exists.
 */
import { runCommands, type ShapeNode } from "#engines/presentation/index.ts"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import {
  diagramName,
  type DiagramPart,
  parseDiagramName
} from "#shared/records/presentations/diagramNames.ts"
import { type Box, pointAlong, type Side, sideAt } from "../../diagram-router/routeGeometry.ts"
import { edgeRoute } from "../diagrams/edgeRoute.ts"
import { labelLook } from "../diagrams/labelLook.ts"
import { extentOf } from "../diagrams/meetBoxes.ts"
import { edgeCommands } from "../diagrams/moveWithDiagrams.ts"
import { planDiagrams } from "../diagrams/planDiagrams.ts"
import { readDiagrams } from "../diagrams/readDiagrams.ts"
import { placesOf } from "../places/placesOf.ts"
import { PresentationEditorSessionError } from "../PresentationEditorSessionError.ts"
import { elementIdOf, findShape, requireShape, requireSlide, requireText } from "../targets.ts"
import { formatText } from "./formatText.ts"
import type { IntentHandlers } from "./IntentHandler.ts"
import { withFittedText } from "./withFittedText.ts"

/** In EMU, before it is fitted to its words. */
const LABEL = { width: 571_500, height: 285_750 }

export const diagramHandlers: IntentHandlers<"diagram.addLabel" | "diagram.reconnect"> = {
  async "diagram.addLabel"(context, { slideId, elementId }) {
    const { document } = context
    const slide = requireSlide(document, slideId)
    const { shape } = requireShape(document, { slideId, elementId })
    const { diagramId, number } = requireEdge(shape)
    // Edges are matched by identity, so the diagrams must be read from the same document that
    // `shape` came from.
    const diagram = readDiagrams(slide.shapes).find(({ id }) => id === diagramId)
    const edge = diagram?.edges.find((one) => one.shape === shape)
    const frame = placesOf(document, slide).get(shape)?.transform
    if (!diagram || !edge || !frame) throw new Error("This line has lost a box.")
    if (edge.label) throw new Error("This line has a label already.")
    // The label is centred halfway along the drawn route, not between the line's ends. For a
    // middle at x = 1,000,000 its left edge is 1,000,000 - 571,500 / 2 = 714,250.
    const middle = pointAlong(edgeRoute(shape, frame), 0.5)
    const add = {
      kind: "addTextBox",
      slideHandle: slide.handle,
      name: diagramName({ diagramId, part: "label", number }),
      offsetX: Math.round(middle.x - LABEL.width / 2),
      offsetY: Math.round(middle.y - LABEL.height / 2),
      ...LABEL
    } as const
    // The new box has a handle only once it has been added, so it is added to a trial document and
    // picked up as the last shape of the slide.
    const added = runCommands(document, [add])
    const target = {
      slideId,
      elementId: elementIdOf(slideId, requireSlide(added, slideId).shapes.at(-1)!)
    }
    const { handle } = requireShape(added, target)
    const { fill, patch } = labelLook(diagram)
    const look = [
      { kind: "setShapeFill", handle, fill },
      { kind: "setTextFrame", handle, frame: { anchor: "middle", wraps: false } },
      ...formatText(added, [requireText(added, target)], { align: "center", patch })
    ] as const
    // `add` comes first, since the other commands use the handle of the box it makes.
    return [add, ...(await withFittedText({ ...context, document: added }, target, look))]
  },
  async "diagram.reconnect"(context, { target, end, nodeElementId, point }) {
    const { document } = context
    const slide = requireSlide(document, target.slideId)
    const { shape, handle } = requireShape(document, target)
    const edge = requireEdge(shape)
    const node = findShape(document, { slideId: target.slideId, elementId: nodeElementId })
    const frame = node && placesOf(document, slide).get(node)?.transform
    if (!node || !frame) {
      throw new PresentationEditorSessionError(
        "stale-shape-target",
        "The shape the line glues to no longer exists."
      )
    }
    // A node's key means something just within its own diagram, so boxes of other diagrams and
    // shapes that are no nodes are refused.
    const part = parseDiagramName(node.name)
    if (part?.part !== "node" || part.diagramId !== edge.diagramId) {
      throw new Error("The line belongs to another diagram.")
    }
    const reconnected = { edge: shape, end, key: part.key, side: sideNear(point, extentOf(frame)) }
    // The name in the document still holds the old node, so the planner is told of the new end
    // separately. No box has moved, hence the empty map.
    const planned = await planDiagrams(context, slide, { moved: new Map(), reconnected })
    // Replaces the key at the glued end and keeps the diagram, the number and the other end.
    const name = diagramName({ ...edge, [end]: part.key })
    return [{ kind: "setShapeName", handle, name }, ...planned.flatMap(edgeCommands)]
  }
}

type EdgePart = Extract<DiagramPart, { readonly part: "edge" }>

function requireEdge({ name }: ShapeNode): EdgePart {
  const part = parseDiagramName(name)
  if (part?.part === "edge") return part
  throw new Error("This is no line of a diagram.")
}

/** Who lets a line go near the middle of a box leaves its side to us. */
function sideNear({ x, y }: SlidePoint, box: Box): Side | undefined {
  // The middle is half the width and half the height of the box. In a box 400 wide and 200 high at
  // 0, 0 it spans x from 100 to 300 and y from 50 to 150; a point right on that border still
  // chooses a side.
  const isMiddle =
    Math.abs(x - box.x - box.width / 2) < box.width / 4 &&
    Math.abs(y - box.y - box.height / 2) < box.height / 4
  return isMiddle ? undefined : sideAt({ x, y }, box)
}
