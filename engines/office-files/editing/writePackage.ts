/*
 * Turns a package graph into the bytes of an archive and packs as little as possible anew. It
 * first collects the bytes of the content types, the relationships and the binary parts, taking
 * the arrays of a known archive where the graph still holds the same objects. These arrays are
 * then compared with the latest archive, and only the differences are spliced into it. The result
 * is itself a `PackedArchive`, so it can be passed as `latest` to the next write.
 */
import { strToU8, zipSync } from "fflate"
import { CONTENT_TYPES_PART } from "../package/contentTypes.ts"
import type {
  ContentTypes,
  PackageGraph,
  PackedArchive,
  PartPath,
  RelationshipGroup
} from "../package/PackageGraph.ts"
import { relationshipPartOf } from "../package/relationships.ts"
import { EditableElement } from "./EditableElement.ts"
import { spliceArchive } from "./spliceArchive.ts"

const DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\r\n'
const PACKAGE = "http://schemas.openxmlformats.org/package/2006"

/** The package as a file. What is the same as in the latest archive stays as it was packed there. */
export function writePackage(
  graph: PackageGraph,
  latest: PackedArchive | undefined = graph.packed
): PackedArchive<ArrayBuffer> {
  const { contentTypes, relationships } = graph
  const parts = new Map<PartPath, Uint8Array>()
  // What was undone is as it was read, and not as somebody would write it today.
  const archives = [latest, graph.packed].filter((archive) => archive !== undefined)
  // Both lists are compared as objects, not by content. The latest archive is asked first, so a
  // match there gives the very array that `pack` then finds unchanged.
  const typesFrom = archives.find(
    (archive) =>
      archive.contentTypes.defaults === contentTypes.defaults &&
      archive.contentTypes.overrides === contentTypes.overrides
  )
  parts.set(
    CONTENT_TYPES_PART,
    typesFrom?.parts.get(CONTENT_TYPES_PART) ?? strToU8(serializeContentTypes(contentTypes))
  )
  // A group that is in both archives ends up with `graph.packed`, as the later entry of a Map
  // wins.
  const knownGroups = new Map(
    archives.flatMap((archive) => archive.relationships.map((group) => [group, archive] as const))
  )
  for (const group of relationships) {
    const partPath = relationshipPartOf(group.sourcePartPath)
    const known = knownGroups.get(group)?.parts.get(partPath)
    parts.set(partPath, known ?? strToU8(serializeRelationships(group)))
  }
  for (const part of graph.rawParts ?? []) {
    if (part.kind !== "binary") continue
    const { bytes } = part
    // The key is the array itself: a mended part that nobody has edited goes out with the bytes of
    // its file, while an edited one has another array and goes out as edited.
    parts.set(part.partPath, graph.mended?.get(bytes) ?? bytes)
  }
  return { bytes: pack(parts, latest), parts, contentTypes, relationships }
}

function pack(
  parts: ReadonlyMap<PartPath, Uint8Array>,
  latest: PackedArchive | undefined
): Uint8Array<ArrayBuffer> {
  if (!latest) return zipSync(Object.fromEntries(parts))
  // Compared by identity, so an equal copy in another array is packed again, which costs only
  // time. A new path finds nothing in the latest archive and counts as changed too.
  const changed = new Map(
    Array.from(parts).filter(([path, bytes]) => latest.parts.get(path) !== bytes)
  )
  const removed = new Set(Array.from(latest.parts.keys()).filter((path) => !parts.has(path)))
  return spliceArchive(latest.bytes, { changed, removed })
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
    // Without a `targetMode` the spread adds nothing, so the attribute is left out.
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
