/** Where the knowledge base stands among the files that the assistant sees. */
export const KNOWLEDGE_BASE_ROOT_PATH = "/knowledge"
/** The document with which a topic's folder begins. */
export const KNOWLEDGE_ENTRYPOINT_FILE_NAME = "KNOWLEDGE.md"

/** A document, by its absolute path. */
export interface KnowledgeTarget {
  readonly path: string
}

/** The first document of the topic in that folder. */
export const getKnowledgeTopicTarget = (slug: string): KnowledgeTarget => ({
  path: `${KNOWLEDGE_BASE_ROOT_PATH}/${slug}/${KNOWLEDGE_ENTRYPOINT_FILE_NAME}`
})

/** The first document of the topic to which a document belongs. Null outside the knowledge base. */
export function resolveKnowledgeTopicTarget({ path }: KnowledgeTarget): KnowledgeTarget | null {
  const root = `${KNOWLEDGE_BASE_ROOT_PATH}/`
  if (!path.startsWith(root)) return null
  const segments = path.slice(root.length).split("/").filter(Boolean)
  const [slug] = segments
  return slug === undefined || segments.some((segment) => segment === "." || segment === "..")
    ? null
    : getKnowledgeTopicTarget(slug)
}
