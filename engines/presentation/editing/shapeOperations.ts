import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../reading/paint/SourceTransform.ts"
import { appendEdit } from "./edits/appendEdit.ts"
import { changeShape, findShapeNodeBySourceHandle } from "./model/changeShape.ts"

/** Moves, resizes or turns a drawing. */
export function updateShapeTransform(
  source: PptxSourceModel,
  handle: SourceHandle,
  transform: SourceTransform
): PptxSourceModel {
  const shape = findShapeNodeBySourceHandle(source, handle)
  if (!shape || shape.kind === "raw") {
    throw new Error(
      `updateShapeTransform: shape handle '${handle.nodeId}' does not reference an editable transform`
    )
  }
  const changed = changeShape(source, handle, () => ({ ...shape, transform }))
  return appendEdit(changed, { kind: "updateShapeTransform", handle, transform })
}
