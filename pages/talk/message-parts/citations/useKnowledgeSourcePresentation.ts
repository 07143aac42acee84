import { skipToken, useQuery } from "@tanstack/react-query"
import { KNOWLEDGE_SOURCE_NAME, type MessageReference } from "#shared/records/chat/index.ts"
import {
  parseKnowledgeBaseLinkHref,
  type KnowledgeLinkTarget
} from "../../../parts/knowledge/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

const PRESENTATION_STALE_TIME_MS = 15_000

/** How the knowledge reader heads a document; nothing for other sources, and until it is known. */
export function useKnowledgeSourcePresentation(reference: MessageReference) {
  const path = readKnowledgeLink(reference)?.relativePath.split("/")
  const options = procedureUtils.knowledgeBase.getReaderPresentation.queryOptions(
    path ? { path } : skipToken,
    { staleTime: PRESENTATION_STALE_TIME_MS }
  )
  return useQuery(options, queryClient).data
}

/** The document of a source of the knowledge base. */
export function readKnowledgeLink({ source, url }: MessageReference): KnowledgeLinkTarget | null {
  const isKnowledgeSource = source === KNOWLEDGE_SOURCE_NAME
  return isKnowledgeSource && url !== undefined ? parseKnowledgeBaseLinkHref(url) : null
}
