/*
 * Tells for each drawing of a slide how lines and diagrams concern it. `describeLines` looks
 * through the whole slide once, and returns a function that is then asked for one element at a
 * time with its place on the slide. Connectors answer with their ends and what those are glued to,
 * other drawings with the sites where lines can hang and their part in a diagram.
 */
import {
  type ComputedElement,
  flattenSourceShapeTree,
  type ShapeNode,
  type SourceTransform
} from "#engines/presentation/index.ts"
import type {
  DiagramPartState,
  ElementState
} from "#shared/records/presentations/PresentationState.ts"
import { edgeRoute } from "../diagrams/edgeRoute.ts"
import { inPixels } from "../diagrams/meetBoxes.ts"
import { type Diagram, readDiagrams } from "../diagrams/readDiagrams.ts"
import { connectionSitesOf } from "../places/connectionSites.ts"
import { lineEndsOf } from "../places/lineEnds.ts"
import { elementIdOf } from "../targets.ts"

/**
 * All of these are optional, so that a caller can spread the result into an element's state.
 */
type LineState = Pick<ElementState, "connectionSites" | "lineEnds" | "lineConnections" | "diagram">

/** For all drawings of a slide: how lines hang on them, or what they hang on as lines. */
export function describeLines(
  slideId: string,
  elements: readonly ComputedElement[]
): (element: ComputedElement, transform: SourceTransform | undefined) => LineState {
  const shapes = elements.map(({ sourceNode }): ShapeNode => sourceNode)
  const parts = new Map(readDiagrams(shapes).flatMap((diagram) => describeParts(slideId, diagram)))
  // Groups are flattened for this, so a line can be glued to something inside a group. The keys
  // are the ids by which connections name shapes in the file.
  const elementIds = new Map(
    flattenSourceShapeTree(shapes).map((shape) => [shape.nodeId, elementIdOf(slideId, shape)])
  )
  // Without a place nothing can be said about ends or sites, so the result is empty.
  return (element, transform) => {
    if (!transform) return {}
    if (element.kind === "connector") return projectConnector(element, transform, elementIds)
    const connectionSites = connectionSitesOf(element, transform).map(inPixels)
    const diagram = parts.get(element.sourceNode)?.(transform)
    return {
      ...(connectionSites.length > 0 && { connectionSites }),
      ...(diagram && { diagram })
    }
  }
}

type Connector = Extract<ComputedElement, { readonly kind: "connector" }>

/** Those of other kinds turn corners, and nobody can say where from their ends alone. */
const STRAIGHT: ReadonlySet<string> = new Set(["line", "straightConnector1"])

function projectConnector(
  { geometry, sourceNode: { connection } }: Connector,
  transform: SourceTransform,
  elementIds: ReadonlyMap<string | undefined, string>
): LineState {
  // No geometry counts as a straight line; a custom geometry does not.
  const isStraight = !geometry || ("preset" in geometry && STRAIGHT.has(geometry.preset))
  // The ends are told for unturned lines only. A turned one gets neither ends nor connections.
  if (!isStraight || transform.rotation) return {}
  const { start, end } = lineEndsOf(transform)
  // An end that is not glued, or whose shape is not on the slide, becomes null and is then left
  // out, while the other end is kept.
  const [from, to] = [connection?.start, connection?.end].map((glued) => {
    // What it was glued to may have been deleted by another program.
    const elementId = glued && elementIds.get(glued.shapeId)
    return elementId === undefined ? null : { elementId, siteIndex: glued!.connectionSiteIndex }
  })
  return {
    lineEnds: { start: inPixels(start), end: inPixels(end) },
    lineConnections: { ...(from && { start: from }), ...(to && { end: to }) }
  }
}

/**
 * Takes the transform late, because an edge's ends depend on where it lies, which is known only
 * when its element is projected.
 */
type DescribePart = (transform: SourceTransform) => DiagramPartState | undefined

const describeParts = (
  slideId: string,
  { id: diagramId, nodes, edges }: Diagram
): readonly [ShapeNode, DescribePart][] => [
  ...Array.from(nodes.values(), (shape): [ShapeNode, DescribePart] => [
    shape,
    () => ({ part: "node", diagramId })
  ]),
  ...edges.map(({ shape, from, to, label }): [ShapeNode, DescribePart] => {
    // Relies on `readDiagrams` giving edges whose two keys are both among the diagram's nodes.
    const idOf = (key: string) => elementIdOf(slideId, nodes.get(key)!)
    const boxes = [idOf(from), idOf(to)] as const
    const labelId = label ? elementIdOf(slideId, label) : null
    return [
      shape,
      (transform) => {
        const route = edgeRoute(shape, transform).map(inPixels)
        // A route of one point has that point as both ends; an empty one leaves the edge without a
        // diagram part.
        const [start, end] = [route[0], route.at(-1)]
        if (!start || !end) return undefined
        return { part: "edge", diagramId, ends: { start, end }, boxes, label: labelId }
      }
    ]
  })
]
