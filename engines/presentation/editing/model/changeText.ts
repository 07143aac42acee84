/*
 * Replaces one text body in the model, be it a shape's own or that of a table cell. The node id of
 * the handle is parsed into the address of an owner, which is then searched for in the handle's
 * part, groups included. Each level is copied only if the text body below it is a new object. The
 * same model comes back when the id can't be parsed, the owner isn't there or has no text, or the
 * change returns its argument.
 */
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { ShapeNode } from "../../reading/shapes/ShapeNode.ts"
import type { TextBody } from "../../reading/text/TextBody.ts"
import { parseTextHandleNodeId, type TextOwner } from "../../reading/text/textHandles.ts"
import { changeDrawingPart } from "./changeShape.ts"

/** The model with the text that a handle of a paragraph or run belongs to changed, sharing all else. */
export function changeTextBody(
  source: PptxSourceModel,
  { partPath, nodeId }: SourceHandle,
  change: (textBody: TextBody) => TextBody
): PptxSourceModel {
  const address = parseTextHandleNodeId(nodeId)
  if (!address) return source
  return changeDrawingPart(source, partPath, (part) => {
    const shapes = changeIn(part.shapes, address.owner, change)
    return shapes === part.shapes ? part : { ...part, shapes }
  })
}

function changeIn(
  shapes: readonly ShapeNode[],
  owner: TextOwner,
  change: (textBody: TextBody) => TextBody
): readonly ShapeNode[] {
  // The whole level is looked through before any group, and only the first match counts. Without
  // one the place is -1, which gives no shape, and the search goes on inside the groups.
  const place = shapes.findIndex((shape) => isOwner(shape, owner))
  const shape = shapes[place]
  if (shape) {
    const changed = changeOwn(shape, owner, change)
    return changed === shape ? shapes : shapes.with(place, changed)
  }
  for (const [index, group] of shapes.entries()) {
    if (group.kind !== "group") continue
    const children = changeIn(group.children, owner, change)
    if (children !== group.children) return shapes.with(index, { ...group, children })
  }
  return shapes
}

function isOwner({ kind, nodeId, handle }: ShapeNode, owner: TextOwner): boolean {
  // A shape without an id is known by its slot alone. One that has an id never matches a slot,
  // even if the number agrees.
  if (owner.kind === "shapeSlot") {
    return kind === "shape" && nodeId === undefined && handle?.orderingSlot === owner.orderingSlot
  }
  return nodeId === owner.nodeId && kind === (owner.kind === "table" ? "table" : "shape")
}

function changeOwn(
  shape: ShapeNode,
  owner: TextOwner,
  change: (textBody: TextBody) => TextBody
): ShapeNode {
  if (shape.kind === "shape" && shape.textBody) {
    const textBody = change(shape.textBody)
    return textBody === shape.textBody ? shape : { ...shape, textBody }
  }
  if (shape.kind !== "table" || owner.kind !== "table") return shape
  const { rows } = shape.table
  const row = rows[owner.rowIndex]
  const cell = row?.cells[owner.cellIndex]
  // An index past the last row or cell ends here, before it could make `with` throw a RangeError.
  if (!row || !cell?.textBody) return shape
  const textBody = change(cell.textBody)
  if (textBody === cell.textBody) return shape
  const cells = row.cells.with(owner.cellIndex, { ...cell, textBody })
  const changedRows = rows.with(owner.rowIndex, { ...row, cells })
  return { ...shape, table: { ...shape.table, rows: changedRows } }
}
