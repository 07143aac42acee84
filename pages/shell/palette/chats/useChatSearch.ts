import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useState } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { ChatSearchResult, ListChat } from "#shared/service/chat.ts"
import { getChatLastItems, getQueryInput, type ChatLast } from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { rankEntitiesByTitle } from "../rows/rankEntitiesByTitle.ts"
import { useChatHistoryQueryInput } from "./chatHistory.ts"

/** The service is asked when the typing rests for so long. */
const restMs = 150
const staleTimeMs = 60_000

/** The service searches for no longer text. */
export const MAX_SEARCH_LENGTH = 500

export interface FoundChat extends ChatSearchResult {
  /** It answers what was typed before, and nobody knows yet whether it still does. */
  readonly isOld?: boolean
}

export interface ChatSearch {
  /** By title at once, then what the service finds in messages. All known chats without a search. */
  readonly results: readonly FoundChat[]
  /** No chat holds the words that were typed, only their letters. */
  readonly isScattered: boolean
  readonly isSearching: boolean
  /** Asks the service again. Null unless it failed. */
  readonly tryAgain: (() => void) | null
}

export function useChatSearch(search: string, productType: ProductType): ChatSearch {
  const history = useChatHistoryQueryInput(productType)
  const wanted = search.trim()
  const rested = useRested(wanted)
  const recent = useQuery(
    procedureUtils.chat.last.queryOptions({ ...history, limit: 100 }, { staleTime: staleTimeMs }),
    queryClient
  )
  const found = useQuery(
    procedureUtils.chat.search.queryOptions(
      { ...history, search: rested },
      { enabled: rested !== "", staleTime: staleTimeMs, placeholderData: keepPreviousData }
    ),
    queryClient
  )
  const known = useMemo(
    () => readKnownChats(history.productType, recent.data?.items ?? []),
    [history.productType, recent.data]
  )
  const isOld = wanted !== rested || found.isPlaceholderData
  const { results, isScattered } = useMemo(
    () => joinResults(known, wanted, wanted && found.data ? found.data : [], isOld),
    [known, wanted, found.data, isOld]
  )
  const asked = wanted ? found : recent
  const isSearching = asked.isFetching || wanted !== rested
  return {
    results,
    isScattered,
    isSearching,
    tryAgain: asked.isError && !isSearching ? () => void asked.refetch() : null
  }
}

/** All that the page has in lists, the latest first. */
function readKnownChats(
  productType: ProductType | undefined,
  recent: readonly ListChat[]
): readonly ListChat[] {
  const lists = queryClient.getQueriesData<ChatLast>({
    queryKey: procedureUtils.chat.last.pathKey()
  })
  const listed = lists.flatMap(([key, list]) => {
    const { productType: listedType, chatPermission } = getQueryInput(key)
    const isOurs = listedType === productType && chatPermission !== "read_only"
    return list && isOurs ? getChatLastItems(list) : []
  })
  const chats = new Map([...listed, ...recent].map((chat) => [chat.id, chat]))
  return [...chats.values()].toSorted((a, b) => b.updatedAt.getTime() - a.updatedAt.getTime())
}

function joinResults(
  known: readonly ListChat[],
  search: string,
  found: readonly ChatSearchResult[],
  isOld: boolean
): Pick<ChatSearch, "results" | "isScattered"> {
  if (!search) return { results: known.map(toResult), isScattered: false }
  const previews = new Map(found.map((result) => [result.chat.id, result]))
  const knownIds = new Set(known.map(({ id }) => id))
  const added = found.map(({ chat }) => chat).filter(({ id }) => !knownIds.has(id))
  const all = [...known, ...added]
  const titled = rankEntitiesByTitle(all, search, ({ title }) => ({ title }))
  const isScattered = titled.isScattered && found.length === 0
  const shown = titled.isScattered && !isScattered ? [] : titled.items
  // What was there at once stays in its place: somebody may be about to open it.
  const inPlace = shown.toSorted((a, b) => Number(knownIds.has(b.id)) - Number(knownIds.has(a.id)))
  const ranked = inPlace.map((chat) => previews.get(chat.id) ?? toResult(chat))
  const rankedIds = new Set(shown.map(({ id }) => id))
  const others = found.filter(({ chat }) => !rankedIds.has(chat.id))
  return {
    results: [...ranked, ...others.map((result) => Object.assign({ isOld }, result))],
    isScattered
  }
}

const toResult = (chat: ListChat): ChatSearchResult => ({ chat, preview: null })

function useRested(value: string): string {
  const [rested, setRested] = useState(value)
  useEffect(() => {
    const timer = setTimeout(() => setRested(value), restMs)
    return () => clearTimeout(timer)
  }, [value])
  return rested
}
