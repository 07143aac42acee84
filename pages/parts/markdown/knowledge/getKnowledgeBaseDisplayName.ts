import { KNOWLEDGE_ENTRYPOINT_FILE_NAME } from "#shared/records/knowledge/paths.ts"
import { formatKnowledgeBaseDisplayLabel } from "../../knowledge/index.ts"

/** What a document is called. The first document of a topic has the name of its folder. */
export function getKnowledgeBaseDisplayName({
  fallbackLabel,
  relativePath,
  rootLabel,
  stripMarkdownExtension = false
}: {
  readonly fallbackLabel: string
  readonly relativePath: string
  readonly rootLabel: string
  readonly stripMarkdownExtension?: boolean
}): string {
  const segments = relativePath.split("/").filter(Boolean)
  if (segments.at(-1) === KNOWLEDGE_ENTRYPOINT_FILE_NAME) segments.pop()
  const rawLabel = (segments.at(-1) ?? rootLabel) || fallbackLabel
  return formatKnowledgeBaseDisplayLabel({ rawLabel, stripMarkdownExtension })
}
