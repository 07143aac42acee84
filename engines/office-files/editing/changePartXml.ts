import type { PackageGraph, PartPath } from "../package/PackageGraph.ts"
import { editPart } from "./EditableDocument.ts"
import type { EditableElement } from "./EditableElement.ts"
import { EditedPart } from "./EditedPart.ts"

/** The package with something changed in one XML part, and the very same one when nothing has changed. */
export function changePartXml(
  graph: PackageGraph,
  partPath: PartPath,
  change: (root: EditableElement) => void
): PackageGraph {
  const rawParts = graph.rawParts ?? []
  const place = rawParts.findIndex((part) => part.partPath === partPath)
  const part = rawParts[place]
  if (part?.kind !== "binary") throw new Error(`part '${partPath}' is not there to be changed`)
  const { bytes } = part
  const changed = editPart(bytes, change)
  if (changed === bytes) return graph
  return { ...graph, rawParts: rawParts.with(place, new EditedPart(part, changed)) }
}
