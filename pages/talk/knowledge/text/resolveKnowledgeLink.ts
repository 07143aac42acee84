import {
  parseKnowledgeBaseLinkHref,
  resolveRelativePathSegments,
  type KnowledgeLinkTarget
} from "../../../parts/knowledge/index.ts"

export interface KnowledgeLink {
  readonly target: KnowledgeLinkTarget
  /** The id of a heading, or nothing. */
  readonly hash: string
}

/** The document to which a link in another one leads. Null for every other link. */
export function resolveKnowledgeLink(url: string, documentPath: string): KnowledgeLink | null {
  const [address = "", hash = ""] = url.trim().split(/#(.*)/s)
  const target = parseKnowledgeBaseLinkHref(address) ?? parseRelative(address, documentPath)
  return target && { target, hash }
}

function parseRelative(address: string, documentPath: string): KnowledgeLinkTarget | null {
  if (address === "" || address.startsWith("/") || /^[a-z][a-z\d+.-]*:/i.test(address)) return null
  const [relativePath = ""] = address.split("?")
  // The root is a folder like all others: a link that climbs out of it leads nowhere in the knowledge.
  const baseSegments = documentPath.split("/").filter(Boolean).slice(0, -1)
  const segments = resolveRelativePathSegments({ baseSegments, relativePath })
  return segments && parseKnowledgeBaseLinkHref(`/${segments.map(encodeURIComponent).join("/")}`)
}
