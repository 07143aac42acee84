import { decodeUriPart } from "#shared/helpers/values/decodeUriPart.ts"
import { KNOWLEDGE_BASE_SPECIAL_URI } from "#shared/records/chat/sources.ts"
import {
  KNOWLEDGE_BASE_ROOT_PATH,
  KNOWLEDGE_ENTRYPOINT_FILE_NAME
} from "#shared/records/knowledge/paths.ts"

export interface KnowledgeLinkTarget {
  /** Absolute, with each part decoded. */
  readonly path: string
  /** Below the root of the knowledge base. */
  readonly relativePath: string
}

/** Stands for the root itself. Any other host of a knowledge link is the first folder below it. */
const KNOWLEDGE_BASE_URI_HOST = "knowledge"
/** Nobody is ever asked there. */
const anyOrigin = "https://knowledge.invalid"

/** The document that a link names: "knowledge://dairy/a.md", "/knowledge/dairy/a.md" or a file address. */
export const parseKnowledgeBaseLinkHref = (href: string): KnowledgeLinkTarget | null =>
  parseKnowledgeBaseLinkHrefForRoot({
    href,
    rootSegments: KNOWLEDGE_BASE_ROOT_PATH.split("/").filter(Boolean)
  })

/** The same for documents that stand below another root. */
export function parseKnowledgeBaseLinkHrefForRoot({
  href,
  rootSegments
}: {
  readonly href: string
  readonly rootSegments: readonly string[]
}): KnowledgeLinkTarget | null {
  const segments = normalizePathnameSegments(getPathname(href.trim()))
  if (!segments || !rootSegments.every((segment, index) => segments[index] === segment)) return null
  const fileSegments = segments.slice(rootSegments.length)
  const fileName = fileSegments.pop()
  if (fileName === undefined) return null
  const isEntrypoint = fileName.toLowerCase() === KNOWLEDGE_ENTRYPOINT_FILE_NAME.toLowerCase()
  fileSegments.push(isEntrypoint ? KNOWLEDGE_ENTRYPOINT_FILE_NAME : fileName)
  const relativePath = fileSegments.join("/")
  return { path: `/${[...rootSegments, ...fileSegments].join("/")}`, relativePath }
}

/** The link that names a document, by its absolute path. */
export function toKnowledgeUri(absolutePath: string): string {
  const segments = absolutePath.slice(KNOWLEDGE_BASE_ROOT_PATH.length).split("/").filter(Boolean)
  // The first segment would be taken for the host.
  const needsHost = segments.length === 1 || segments[0] === KNOWLEDGE_BASE_URI_HOST
  const parts = needsHost ? [KNOWLEDGE_BASE_URI_HOST, ...segments] : segments
  return KNOWLEDGE_BASE_SPECIAL_URI.prefix + parts.map(encodeURIComponent).join("/")
}

function getPathname(href: string): string | null {
  if (href.startsWith(KNOWLEDGE_BASE_SPECIAL_URI.prefix)) return getKnowledgeUriPathname(href)
  if (href.startsWith("file://")) return URL.parse(href)?.pathname ?? null
  return href.startsWith("/") ? (URL.parse(href, anyOrigin)?.pathname ?? null) : null
}

function getKnowledgeUriPathname(href: string): string | null {
  const [body = ""] = href.slice(KNOWLEDGE_BASE_SPECIAL_URI.prefix.length).split(/[?#]/, 1)
  if (body === "" || body.startsWith("/")) return body || null
  const slash = body.indexOf("/")
  if (slash === -1 || slash === body.length - 1) return null
  const isRoot = body.slice(0, slash) === KNOWLEDGE_BASE_URI_HOST
  return `${KNOWLEDGE_BASE_ROOT_PATH}${isRoot ? body.slice(slash) : `/${body}`}`
}

/** Null where a part hides a separator, or leads out of the root. */
function normalizePathnameSegments(pathname: string | null): string[] | null {
  if (!pathname?.startsWith("/")) return null
  const segments: string[] = []
  for (const part of pathname.split("/")) {
    const segment = decodeUriPart(part)
    if (segment === null || /[/\\\0]/.test(segment)) return null
    if (segment === "..") {
      if (segments.pop() === undefined) return null
    } else if (segment !== "" && segment !== ".") segments.push(segment)
  }
  return segments
}
