/*
 * Finds the drawing of a diagram in two steps: an extension in the diagram's data yields a
 * relationship id, and that id is then looked up among the relationships of the part that holds
 * the frame, not those of the data part. A missing id ends the search with undefined.
 */
import { getAttr, getChild, getChildArray, type PartPath } from "../../../../office-files/index.ts"
import type { PptxSourceModel } from "../../deck/PptxSourceModel.ts"
import type { ComputedRelationship } from "../../inherited/ComputeContext.ts"
import { createPartReader, tryParseXml } from "../../inherited/readPart.ts"
import { findComputedRelationship } from "../../inherited/relationships/resolveComputedRelationships.ts"

/** The data of a diagram names its drawing, but the link belongs to the part that shows it. */
export function dataModelDrawingRelationship(
  source: PptxSourceModel,
  framePartPath: PartPath,
  dataPartPath: PartPath | undefined
): ComputedRelationship | undefined {
  const id = readDataModel(source, dataPartPath)?.drawingRelationshipId
  return id === undefined
    ? undefined
    : findComputedRelationship(source, framePartPath, "diagramDrawing", id)
}

const readDataModel = createPartReader((text) => {
  const model = getChild(tryParseXml(text)?.plain, "dataModel")
  // The first extension that has a relId wins. One without it is passed over, so other extensions
  // may stand before it.
  const drawingRelationshipId = getChildArray(getChild(model, "extLst"), "ext")
    .flatMap((extension) => getChildArray(extension, "dataModelExt"))
    .map((extension) => getAttr(extension, "relId"))
    .find((id) => id !== undefined)
  return { drawingRelationshipId }
})
