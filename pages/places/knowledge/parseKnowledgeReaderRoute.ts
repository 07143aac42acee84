export const KNOWLEDGE_ROUTE = "/knowledge"

/** The segments below the knowledge page; none on the page itself, null anywhere else. */
export function parseKnowledgeReaderRoute(pathname: string): readonly string[] | null {
  if (pathname !== KNOWLEDGE_ROUTE && !pathname.startsWith(`${KNOWLEDGE_ROUTE}/`)) return null
  const segments = pathname.slice(KNOWLEDGE_ROUTE.length).split("/").filter(Boolean)
  try {
    return segments.map(decodeURIComponent)
  } catch {
    return null
  }
}
