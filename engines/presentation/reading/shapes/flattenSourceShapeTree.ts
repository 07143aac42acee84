import type { ShapeNode } from "./ShapeNode.ts"

/** The drawings with all that lies in groups: a group stands before its children. */
export function flattenSourceShapeTree(shapes: readonly ShapeNode[]): ShapeNode[] {
  return shapes.flatMap((shape) =>
    shape.kind === "group" ? [shape, ...flattenSourceShapeTree(shape.children)] : [shape]
  )
}
