/** Begins the links by which knowledge documents keep notes for the assistant. Nobody is shown them. */
const KNOWLEDGE_METADATA_PREFIX = "knowledge-metadata:"

export const isKnowledgeMetadataUri = (url: string): boolean =>
  url.trim().toLowerCase().startsWith(KNOWLEDGE_METADATA_PREFIX)

/** The name of a file or folder as people read it: "cold-room.md" is "Cold room". */
export function formatKnowledgeBaseDisplayLabel({
  rawLabel,
  stripMarkdownExtension = false
}: {
  readonly rawLabel: string
  readonly stripMarkdownExtension?: boolean
}): string {
  const name = stripMarkdownExtension ? rawLabel.replace(/\.(?:md|markdown)$/i, "") : rawLabel
  const words = name.replace(/[-_]+/g, " ").trim()
  return words ? words.charAt(0).toUpperCase() + words.slice(1) : name
}
