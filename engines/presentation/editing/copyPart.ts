import {
  addPackagePart,
  nextNumberedPartPath,
  type PackageGraph,
  partBytesAt,
  type PartPath,
  type Relationship,
  relationshipsOf,
  relativeTarget,
  resolveContentType,
  resolveInternalRelationshipTarget
} from "../../office-files/index.ts"

/** What several slides may share. Everything else belongs to one: its notes, charts, workbooks and diagrams. */
const SHARED =
  /\/(?:slide|slideLayout|slideMaster|notesMaster|theme|image|media|video|audio|font|hyperlink|tableStyles|commentAuthors|authors)$/

/** The package with a copy of the part and of all that belongs to it alone. */
export function copyPart(
  graph: PackageGraph,
  partPath: PartPath
): { readonly graph: PackageGraph; readonly partPath: PartPath } {
  const copies = new Map<PartPath, PartPath>()
  const copied = copyWithin(graph, partPath, copies)
  return { graph: copied, partPath: copies.get(partPath)! }
}

function copyWithin(
  graph: PackageGraph,
  partPath: PartPath,
  copies: Map<PartPath, PartPath>
): PackageGraph {
  const bytes = partBytesAt(graph, partPath)
  if (!bytes) return graph
  const [, prefix, suffix] = /^(.*?)\d*(\.[^./]*)?$/.exec(partPath)!
  const copy = nextNumberedPartPath(graph, prefix!, suffix ?? "")
  copies.set(partPath, copy)
  const { defaults, overrides } = graph.contentTypes
  const contentType = resolveContentType(partPath, defaults, overrides)
  // Its path is taken from now on, whatever its own parts are called.
  let copied = addPackagePart(graph, { partPath: copy, contentType, bytes })
  const links = relationshipsOf(graph.relationships, partPath)
  if (links.length === 0) return copied
  const relationships: Relationship[] = []
  for (const link of links) {
    const target = resolveInternalRelationshipTarget(partPath, link) ?? ""
    if (!SHARED.test(link.type) && !copies.has(target)) copied = copyWithin(copied, target, copies)
    // Notes lead back to their slide.
    const known = copies.get(target)
    relationships.push(known ? { ...link, target: relativeTarget(copy, known) } : link)
  }
  return addPackagePart(copied, { partPath: copy, contentType, bytes, relationships })
}
