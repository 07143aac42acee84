import { strToU8, zipSync } from "fflate"
import { CONTENT_TYPES_PART } from "../package/contentTypes.ts"
import type {
  ContentTypes,
  PackageGraph,
  PartPath,
  RelationshipGroup
} from "../package/PackageGraph.ts"
import { relationshipPartOf } from "../package/relationships.ts"
import { EditableElement } from "./EditableElement.ts"
import { spliceArchive } from "./spliceArchive.ts"

const DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\r\n'
const PACKAGE = "http://schemas.openxmlformats.org/package/2006"

/** The package as a file. `edited` has parts that were written anew; all that was read stays as it was packed. */
export function writePackage(
  graph: PackageGraph,
  edited: ReadonlyMap<PartPath, Uint8Array> = new Map()
): Uint8Array<ArrayBuffer> {
  const { packed } = graph
  const parts = new Map<PartPath, Uint8Array>()
  for (const part of graph.rawParts ?? []) {
    if (part.kind === "binary") parts.set(part.partPath, part.bytes)
  }
  for (const { partPath, bytes } of graph.media) parts.set(partPath, bytes)
  for (const [partPath, bytes] of edited) parts.set(partPath, bytes)

  const changed = new Map<PartPath, Uint8Array>()
  if (graph.contentTypes !== packed?.contentTypes) {
    changed.set(CONTENT_TYPES_PART, strToU8(serializeContentTypes(graph.contentTypes)))
  }
  const kept = new Set<PartPath>([CONTENT_TYPES_PART])
  const known = new Set(packed?.relationships)
  for (const group of graph.relationships) {
    const partPath = relationshipPartOf(group.sourcePartPath)
    kept.add(partPath)
    if (!known.has(group)) changed.set(partPath, strToU8(serializeRelationships(group)))
  }
  for (const [partPath, bytes] of parts) {
    kept.add(partPath)
    if (packed?.parts.get(partPath) !== bytes) changed.set(partPath, bytes)
  }
  if (!packed) return zipSync(Object.fromEntries(changed))
  const removed = new Set([...packed.parts.keys()].filter((partPath) => !kept.has(partPath)))
  return spliceArchive(packed.bytes, { changed, removed })
}

export function serializeContentTypes({ defaults, overrides }: ContentTypes): string {
  const types = EditableElement.create("Types", { xmlns: `${PACKAGE}/content-types` })
  for (const { extension, contentType } of defaults) {
    types.insert(
      EditableElement.create("Default", { Extension: extension, ContentType: contentType })
    )
  }
  for (const { partName, contentType } of overrides) {
    types.insert(
      EditableElement.create("Override", { PartName: `/${partName}`, ContentType: contentType })
    )
  }
  return DECLARATION + types.toString()
}

export function serializeRelationships({ relationships }: RelationshipGroup): string {
  const root = EditableElement.create("Relationships", { xmlns: `${PACKAGE}/relationships` })
  for (const { id, type, target, targetMode } of relationships) {
    root.insert(
      EditableElement.create("Relationship", {
        Id: id,
        Type: type,
        Target: target,
        ...(targetMode && { TargetMode: targetMode })
      })
    )
  }
  return DECLARATION + root.toString()
}
