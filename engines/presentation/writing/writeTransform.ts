/*
 * Writes the position, size, rotation and flips of a drawing into its `xfrm` element.
 * writeTransform first has transformElementOf find or create that element at the place where this
 * kind of drawing keeps it, then sets attributes on it and on its `off` and `ext` children. New
 * elements go in by an order list, as the schema fixes the sequence of siblings.
 */
import {
  type ChildOrder,
  drawingName,
  type EditableElement,
  ensureChildInOrder,
  siblingName
} from "../../office-files/index.ts"
import type { SourceTransform } from "../reading/paint/SourceTransform.ts"
import { IN_SHAPE_PROPERTIES, shapePropertiesOf } from "./shapeProperties.ts"

const IN_FRAME: ChildOrder = ["nvGraphicFramePr", "xfrm", "graphic"]
const IN_TRANSFORM: ChildOrder = ["off", "ext", "chOff", "chExt"]

/** Where a drawing lies. The space of a group's children stays. */
export function writeTransform(drawing: EditableElement, transform: SourceTransform): void {
  const { offsetX, offsetY, width, height, rotation, flipHorizontal, flipVertical } = transform
  const element = transformElementOf(drawing)
  // A rotation of 0 is written as "0", and only an absent one passes undefined. A flip that is
  // false passes undefined as well, not "0".
  element.set("rot", rotation === undefined ? undefined : `${rotation}`)
  element.set("flipH", flipHorizontal ? "1" : undefined)
  element.set("flipV", flipVertical ? "1" : undefined)
  const offset = ensureChildInOrder(element, drawingName(element, "off"), IN_TRANSFORM)
  offset.set("x", `${offsetX}`)
  offset.set("y", `${offsetY}`)
  const extent = ensureChildInOrder(element, drawingName(element, "ext"), IN_TRANSFORM)
  extent.set("cx", `${width}`)
  extent.set("cy", `${height}`)
}

/** Tables and charts have theirs beside the rest, other drawings among their properties. */
function transformElementOf(drawing: EditableElement): EditableElement {
  if (drawing.local === "graphicFrame") {
    return ensureChildInOrder(drawing, siblingName(drawing, "xfrm"), IN_FRAME)
  }
  // A group is only asked for its `grpSpPr`: without one the error below ends the call before
  // anything is written.
  const properties =
    drawing.local === "grpSp" ? drawing.child("grpSpPr") : shapePropertiesOf(drawing)
  if (!properties) throw new Error(`${drawing.name} has no properties`)
  return ensureChildInOrder(properties, drawingName(properties, "xfrm"), IN_SHAPE_PROPERTIES)
}
