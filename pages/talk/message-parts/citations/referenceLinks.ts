import { sanitizeMarkdownUrl } from "#engines/markdown/index.ts"
import {
  AFP_SOURCE_NAME,
  AFP_SPECIAL_URI,
  DOCUMENT_LIBRARY_SOURCE_NAME,
  KNOWLEDGE_SOURCE_NAME,
  MEMORIES_SOURCE_NAME,
  type MessageReference
} from "#shared/records/chat/index.ts"
import { documentLibraryHref, parseDoclibUri } from "../../../parts/knowledge/index.ts"

/** They open inside the app, each in its own way. */
const sourcesWithoutAddress: ReadonlySet<unknown> = new Set([
  AFP_SOURCE_NAME,
  MEMORIES_SOURCE_NAME,
  KNOWLEDGE_SOURCE_NAME
])

const sourcesWithOwnName: ReadonlySet<unknown> = new Set([
  ...sourcesWithoutAddress,
  DOCUMENT_LIBRARY_SOURCE_NAME
])

export const isAFP = ({ source }: MessageReference): boolean => source === AFP_SOURCE_NAME

export const isDocumentLibraryRagResult = ({ source }: MessageReference): boolean =>
  source === DOCUMENT_LIBRARY_SOURCE_NAME

/** Where a source can be read: on the web, or on a page of the app. */
export function getReferenceHref(reference: MessageReference | null | undefined): string | null {
  if (!reference) return null
  const { source, url, metadata } = reference
  if (isDocumentLibraryRagResult(reference)) return getLibraryHref(reference)
  if (sourcesWithoutAddress.has(source)) return null
  const canonicalLink = readText(metadata, "canonical_link")
  return toHarmless(canonicalLink) ?? (URL.canParse(url ?? "") ? toHarmless(url) : null)
}

/** What was found says itself where it is from. That may open other apps, but run nothing. */
const toHarmless = (url: string | undefined): string | null => sanitizeMarkdownUrl(url, () => true)

function getLibraryHref({ url = "", metadata }: MessageReference): string {
  const place = parseDoclibUri(url)
  if (place) return documentLibraryHref(place)
  const libraryId = readText(metadata, "library_id")
  return libraryId ? documentLibraryHref({ libraryId, documentId: url }) : "/libraries"
}

/** What tells people where a source is from: its host, or one of the service's own names. */
export function mapSourceToHostname(reference: MessageReference): string | null {
  const { source } = reference
  if (source !== undefined && sourcesWithOwnName.has(source)) return source
  return getUrlHostname(getReferenceHref(reference))
}

export const getUrlHostname = (url: string | null): string | null =>
  (url !== null && URL.parse(url)?.hostname) || null

/** The ways in which the text of an answer can link a source. */
export function getSourceLinks(reference: MessageReference): readonly string[] {
  const { url } = reference
  const links = [
    url,
    isAFP(reference) && `${AFP_SPECIAL_URI.prefix}${url}`,
    getReferenceHref(reference)
  ]
  return links.filter((link) => typeof link === "string" && link !== "") as string[]
}

/** Whether a citation's address asks for nothing but what the address of a tool call asks for. */
export function containsCitationSearchParams(toolUrl: URL, citationUrl: URL): boolean {
  const pool = Array.from(toolUrl.searchParams, ([name, value]) => JSON.stringify([name, value]))
  return Array.from(citationUrl.searchParams).every(([name, value]) => {
    const index = pool.indexOf(JSON.stringify([name, value]))
    if (index !== -1) pool.splice(index, 1)
    return index !== -1
  })
}

export function readText(metadata: MessageReference["metadata"], name: string): string | undefined {
  const value = metadata?.[name]
  return typeof value === "string" ? value : undefined
}
