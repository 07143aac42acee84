/*
 * Finds the drawing of a diagram in two steps: it reads a relationship id from the extensions of
 * the data part, then looks that id up among the relationships of the part that holds the frame.
 */
import type { PartPath } from "../../package/PackageGraph.ts"
import type { PptxSourceModel } from "../../source/PptxSourceModel.ts"
import { getAttr, getChild, getChildArray } from "../../xml/readXml.ts"
import type { ComputedRelationship } from "../ComputedView.ts"
import { readPartXml } from "../readPart.ts"
import { findComputedRelationship } from "../relationships/resolveComputedRelationships.ts"

/** The data of a diagram names its drawing, but the link belongs to the part that shows it. */
export function dataModelDrawingRelationship(
  source: PptxSourceModel,
  framePartPath: PartPath,
  dataPartPath: PartPath | undefined
): ComputedRelationship | undefined {
  if (dataPartPath === undefined) return undefined
  const model = getChild(readPartXml(source, dataPartPath)?.plain, "dataModel")
  // The first extension with a relId counts. Extensions of other kinds have no dataModelExt and
  // add nothing to the list.
  const id = getChildArray(getChild(model, "extLst"), "ext")
    .flatMap((extension) => getChildArray(extension, "dataModelExt"))
    .map((extension) => getAttr(extension, "relId"))
    .find((id) => id !== undefined)
  return id === undefined
    ? undefined
    : findComputedRelationship(source, framePartPath, "diagramDrawing", id)
}
