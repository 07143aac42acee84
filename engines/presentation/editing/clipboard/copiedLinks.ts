/*
 * Turns the relationships that a copied element names into records that stand apart from their
 * package, and such records back into relationships of another part. On the way out,
 * copyRelationship resolves one id to a page address or to the bytes of a picture. On the way in,
 * pasteLinks walks the elements, has each record checked again by the same pageOf and fileTypeOf,
 * and writes the new ids into the attributes. Each added link yields a new graph that the next one
 * has to build on.
 */
import {
  addPartRelationship,
  decodeXml,
  isRelationshipOfType,
  mediaPartAt,
  nextRelationshipId,
  type PackageGraph,
  type PartPath,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  resolveInternalRelationshipTarget
} from "../../../office-files/index.ts"
import { imageTypeOf, linkPictureFile, type PictureFile } from "../linkPicture.ts"
import { type PortableElement, tryParsePortable, withDescendants } from "./PortableElement.ts"

/** What a copied element leads to, by the id that it has for it. */
export type CopiedRelationship =
  | {
      readonly kind: "external"
      readonly id: string
      readonly type: string
      readonly target: string
    }
  | ({ readonly kind: "image"; readonly id: string } & PictureFile)

/** Undefined for what can't go along: other slides, sounds, and pages that nobody should be led to. */
export function copyRelationship(
  graph: PackageGraph,
  partPath: PartPath,
  id: string
): CopiedRelationship | undefined {
  const link = relationshipsOf(graph.relationships, partPath).find((known) => known.id === id)
  if (!link) return undefined
  const target = resolveInternalRelationshipTarget(partPath, link)
  // With no part inside the package to point at, only a hyperlink can still go along, and only if
  // pageOf accepts its target.
  if (target === undefined) {
    const page = isRelationshipOfType(link, RELATIONSHIP_TYPES.hyperlink) && pageOf(link.target)
    return page
      ? { kind: "external", id, type: RELATIONSHIP_TYPES.hyperlink, target: page }
      : undefined
  }
  const media = mediaPartAt(graph, target)
  // A type is found only where media is, so the bytes can be read below without another check.
  const type =
    media && isRelationshipOfType(link, RELATIONSHIP_TYPES.image) && fileTypeOf(media.bytes)
  return type ? { kind: "image", id, ...type, bytes: media.bytes } : undefined
}

/**
 * After the scheme, http and https need at least one character of a host, while mailto may stand
 * alone. White space is matched nowhere, so a path with "a b" fails and one with "a%20b" passes.
 */
