import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../reading/paint/SourceTransform.ts"
import { writeTransform } from "../writing/writeTransform.ts"
import { changeDrawing } from "./changeDeck.ts"
import { isDeletableShape } from "./isDeletableShape.ts"
import { findDrawingPart, findShapeNodeBySourceHandle } from "./model/findShape.ts"

/** Moves, resizes or turns a drawing. */
export const updateShapeTransform = (
  source: PptxSourceModel,
  handle: SourceHandle,
  transform: SourceTransform
): PptxSourceModel => changeDrawing(source, handle, (drawing) => writeTransform(drawing, transform))

/** Refuses what a line is still glued to: whoever deletes that has released the line first. */
export function deleteShape(source: PptxSourceModel, handle: SourceHandle): PptxSourceModel {
  const shape = findShapeNodeBySourceHandle(source, handle)
  const shapes = findDrawingPart(source, handle.partPath)?.shapes ?? []
  if (!shape || !isDeletableShape(shape, shapes)) {
    throw new Error(`shape '${handle.nodeId}' can't be deleted`)
  }
  return changeDrawing(source, handle, (drawing) => drawing.remove())
}
