import { useMemo } from "react"
import {
  AFP_SOURCE_NAME,
  type ChatMessage,
  type ContentChunk,
  type MessageReference
} from "#shared/records/chat/index.ts"
import { readSearchResults, type SearchResult } from "../../message-model/index.ts"
import { isAFP } from "./referenceLinks.ts"
import { useReferences } from "./ReferencesContext.tsx"

export interface MessageSources {
  readonly sources: readonly MessageReference[]
  /** The same for an answer that has searched and cites nothing; else null. */
  readonly citedSearchResults: readonly MessageReference[] | null
}

export function useMessageSources({
  contentChunks
}: Pick<ChatMessage, "contentChunks">): MessageSources {
  const { references } = useReferences()
  return useMemo(() => {
    const chunks = contentChunks ?? []
    const sources = getMessageSources({ contentChunks: chunks, references })
    const hasSearchedOnly = sources.length > 0 && !hasCitations(chunks)
    return { sources, citedSearchResults: hasSearchedOnly ? sources : null }
  }, [contentChunks, references])
}

const hasCitations = (chunks: readonly ContentChunk[]): boolean =>
  chunks.some(({ type }) => type === "reference")

/** What an answer rests on. */
export function getMessageSources({
  contentChunks,
  references
}: {
  readonly contentChunks: readonly ContentChunk[]
  readonly references: readonly MessageReference[] | null
}): readonly MessageReference[] {
  const citedIds = new Set(
    contentChunks.flatMap((chunk) =>
      chunk.type === "reference" ? chunk.referenceIds.map(String) : []
    )
  )
  const cited = (references ?? []).filter(({ id }) => citedIds.has(String(id)))
  return mergeMessageSources(cited, contentChunks, references ?? [])
}

/** Where nothing is cited, what the searches of the answer have found stands for it. */
function mergeMessageSources(
  cited: readonly MessageReference[],
  contentChunks: readonly ContentChunk[],
  references: readonly MessageReference[]
): readonly MessageReference[] {
  if (hasCitations(contentChunks)) {
    return addSources(cited, getAFPSourcesFromContentChunks(contentChunks, cited))
  }
  const found = contentChunks.flatMap((chunk) =>
    chunk.type === "tool_call" ? (readSearchResults(chunk.publicResult) ?? []) : []
  )
  return addSources(cited, [
    ...getAFPSourcesFromContentChunks(contentChunks, references),
    ...found.map(toSource)
  ])
}

const toSource = ({ title, url, favicon }: SearchResult): MessageReference => ({
  id: url,
  title,
  url,
  ...(favicon && { metadata: { favicon } })
})

interface AFPSource extends MessageReference {
  readonly content: string
}

/** The articles among the references as the answer itself tells of them. */
export function getAFPSourcesFromContentChunks(
  contentChunks: readonly ContentChunk[],
  references: readonly MessageReference[]
): readonly AFPSource[] {
  const articleIds = new Set(references.filter(isAFP).map(({ url }) => url))
  return contentChunks.flatMap((chunk) => {
    if (chunk.type !== "afp_search_result" || !articleIds.has(chunk.articleId)) return []
    const { articleId, title, description, date, meta } = chunk
    return [
      {
        id: meta.uri,
        title,
        url: articleId,
        content: description ?? "",
        source: AFP_SOURCE_NAME,
        ...(description !== undefined && { description }),
        ...(date !== undefined && { date })
      }
    ]
  })
}

/** Articles take the place of those with the same address. What is new comes last. */
export function addSources(
  sources: readonly MessageReference[],
  additionalSources: readonly MessageReference[]
): readonly MessageReference[] {
  const articles = new Map(
    additionalSources.filter(isAFP).flatMap((source) => (source.url ? [[source.url, source]] : []))
  )
  const seenArticles = new Set<string>()
  const merged = sources.flatMap((source) => {
    const { url } = source
    if (!isAFP(source) || !url) return [source]
    if (seenArticles.has(url)) return []
    seenArticles.add(url)
    return [articles.get(url) ?? source]
  })
  const keys = new Set(merged.map(sourceKey))
  for (const source of additionalSources) {
    const key = sourceKey(source)
    if (!keys.has(key)) merged.push(source)
    keys.add(key)
  }
  return merged
}

/** The same article has one number as a reference and another one as a search result. */
export const sourceKey = (source: MessageReference): string =>
  isAFP(source) && source.url ? `article ${source.url}` : `reference ${source.id}`

/** By source key, the numbers of the citations in the text: each source counts once. */
export function numberSources(
  references: readonly MessageReference[]
): ReadonlyMap<string, number> {
  const ids = new Set<string>()
  const numbers = new Map<string, number>()
  for (const reference of references) {
    ids.add(String(reference.id))
    const key = sourceKey(reference)
    if (!numbers.has(key)) numbers.set(key, ids.size)
  }
  return numbers
}
