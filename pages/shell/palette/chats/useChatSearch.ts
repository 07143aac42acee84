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
const maxSearchLength = 500

export interface ChatSearch {
  /** By title at once, then what the service finds in messages. All known chats without a search. */
  readonly results: readonly ChatSearchResult[]
  readonly isSearching: boolean
  /** Asks the service again. Null unless it failed. */
  readonly tryAgain: (() => void) | null
}

export function useChatSearch(search: string, productType: ProductType): ChatSearch {
  const history = useChatHistoryQueryInput(productType)
  const wanted = search.trim().slice(0, maxSearchLength)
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
  const results = useMemo(
    () => joinResults(known, wanted, wanted && found.data ? found.data : []),
    [known, wanted, found.data]
  )
  const asked = wanted ? found : recent
  return {
    results,
    isSearching: asked.isFetching || wanted !== rested,
    tryAgain: asked.isError && !asked.isFetching ? () => void asked.refetch() : null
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
  found: readonly ChatSearchResult[]
): readonly ChatSearchResult[] {
  if (!search) return known.map(toResult)
  const previews = new Map(found.map((result) => [result.chat.id, result]))
  const all = new Map([...known, ...found.map(({ chat }) => chat)].map((chat) => [chat.id, chat]))
  const titled = rankEntitiesByTitle([...all.values()], search, ({ title }) => ({ title }))
  const ranked = titled.map((chat) => previews.get(chat.id) ?? toResult(chat))
  const rankedIds = new Set(titled.map(({ id }) => id))
  // An answer to fewer letters may hold no more of what is typed now, but soon does.
  return [...ranked, ...found.filter(({ chat }) => !rankedIds.has(chat.id))]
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
