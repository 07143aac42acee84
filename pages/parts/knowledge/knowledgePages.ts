import {
  KNOWLEDGE_BASE_ROOT_PATH,
  KNOWLEDGE_ENTRYPOINT_FILE_NAME
} from "#shared/records/knowledge/paths.ts"

/** The page of the app that shows all of it. */
export const KNOWLEDGE_ROUTE = "/knowledge"

/** The segments of a document's page. A topic's first document stands at its folder. */
export function toKnowledgeRoutePath(absolutePath: string): readonly string[] {
  const path = absolutePath.slice(KNOWLEDGE_BASE_ROOT_PATH.length).split("/").filter(Boolean)
  return path.at(-1) === KNOWLEDGE_ENTRYPOINT_FILE_NAME ? path.slice(0, -1) : path
}

/** The address of a page of the reader; with the id of a heading, of that place in it. */
export const getKnowledgeHref = (path: readonly string[], hash = ""): string =>
  [KNOWLEDGE_ROUTE, ...path.map(encodeURIComponent)].join("/") + (hash && `#${hash}`)

export const getKnowledgeBaseFileName = (path: string): string => path.split("/").at(-1) ?? path
