import {
  type ChildOrder,
  type EditableElement,
  ensureChildInOrder,
  siblingName
} from "../../office-files/index.ts"
import { FILL_NAMES } from "./writeFill.ts"

const IN_DRAWING: ChildOrder = [
  "nvSpPr",
  "nvPicPr",
  "nvCxnSpPr",
  "blipFill",
  "spPr",
  "style",
  "txBody",
  "extLst"
]

/** Of an `a:spPr` and of what a group has in its place. */
export const IN_SHAPE_PROPERTIES: ChildOrder = [
  "xfrm",
  "custGeom",
  "prstGeom",
  ...FILL_NAMES,
  "ln",
  "effectLst",
  "effectDag",
  "scene3d",
  "sp3d",
  "extLst"
]

/** Where place, geometry and paint of a shape, a picture or a line stand. */
export const shapePropertiesOf = (drawing: EditableElement): EditableElement =>
  ensureChildInOrder(drawing, siblingName(drawing, "spPr"), IN_DRAWING)