const PAGE = /^(?:https?:\/\/[^\s/?#]+|mailto:)[\w\-.~:/?#[\]@!$&'()*+,;=%\u00a1-\uffef]*$/i

/** As decks may name it: what is no address keeps them from being opened. Undefined for what is no page. */
function pageOf(target: string): string | undefined {
  try {
    const { href } = new URL(target)
    // The target as written comes first, so an accepted address is kept letter for letter. The
    // parsed form is the second try: a space in a web path fails the pattern, but the parser turns
    // it into %20, which passes.
    return [target, href].find((written) => PAGE.test(written))
  } catch {
    // The URL constructor throws on what it can't parse, such as a relative path.
    return undefined
  }
}

/** After what the file is, whatever anybody says of it. */
function fileTypeOf(bytes: Uint8Array): Omit<PictureFile, "bytes"> | undefined {
  const type = imageTypeOf(bytes)
  if (type) return { contentType: `image/${type}`, extension: type }
  // One character for each byte, of bytes 0 to 3 and 40 to 43. In a file of less than 44 bytes the
  // second string comes out short or empty and can't match.
  const [first = "", second] = [bytes.subarray(0, 4), bytes.subarray(40, 44)].map((part) =>
    String.fromCodePoint(...part)
  )
  if (first === "\u0001\0\0\0" && second === " EMF") {
    return { contentType: "image/x-emf", extension: "emf" }
  }
  if (first === "\u00d7\u00cd\u00c6\u009a" || first === "\u0001\0\t\0") {
    return { contentType: "image/x-wmf", extension: "wmf" }
  }
  return isHarmlessSvg(bytes) ? { contentType: "image/svg+xml", extension: "svg" } : undefined
}

/**
 * The colon ties the match to the whole local name under whatever prefix: "svg:script" matches,
 * "svg:myscript" doesn't.
 */
const RUNNING = /:(?:script|foreignObject|handler|listener)$/

function isHarmlessSvg(bytes: Uint8Array): boolean {
  // A picture of another kind needn't be read to its end.
  if (!/^[\s\ufeff]*</.test(decodeXml(bytes.subarray(0, 64)))) return false
  // Without a root the comparison with true below fails, so what can't be parsed is refused like
  // any other file.
  const root = tryParsePortable(decodeXml(bytes))
  return (
    root?.name.endsWith(":svg") === true &&
    withDescendants(root).every(
      ({ name, attributes }) =>
        !RUNNING.test(name) &&
        [...attributes].every(
          ([key, value]) => !/^on/i.test(key) && !/^\s*(?:java|vb)script:/i.test(value)
        )
    )
  )
}

/** Each attribute that names a link. */
export const linksOf = (root: PortableElement): readonly NamedLink[] =>
  withDescendants(root).flatMap((element) =>
    Array.from(element.attributes).flatMap(([attribute, id]) =>
      attribute.startsWith("r:") && id !== "" ? { element, attribute, id } : []
    )
  )

/**
 * Keeps the element beside the id, because pasteLinks writes the new id back through it.
 */
interface NamedLink {
  readonly element: PortableElement
  readonly attribute: string
  readonly id: string
}

/** Links a part to what pasted elements show and lead to, and has them name those links. */
export function pasteLinks(
  graph: PackageGraph,
  partPath: PartPath,
  elements: readonly PortableElement[],
  relationships: readonly CopiedRelationship[]
): PackageGraph {
  const copied = new Map(relationships.map((relationship) => [relationship.id, relationship]))
  // From the copied id to the one in this part, so that a link named twice is added once. If two
  // pictures name rId2 and the first adds it as rId7, both attributes end up with rId7.
  const pasted = new Map<string, string>()
  let linked = graph
  for (const { element, attribute, id } of elements.flatMap(linksOf)) {
    const relationship = copied.get(id)
    const kind = attribute === "r:embed" ? "image" : "external"
    // An r:embed needs a picture, and any other link attribute a page. An id without a record has
    // no kind at all and fails the same test.
    if (relationship?.kind !== kind) throw new Error(`link '${id}' leads nowhere`)
    if (!pasted.has(id)) {
      // The next free id is worked out from the graph handed in, so this has to be the one with
      // the links added so far.
      const added = pasteLink(linked, partPath, relationship)
      linked = added.graph
      pasted.set(id, added.relationshipId)
    }
    element.attributes.set(attribute, pasted.get(id)!)
  }
  return linked
}

function pasteLink(graph: PackageGraph, partPath: PartPath, relationship: CopiedRelationship) {
  if (relationship.kind === "image") {
    const { id, bytes } = relationship
    // The type comes from the bytes again, and it replaces the content type and extension that the
    // record states. Empty bytes have none and are refused.
    const type = bytes.length > 0 ? fileTypeOf(bytes) : undefined
    if (!type) throw new Error(`image '${id}' is not valid`)
    return linkPictureFile(graph, partPath, { ...type, bytes })
  }
  const target = pageOf(relationship.target)
  if (target === undefined) throw new Error(`link '${relationship.id}' is not allowed`)
  const relationshipId = nextRelationshipId(graph, partPath)
  // The record's own type isn't consulted, so an external record becomes a hyperlink whatever it
  // says.
  const link = {
    id: relationshipId,
    type: RELATIONSHIP_TYPES.hyperlink,
    target,
    targetMode: "External"
  } as const
  return { graph: addPartRelationship(graph, partPath, link), relationshipId }
}
