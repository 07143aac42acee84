import { resolveContentType } from "./contentTypes.ts"
import type {
  ContentTypes,
  PackageGraph,
  PartPath,
  Relationship,
  RelationshipGroup
} from "./PackageGraph.ts"
import {
  isRelationshipOfType,
  relationshipPartOf,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  resolveInternalRelationshipTarget,
  strictRelationshipType
} from "./relationships.ts"

export interface NewPart {
  readonly partPath: PartPath
  readonly contentType: string
  readonly bytes: Uint8Array
  readonly relationships?: readonly Relationship[]
}

/** The part comes last, or takes the place of a former one with that path. */
export function addPackagePart(graph: PackageGraph, part: NewPart): PackageGraph {
  const { partPath, contentType, bytes, relationships } = part
  const others = removePackageParts(graph, new Set([partPath]))
  const isMedia = /^(?:image|audio|video)\//.test(contentType)
  const known = { partPath, contentType }
  const added: PackageGraph = {
    ...others,
    parts: [...others.parts, known],
    contentTypes: declareContentType(others.contentTypes, known),
    rawParts: [...(others.rawParts ?? []), { kind: "binary", ...known, bytes }],
    media: isMedia ? [...others.media, { ...known, bytes }] : others.media
  }
  return relationships ? changeRelationships(added, partPath, () => relationships) : added
}

/**
 * Pictures go by their extension where that is still free, all else has an entry of its own. Readers don't
 * tell "PNG" from "png": a package that names both does not open.
 */
function declareContentType(
  types: ContentTypes,
  { partPath, contentType }: { readonly partPath: PartPath; readonly contentType: string }
): ContentTypes {
  const { defaults, overrides } = types
  if (resolveContentType(partPath, defaults, overrides) === contentType) return types
  const extension = partPath.slice(partPath.lastIndexOf(".") + 1).toLowerCase()
  const isTaken = defaults.some((known) => known.extension.toLowerCase() === extension)
  if (isTaken || extension === "xml") {
    return { defaults, overrides: [...overrides, { partName: partPath, contentType }] }
  }
  return { defaults: [...defaults, { extension, contentType }], overrides }
}

/** With what was said about them. Links from other parts stay: whoever takes a part away has dropped them. */
export function removePackageParts(
  graph: PackageGraph,
  partPaths: ReadonlySet<PartPath>
): PackageGraph {
  const { parts, contentTypes, relationships, rawParts, media } = graph
  if (!parts.some(({ partPath }) => partPaths.has(partPath))) return graph
  const gone = new Set([...partPaths, ...Array.from(partPaths, relationshipPartOf)])
  const stays = ({ partPath }: { readonly partPath: PartPath }) => !gone.has(partPath)
  return {
    ...graph,
    parts: parts.filter(stays),
    contentTypes: withoutOverrides(contentTypes, gone),
    relationships: relationships.filter(({ sourcePartPath }) => !partPaths.has(sourcePartPath)),
    ...(rawParts && { rawParts: rawParts.filter(stays) }),
    media: media.some((part) => !stays(part)) ? media.filter(stays) : media
  }
}

function withoutOverrides(types: ContentTypes, gone: ReadonlySet<PartPath>): ContentTypes {
  const overrides = types.overrides.filter(({ partName }) => !gone.has(partName))
  return overrides.length === types.overrides.length ? types : { ...types, overrides }
}

/** `type` is one of the usual addresses; a strict package gets its own one. */
export function addPartRelationship(
  graph: PackageGraph,
  sourcePartPath: PartPath,
  relationship: Relationship
): PackageGraph {
  const added = isStrictPackage(graph)
    ? { ...relationship, type: strictRelationshipType(relationship.type) }
    : relationship
  return changeRelationships(graph, sourcePartPath, (known) => [...known, added])
}

export const removePartRelationship = (
  graph: PackageGraph,
  sourcePartPath: PartPath,
  id: string
): PackageGraph =>
  changeRelationships(graph, sourcePartPath, (known) => known.filter((link) => link.id !== id))

export function changeRelationships(
  graph: PackageGraph,
  sourcePartPath: PartPath,
  change: (relationships: readonly Relationship[]) => readonly Relationship[]
): PackageGraph {
  const groups = graph.relationships
  const place = groups.findIndex((group) => group.sourcePartPath === sourcePartPath)
  const changed: RelationshipGroup = {
    sourcePartPath,
    relationships: change(groups[place]?.relationships ?? [])
  }
  if (place !== -1) return { ...graph, relationships: groups.with(place, changed) }
  const part = { partPath: relationshipPartOf(sourcePartPath), contentType: RELATIONSHIPS_TYPE }
  return { ...graph, parts: [...graph.parts, part], relationships: [...groups, changed] }
}

const RELATIONSHIPS_TYPE = "application/vnd.openxmlformats-package.relationships+xml"

export function isStrictPackage({ relationships }: PackageGraph): boolean {
  const link = relationshipsOf(relationships, "").find((link) =>
    isRelationshipOfType(link, RELATIONSHIP_TYPES.officeDocument)
  )
  return link !== undefined && link.type !== RELATIONSHIP_TYPES.officeDocument
}

/** "rId" and the number behind the largest one. */
export const nextRelationshipId = (graph: PackageGraph, sourcePartPath: PartPath): string =>
  nextNumberedName(
    relationshipsOf(graph.relationships, sourcePartPath).map(({ id }) => id),
    "rId",
    ""
  )

/** "ppt/media/image" and ".png" give the path behind the one with the largest number. */
export const nextNumberedPartPath = (
  graph: PackageGraph,
  prefix: string,
  suffix: string
): PartPath =>
  nextNumberedName(
    [
      ...graph.parts.map(({ partPath }) => partPath),
      ...graph.contentTypes.overrides.map(({ partName }) => partName)
    ],
    prefix,
    suffix
  )

/** One above the largest number; a gap stays one. */
export function nextNumberedName(used: Iterable<string>, prefix: string, suffix: string): string {
  let largest = 0
  // Readers don't tell upper from lower case in names of parts.
  const [start, end] = [prefix.toLowerCase(), suffix.toLowerCase()]
  for (const written of used) {
    const name = written.toLowerCase()
    if (!name.startsWith(start) || !name.endsWith(end)) continue
    const digits = name.slice(start.length, name.length - end.length)
    if (/^\d{1,15}$/.test(digits)) largest = Math.max(largest, Number(digits))
  }
  return `${prefix}${largest + 1}${suffix}`
}

/** How a part names another one in its links: "../media/image2.png". */
export function relativeTarget(sourcePartPath: PartPath, targetPartPath: PartPath): string {
  const from = sourcePartPath.split("/").slice(0, -1)
  const to = targetPartPath.split("/")
  let shared = 0
  while (shared < from.length && from[shared] === to[shared]) shared += 1
  return [...from.slice(shared).fill(".."), ...to.slice(shared)].join("/")
}

/** All that links lead to from the package's own ones on. */
export function reachableParts({ relationships }: PackageGraph): ReadonlySet<PartPath> {
  const reached = new Set<PartPath>([""])
  for (const partPath of reached) {
    for (const link of relationshipsOf(relationships, partPath)) {
      const target = resolveInternalRelationshipTarget(partPath, link)
      if (target !== undefined) reached.add(target)
    }
  }
  return reached
}
