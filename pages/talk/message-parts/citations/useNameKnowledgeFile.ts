import { useTranslations } from "../../../base/i18n/index.ts"
import type { KnowledgeLinkTarget } from "../../../parts/knowledge/index.ts"
import { getKnowledgeBaseDisplayName } from "../../../parts/markdown/index.ts"

/** Gives what a document is called as long as its own title is not known. */
export function useNameKnowledgeFile(): (target: KnowledgeLinkTarget) => string {
  const title = useTranslations("Chat.knowledge_base")("title")
  return ({ relativePath }) =>
    getKnowledgeBaseDisplayName({
      relativePath,
      rootLabel: title,
      fallbackLabel: title,
      stripMarkdownExtension: true
    })
}
