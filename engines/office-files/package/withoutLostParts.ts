import { decodeXml } from "../xml/decodeXml.ts"
import { changedParts } from "./changedParts.ts"
import { changeRelationships, reachableParts, removePackageParts } from "./changePackage.ts"
import { findRawPart, partBytesAt } from "./findPart.ts"
import type { PackageGraph, PartPath, RawPart, Relationship } from "./PackageGraph.ts"
import { relationshipsOf, resolveInternalRelationshipTarget } from "./relationships.ts"

/**
 * The changed package without what the change left behind: links that their part names no more, and parts that
 * nothing leads to any more. Links that no part had ever named stay, such as the one from a slide to its layout.
 */
export function withoutLostParts(before: PackageGraph, after: PackageGraph): PackageGraph {
  let graph = after
  for (const partPath of changedParts(before, after)) {
    const named = namedIds(before, partPath)
    const stillNamed = namedIds(after, partPath)
    const dropped = new Set([...named].filter((id) => !stillNamed.has(id)))
    if (dropped.size > 0) graph = withoutLinks(graph, partPath, dropped)
  }
  if (before.relationships === graph.relationships) return graph
  const reached = reachableParts(graph)
  const lost = Array.from(reachableParts(before)).filter((partPath) => !reached.has(partPath))
  return lost.length > 0 ? removePackageParts(graph, new Set(lost)) : graph
}

/** Values of attributes with a prefix, among which are the ids of all links that XML can name. */
function namedIds({ rawParts = [] }: PackageGraph, partPath: PartPath): ReadonlySet<string> {
  const part = findRawPart(rawParts, partPath)
  if (part?.kind !== "binary" || !/\.xml$/i.test(partPath)) return NO_IDS
  if (latest?.part === part) return latest.ids
  const attributes = decodeXml(part.bytes).matchAll(PREFIXED_ATTRIBUTE)
  const ids = new Set(Array.from(attributes, ([, value]) => value!.slice(1, -1)))
  latest = { part, ids }
  return ids
}

/** What a part names after one edit is what it names before the next. */
let latest: { readonly part: RawPart; readonly ids: ReadonlySet<string> } | undefined
const NO_IDS: ReadonlySet<string> = new Set()
const NO_BYTES = new Uint8Array()
const PREFIXED_ATTRIBUTE = /\s[^\s=:"'<>]+:[^\s=:"'<>]+\s*=\s*("[^"<]*"|'[^'<]*')/g

function withoutLinks(
  graph: PackageGraph,
  partPath: PartPath,
  ids: ReadonlySet<string>
): PackageGraph {
  const links = relationshipsOf(graph.relationships, partPath)
  const kept = links.filter(({ id }) => !ids.has(id))
  if (kept.length === links.length) return graph
  const drawings = diagramDrawingIds(graph, partPath, kept)
  return changeRelationships(graph, partPath, () =>
    kept.filter(({ id, type }) => !type.endsWith("/diagramDrawing") || drawings.has(id))
  )
}

/** What a diagram looks like hangs on its slide by a link that only the diagram's data names. */
function diagramDrawingIds(
  graph: PackageGraph,
  partPath: PartPath,
  links: readonly Relationship[]
): ReadonlySet<string> {
  const data = links.filter(({ type }) => type.endsWith("/diagramData"))
  return new Set(
    data.flatMap((link) => {
      const target = resolveInternalRelationshipTarget(partPath, link) ?? ""
      const text = decodeXml(partBytesAt(graph, target) ?? NO_BYTES)
      return Array.from(text.matchAll(/\srelId="([^"]*)"/g), ([, id]) => id!)
    })
  )
}
