import { drawingName, type EditableElement, ensureChildInOrder } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../reading/paint/SourceTransform.ts"
import type { PresetGeometry } from "../reading/shapes/ShapeNode.ts"
import { fitGroups, removeDrawing } from "../writing/fitGroups.ts"
import { drawingsIn, locateDrawing } from "../writing/locate.ts"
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

/** Moves, resizes or turns a drawing. In a group its place is one among the group's children. */
export const updateShapeTransform = (
  source: PptxSourceModel,
  handle: SourceHandle,
  transform: SourceTransform,
  scaling?: TableScaling
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) => {
    keepPathsInProportion(drawing, transform)
    writeTransform(drawing, transform)
    if (scaling) scaleTable(drawing, scaling)
    if (!drawing.isUntouched) fitGroups(drawing.parent)
  })

export const setShapeFill = (
  source: PptxSourceModel,
  handle: SourceHandle,
  fill: AuthoringFill
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) => {
    requireKind(drawing, ["sp"], "only shapes have a fill")
    writeFill(shapePropertiesOf(drawing), fill, IN_SHAPE_PROPERTIES, drawingName)
  })

export const setShapeOutline = (
  source: PptxSourceModel,
  handle: SourceHandle,
  outline: OutlinePatch
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) => {
    requireKind(drawing, ["sp", "cxnSp"], "only shapes and lines have an outline")
    const properties = shapePropertiesOf(drawing)
    const name = drawingName(properties, "ln")
    writeOutline(ensureChildInOrder(properties, name, IN_SHAPE_PROPERTIES), outline)
  })

export const setShapePresetGeometry = (
  source: PptxSourceModel,
  handle: SourceHandle,
  geometry: PresetGeometry
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) => {
    requireKind(drawing, ["sp", "pic", "cxnSp"], "only shapes, pictures and lines have a geometry")
    writeGeometry(drawing, presetGeometryXml(geometry))
  })

/** The shape becomes lines with corners. It is neither turned nor flipped any more. */
export const setShapeGeometry = (
  source: PptxSourceModel,
  handle: SourceHandle,
  frame: SourceTransform,
  paths: readonly OpenPath[]
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) => {
    requireKind(drawing, ["sp"], "only shapes have a geometry of their own")
    writeTransform(drawing, frame)
    writeGeometry(drawing, openPathsXml(paths))
  })

/** What an editor's list of elements shows. */
export const setShapeName = (
  source: PptxSourceModel,
  handle: SourceHandle,
  name: string
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) =>
    drawing.elements
      .find(({ local }) => local.startsWith("nv"))!
      .child("cNvPr")!
      .set("name", name)
  )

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
    const wanted = { front: last, forward: place + 1, backward: place - 1, back: 0 }[order]
    const next = Math.min(Math.max(wanted, 0), last)
    if (next === place) return
    const before = next < place ? drawings[next]! : (drawings[next + 1] ?? parent.child("extLst"))
    parent.insert(drawing, before ?? null)
  })

function requireKind({ local }: EditableElement, kinds: readonly string[], refusal: string): void {
  if (!kinds.includes(local)) throw new Error(refusal)
}

/** Refuses what a line is still glued to: whoever deletes that has released the line first. */
export function deleteShape(source: PptxSourceModel, handle: SourceHandle): PptxSourceModel {
  const shape = findShapeNodeBySourceHandle(source, handle)
  const shapes = findDrawingPart(source, handle.partPath)?.shapes ?? []
  if (!shape || !isDeletableShape(shape, shapes)) {
    throw new Error(`shape '${handle.nodeId}' can't be deleted`)
  }
  return changePart(source, handle.partPath, (root) => {
    removeDrawing(locateDrawing(root, handle))
    pruneTiming(root)
  })
}
