/*
 * Turns an answer into the list that its sources panel shows. Sources are collected from the
 * chunks and references, the libraries of documents without a library name are looked up, and
 * numbers and names are then put on each source before equal ones are merged. The list is returned
 * at once and renders again with names as the lookups arrive.
 */
import { useQueries } from "@tanstack/react-query"
import { useMemo } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getMessageSources, numberSources, sourceKey } from "../citations/getMessageSources.ts"
import { aggregateReferences, type AggregatedReference } from "./aggregateReferences.ts"
import { getLibraryId, withLibraryName } from "./withLibraryName.ts"

/** The sources of an answer with their numbers, each once. */
export function useListedReferences({
  contentChunks,
  references
}: Pick<ChatMessage, "contentChunks" | "references">): readonly AggregatedReference[] {
  const sources = useMemo(
    () => getMessageSources({ contentChunks: contentChunks ?? [], references }),
    [contentChunks, references]
  )
  // Numbers are looked up only when the answer has a reference chunk.
  const isCited = contentChunks?.some(({ type }) => type === "reference") ?? false
  const unnamed = sources.filter(({ metadata }) => metadata?.["library_name"] === undefined)
  // Sources outside any library drop out through the empty array, and the set makes three
  // documents of one library a single query.
  const libraryIds = [...new Set(unnamed.flatMap((source) => getLibraryId(source) ?? []))]
  const libraryNames = useQueries(
    {
      queries: libraryIds.map((id) =>
        procedureUtils.library.get.queryOptions({ id }, { staleTime: Infinity, retry: false })
      ),
      // A library that is still loading or failed has no data and gets no entry, so its documents
      // keep what they said before.
      combine: (libraries) =>
        new Map(libraries.flatMap(({ data }) => (data ? [[data.id, data.name] as const] : [])))
    },
    queryClient
  )
  const numbers = numberSources(references ?? [])
  return aggregateReferences(
    sources.map((source) => {
      // The index is spread in only when there is one: an undefined value would overwrite an index
      // that the source already carries.
      const index = isCited ? numbers.get(sourceKey(source)) : undefined
      return withLibraryName({ ...source, ...(index !== undefined && { index }) }, libraryNames)
    })
  )
}
