/*
 * Writes a new position, size, rotation and flip into the drawing that a handle names. The drawing
 * is located first, then its transform element is found or created, and last the values are set on
 * it.
 */
import {
  type ChildOrder,
  drawingName,
  type EditableElement,
  ensureChildInOrder,
  siblingName
} from "../../../office-files/index.ts"
import type { ShapeEdits } from "../../editing/edits/shapeEdits.ts"
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import { locateShapeTreeNodeInPart } from "../locateShape.ts"
import type { AppliersOf } from "./Applier.ts"

export const shapeAppliers: AppliersOf<ShapeEdits> = {
  updateShapeTransform(root, { handle, transform }) {
    const drawing = locateShapeTreeNodeInPart(root, handle, "shape transform edit")
    writeTransform(transformElementOf(drawing), transform)
  }
}

/**
 * The schema fixes the order of children, so a new `xfrm` has to go before the geometry, and in a
 * frame between its properties and the graphic.
 */
const PROPERTIES_FIRST: ChildOrder = ["xfrm", "custGeom", "prstGeom"]
const IN_FRAME: ChildOrder = ["nvGraphicFramePr", "xfrm", "graphic"]

/** Tables and charts have theirs beside the rest, other drawings among their properties. */
function transformElementOf(drawing: EditableElement): EditableElement {
  if (drawing.local === "graphicFrame") {
    return ensureChildInOrder(drawing, siblingName(drawing, "xfrm"), IN_FRAME)
  }
  const properties = drawing.child(drawing.local === "grpSp" ? "grpSpPr" : "spPr")
  // Groups name their properties differently from other drawings; without that element there is
  // nowhere to put a transform.
  if (!properties) throw new Error(`writePptx: ${drawing.name} has no properties`)
  return ensureChildInOrder(properties, drawingName(properties, "xfrm"), PROPERTIES_FIRST)
}

function writeTransform(element: EditableElement, transform: SourceTransform): void {
  const { offsetX, offsetY, width, height, rotation, flipHorizontal, flipVertical } = transform
  // Zero is passed on as undefined like a missing rotation, so no `rot` of "0" is written.
  element.set("rot", rotation ? `${rotation}` : undefined)
  element.set("flipH", flipHorizontal ? "1" : undefined)
  element.set("flipV", flipVertical ? "1" : undefined)
  // `chOff` and `chExt` are listed only for the order, as a group has them after these two; their
  // values aren't set here.
  const order: ChildOrder = ["off", "ext", "chOff", "chExt"]
  const offset = ensureChildInOrder(element, drawingName(element, "off"), order)
  offset.set("x", `${offsetX}`)
  offset.set("y", `${offsetY}`)
  const extent = ensureChildInOrder(element, drawingName(element, "ext"), order)
  extent.set("cx", `${width}`)
  extent.set("cy", `${height}`)
}
