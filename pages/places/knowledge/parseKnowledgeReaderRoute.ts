import { KNOWLEDGE_ENTRYPOINT_FILE_NAME } from "#shared/records/knowledge/paths.ts"
import { KNOWLEDGE_ROUTE } from "../../parts/knowledge/index.ts"

/** The segments below the knowledge page; none on the page itself, null anywhere else. */
export function parseKnowledgeReaderRoute(pathname: string): readonly string[] | null {
  if (pathname !== KNOWLEDGE_ROUTE && !pathname.startsWith(`${KNOWLEDGE_ROUTE}/`)) return null
  const segments = pathname.slice(KNOWLEDGE_ROUTE.length).split("/").filter(Boolean)
  // A topic's first document stands at its folder, also for links that name it.
  if (segments.at(-1) === KNOWLEDGE_ENTRYPOINT_FILE_NAME) segments.pop()
  try {
    return segments.map(decodeURIComponent)
  } catch {
    return null
  }
}
