import type { EditableElement, PartPath } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { flattenSourceShapeTree } from "../reading/shapes/flattenSourceShapeTree.ts"
import type { ShapeNode } from "../reading/shapes/ShapeNode.ts"
import { drawingsIn, locateDrawing } from "../writing/locate.ts"
import { findDrawingPart, findShapeNodeBySourceHandle } from "./model/findShape.ts"

/** Several drawings of one part that change their place together, as the part's path. Refuses other kinds. */
export function requireShapes(
  source: PptxSourceModel,
  handles: readonly SourceHandle[],
  kinds: readonly ShapeNode["kind"][]
): PartPath {
  const [first] = handles
  if (!first) throw new Error("there is no shape to change")
  for (const handle of handles) {
    const shape = findShapeNodeBySourceHandle(source, handle)
    if (!shape || handle.partPath !== first.partPath) {
      throw new Error(`shape '${handle.nodeId}' was not found among the others`)
    }
    if (!kinds.includes(shape.kind)) throw new Error(`shape kind '${shape.kind}' is not supported`)
  }
  return first.partPath
}

/** Whether a line and what it is glued to would be parted: one of them is among the drawings, the other isn't. */
export function partsGluedLines(
  source: PptxSourceModel,
  handles: readonly SourceHandle[]
): boolean {
  const ids = new Set(handles.map(({ nodeId }) => nodeId))
  const shapes = findDrawingPart(source, handles[0]!.partPath)?.shapes ?? []
  return flattenSourceShapeTree(shapes).some(
    (line) =>
      line.kind === "connector" &&
      [line.connection?.start, line.connection?.end].some(
        (end) => end && ids.has(end.shapeId) !== ids.has(line.nodeId)
      )
  )
}

/** Their elements in drawing order, whatever the order of the handles. They lie beside each other. */
export function locateSiblings(
  root: EditableElement,
  handles: readonly SourceHandle[]
): readonly EditableElement[] {
  const found = new Set(handles.map((handle) => locateDrawing(root, handle)))
  const [first] = found
  const siblings = drawingsIn(first!.parent!).filter((drawing) => found.has(drawing))
  if (found.size !== handles.length) throw new Error("shape handles must be unique")
  if (siblings.length === handles.length) return siblings
  throw new Error("shapes of different groups can't change their place together")
}

/** The same without anything between them. */
export function locateNeighbours(
  root: EditableElement,
  handles: readonly SourceHandle[]
): readonly EditableElement[] {
  const siblings = locateSiblings(root, handles)
  const all = drawingsIn(siblings[0]!.parent!)
  const start = all.indexOf(siblings[0]!)
  if (siblings.every((drawing, place) => drawing === all[start + place])) return siblings
  throw new Error("moved shapes must be consecutive")
}

/** Below that drawing, or over all that is there. */
export function insertBlock(
  destination: EditableElement,
  moved: readonly EditableElement[],
  before: EditableElement | undefined
): void {
  if (before && (before.parent !== destination || moved.includes(before))) {
    throw new Error("the shape to stand before is not at the destination")
  }
  const next = before ?? destination.child("extLst") ?? null
  for (const drawing of moved) destination.insert(drawing, next)
}
