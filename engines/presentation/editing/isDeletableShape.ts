import { flattenSourceShapeTree } from "../reading/shapes/flattenSourceShapeTree.ts"
import type { ShapeNode } from "../reading/shapes/ShapeNode.ts"

/** Whether an editor may delete a drawing without breaking another or the file. */
export function isDeletableShape(shape: ShapeNode, slideShapes: readonly ShapeNode[]): boolean {
  return (
    shape.kind !== "smartArt" &&
    shape.kind !== "raw" &&
    shape.handle?.nodeId !== undefined &&
    !isShapeReferencedByConnector(shape, slideShapes) &&
    !(shape.rawSidecars ?? []).some(({ node }) => node.name === "mc:AlternateContent")
  )
}

/** Whether a connector outside the shape is attached to it, or to anything inside it. */
export function isShapeReferencedByConnector(
  shape: ShapeNode,
  slideShapes: readonly ShapeNode[]
): boolean {
  const ids = new Set(flattenSourceShapeTree([shape]).map(({ nodeId }) => nodeId))
  const isInside = (id: string | undefined) => id !== undefined && ids.has(id)
  return flattenSourceShapeTree(slideShapes).some(
    (node) =>
      node.kind === "connector" &&
      !isInside(node.nodeId) &&
      (isInside(node.connection?.start?.shapeId) || isInside(node.connection?.end?.shapeId))
  )
}
