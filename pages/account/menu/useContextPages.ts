import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query"
import { useEffect, useState } from "react"
import type { ListPage, ListRequest } from "./accountMenuRecords.ts"

/** Someone who types is asked what for only when they pause. */
const searchPauseMs = 150

export interface ContextPages<Item> {
  readonly items: readonly Item[]
  readonly status: "loading" | "failed" | "ready"
  /** What there is was found for another search. */
  readonly isOutdated: boolean
  readonly hasMore: boolean
  readonly loadMore: () => void
  readonly retry: () => void
}

/** Follows a search through the pages of a list. `listKey` names the list and whose it is. */
export function useContextPages<Item extends { readonly uuid: string }>(
  listKey: readonly string[],
  fetchPage: (request: ListRequest) => Promise<ListPage<Item>>,
  search: string
): ContextPages<Item> {
  const settledSearch = useSettled(search.trim())
  const query = useInfiniteQuery({
    queryKey: ["accountMenu", ...listKey, settledSearch],
    queryFn: ({ pageParam }) => fetchPage({ page: pageParam, search: settledSearch }),
    initialPageParam: 1,
    getNextPageParam: ({ page, page_size: size, total }) =>
      page * size < total ? page + 1 : undefined,
    placeholderData: keepPreviousData
  })
  const { data, isError, hasNextPage, isPlaceholderData } = query
  // What was added meanwhile moves others to the next page, where they come again.
  const items = new Map(data?.pages.flatMap((page) => page.items).map((item) => [item.uuid, item]))
  return {
    items: [...items.values()],
    status: data ? "ready" : isError ? "failed" : "loading",
    isOutdated: isPlaceholderData || settledSearch !== search.trim(),
    hasMore: hasNextPage,
    // A page that is on its way is not asked for again.
    loadMore: () => void query.fetchNextPage({ cancelRefetch: false }),
    retry: () => void query.refetch()
  }
}

function useSettled(text: string): string {
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(text), searchPauseMs)
    return () => clearTimeout(timer)
  }, [text])
  return settled
}
