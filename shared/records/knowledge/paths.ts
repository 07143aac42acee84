/** Where the knowledge base stands among the files that the assistant sees. */
export const KNOWLEDGE_BASE_ROOT_PATH = "/knowledge"
/** The document with which a topic's folder begins. */
export const KNOWLEDGE_ENTRYPOINT_FILE_NAME = "KNOWLEDGE.md"

/** Below it the service gives out the files themselves, by their path below the root. */
export const KNOWLEDGE_FILE_PATH = "/api/knowledge-files/"
