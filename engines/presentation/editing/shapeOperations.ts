/*
 * Changes shapes that a slide has already: their place, look, geometry, name, drawing order and
 * whether they exist. The functions that take an `EditableElement` write into it directly and
 * leave it to their caller to make a new deck of that. `orderShape` and `deleteShapes` take a
 * whole deck instead and return the next one by way of `changeDrawing` or `changePart`.
 */
import { drawingName, type EditableElement, ensureChildInOrder } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../reading/paint/SourceTransform.ts"
import { flattenSourceShapeTree } from "../reading/shapes/flattenSourceShapeTree.ts"
import type { PresetGeometry } from "../reading/shapes/ShapeNode.ts"
import { fitGroups, removeDrawing } from "../writing/fitGroups.ts"
import { drawingsIn, locateDrawings } from "../writing/locate.ts"
import { pruneTiming } from "../writing/pruneTiming.ts"
import { IN_SHAPE_PROPERTIES, shapePropertiesOf } from "../writing/shapeProperties.ts"
import { scaleTable, type TableScaling } from "../writing/tables/tableGrid.ts"
import { type AuthoringFill, writeFill } from "../writing/writeFill.ts"
import {
  keepPathsInProportion,
  type OpenPath,
  openPathsXml,
  presetGeometryXml,
  writeGeometry
} from "../writing/writeGeometry.ts"
import { type OutlinePatch, writeOutline } from "../writing/writeOutline.ts"
import { writeTransform } from "../writing/writeTransform.ts"
import { changeDrawing, changePart } from "./changeDeck.ts"
import { isDeletableShape } from "./isDeletableShape.ts"
import { findDrawingPart, findShapeNodeBySourceHandle } from "./model/findShape.ts"

/** In a group, the frame is one among the group's children. */
export function placeShape(
  drawing: EditableElement,
  transform: SourceTransform,
  scaling?: TableScaling
): void {
  // Has to come before the new transform is written. A path without a size of its own is given the
  // old extent as its measure, and the next line overwrites that extent.
  keepPathsInProportion(drawing, transform)
  writeTransform(drawing, transform)
  if (scaling) scaleTable(drawing, scaling)
  // Groups around the drawing are fitted only if the steps above have really changed it.
  if (!drawing.isUntouched) fitGroups(drawing.parent)
}

export function setShapeFill(drawing: EditableElement, fill: AuthoringFill): void {
  requireKind(drawing, ["sp"], "only shapes have a fill")
  writeFill(shapePropertiesOf(drawing), fill, IN_SHAPE_PROPERTIES, drawingName)
}

export function setShapeOutline(drawing: EditableElement, outline: OutlinePatch): void {
  requireKind(drawing, ["sp", "cxnSp"], "only shapes and lines have an outline")
  const properties = shapePropertiesOf(drawing)
  // A shape may have no `ln` yet, so one is put at its place among the properties before the patch
  // is written into it.
  const name = drawingName(properties, "ln")
  writeOutline(ensureChildInOrder(properties, name, IN_SHAPE_PROPERTIES), outline)
}

export function setShapePresetGeometry(drawing: EditableElement, geometry: PresetGeometry): void {
  requireKind(drawing, ["sp", "pic", "cxnSp"], "only shapes, pictures and lines have a geometry")
  writeGeometry(drawing, presetGeometryXml(geometry))
}

/** The shape becomes lines with corners. It is neither turned nor flipped any more. */
export function setShapeGeometry(
  drawing: EditableElement,
  frame: SourceTransform,
  paths: readonly OpenPath[]
): void {
  requireKind(drawing, ["sp"], "only shapes have a geometry of their own")
  writeTransform(drawing, frame)
  writeGeometry(drawing, openPathsXml(paths))
}

/** What an editor's list of elements shows. */
export const setShapeName = (drawing: EditableElement, name: string): void =>
  drawing.elements
    .find(({ local }) => local.startsWith("nv"))!
    .child("cNvPr")!
    .set("name", name)

export type ShapeOrder = "front" | "forward" | "backward" | "back"

/** Among those that lie in the same group, or beside it on the slide. */
export const orderShape = (
  source: PptxSourceModel,
  handle: SourceHandle,
  order: ShapeOrder
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) => {
    const parent = drawing.parent!
    const drawings = drawingsIn(parent)
    const place = drawings.indexOf(drawing)
    const last = drawings.length - 1
    // With drawings A, B, C and B moved forward, place is 1 and wanted 2. C moved forward wants 3,
    // is held at 2, and since that is its own place nothing is written.
    const wanted = { front: last, forward: place + 1, backward: place - 1, back: 0 }[order]
    const next = Math.min(Math.max(wanted, 0), last)
    if (next === place) return
    // Going down, the drawing is put before the one whose place it takes. Going up, it has to pass
    // that one, so it is put before the one after it. At the top there is none, and it goes before
    // `extLst`, which has to stay last, or to the end.
    const before = next < place ? drawings[next]! : (drawings[next + 1] ?? parent.child("extLst"))
    parent.insert(drawing, before ?? null)
  })

/**
 * Called before anything is written, so a refused drawing stays as it was.
 */
function requireKind({ local }: EditableElement, kinds: readonly string[], refusal: string): void {
  if (!kinds.includes(local)) throw new Error(refusal)
}

/** With the lines among them. Refuses what another line is glued to: whoever deletes that has released it first. */
export function deleteShapes(
  source: PptxSourceModel,
  handles: readonly SourceHandle[]
): PptxSourceModel {
  // The first handle decides the part, and a handle into another part is refused below.
  const partPath = handles[0]?.partPath ?? ""
  const shapes = flattenSourceShapeTree(findDrawingPart(source, partPath)?.shapes ?? [])
  const deleted = handles.map((handle) => {
    const shape = findShapeNodeBySourceHandle(source, handle)
    if (shape && handle.partPath === partPath) return shape
    throw new Error(`shape '${handle.nodeId}' is not among the others`)
  })
  // Flattened, so that what lies inside a deleted group counts as gone too.
  const gone = new Set(flattenSourceShapeTree(deleted))
  // Only lines that stay can hold a shape back. One that is deleted in the same call, by itself or
  // within a group, doesn't.
  const lines = shapes.filter((shape) => shape.kind === "connector" && !gone.has(shape))
  const kept = deleted.find((shape) => !isDeletableShape(shape, lines))
  if (kept) throw new Error(`shape '${kept.nodeId}' can't be deleted`)
  return changePart(source, partPath, (root) => {
    // The timing is pruned once all drawings are out, because it is given nothing but the root and
    // can judge only by what is left there.
    for (const drawing of locateDrawings(root, handles)) removeDrawing(drawing)
    pruneTiming(root)
  })
}
