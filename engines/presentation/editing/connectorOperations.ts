import { drawingName, EditableElement, replaceChild } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { flattenSourceShapeTree } from "../reading/shapes/flattenSourceShapeTree.ts"
import type { ConnectionEnd } from "../reading/shapes/ShapeNode.ts"
import { changeDrawing } from "./changeDeck.ts"
import { findDrawingPart } from "./model/findShape.ts"

/** What the ends of a line are glued to. Null releases an end, and one that isn't named stays. */
export interface ConnectionChange {
  readonly start?: ConnectionEnd | null
  readonly end?: ConnectionEnd | null
}

const ENDS = [
  ["start", "stCxn"],
  ["end", "endCxn"]
] as const
const IN_CONNECTOR = ["cxnSpLocks", "stCxn", "endCxn", "extLst"] as const

export function setConnectorConnection(
  source: PptxSourceModel,
  handle: SourceHandle,
  change: ConnectionChange
): PptxSourceModel {
  const shapes = flattenSourceShapeTree(findDrawingPart(source, handle.partPath)?.shapes ?? [])
  for (const [end] of ENDS) {
    const id = change[end]?.shapeId
    if (id !== undefined && !shapes.some(({ nodeId }) => nodeId === id)) {
      throw new Error(`there is no shape '${id}' to glue a line to`)
    }
  }
  return changeDrawing(source, handle, (drawing) => {
    const properties = drawing.find("nvCxnSpPr", "cNvCxnSpPr")
    if (!properties) throw new Error(`shape '${handle.nodeId}' is no connector`)
    for (const [end, local] of ENDS) {
      const glued = change[end]
      if (glued === undefined) continue
      const element =
        glued &&
        EditableElement.create(drawingName(properties, local), {
          id: glued.shapeId,
          idx: `${glued.connectionSiteIndex}`
        })
      replaceChild(properties, local, element, IN_CONNECTOR)
    }
  })
}
