import { partBytesAt } from "../package/findPart.ts"
import type { PackageGraph, PartPath } from "../package/PackageGraph.ts"
import { decodeXml } from "../xml/decodeXml.ts"
import { editPart, parseXmlForEditing } from "./EditableDocument.ts"
import type { EditableElement } from "./EditableElement.ts"
import { EditedPart } from "./EditedPart.ts"

/** The package with something changed in one XML part, and the very same one when nothing has changed. */
export const changePartXml = (
  graph: PackageGraph,
  partPath: PartPath,
  change: (root: EditableElement) => void
): PackageGraph => changePartBytes(graph, partPath, (bytes) => editPart(bytes, change))

/** The same for a part of any kind. */
export function changePartBytes(
  graph: PackageGraph,
  partPath: PartPath,
  change: (bytes: Uint8Array) => Uint8Array
): PackageGraph {
  const rawParts = graph.rawParts ?? []
  const place = rawParts.findIndex((part) => part.partPath === partPath)
  const part = rawParts[place]
  if (part?.kind !== "binary") throw new Error(`part '${partPath}' is not there to be changed`)
  const { bytes } = part
  const changed = change(bytes)
  if (changed === bytes) return graph
  return { ...graph, rawParts: rawParts.with(place, new EditedPart(part, changed)) }
}

/** An XML part for whoever wants to look something up, or to take something out of it; undefined for a missing one. */
export function readPartXml(graph: PackageGraph, partPath: PartPath): EditableElement | undefined {
  const bytes = partBytesAt(graph, partPath)
  return bytes && parseXmlForEditing(decodeXml(bytes)).root
}
