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
  readonly retry: () => void
}

export interface ContextSearch {
  readonly text: string
  /** The end of what is there can be seen. */
  readonly wantsMore: boolean
}

/** Follows a search through the pages of a list. `listKey` names the list and whose it is. */
export function useContextPages<Item extends { readonly uuid: string }>(
  listKey: readonly string[],
  fetchPage: (request: ListRequest) => Promise<ListPage<Item>>,
  search: ContextSearch
): ContextPages<Item> {
  const text = search.text.trim()
  const settledSearch = useSettled(text)
  const query = useInfiniteQuery({
    queryKey: ["accountMenu", ...listKey, settledSearch],
    queryFn: ({ pageParam }) => fetchPage({ page: pageParam, search: settledSearch }),
    initialPageParam: 1,
    getNextPageParam: ({ page, page_size: size, total }) =>
      page * size < total ? page + 1 : undefined,
    placeholderData: keepPreviousData
  })
  const { data, isError, hasNextPage, isFetching, isPlaceholderData, fetchNextPage } = query
  const pageCount = data?.pages.length ?? 0
  const isNextDue = search.wantsMore && hasNextPage && !isFetching && !isError
  // A page that comes at once leaves the next one due, and only the count tells that it came.
  useEffect(() => {
    if (isNextDue && pageCount > 0) void fetchNextPage()
  }, [isNextDue, pageCount, fetchNextPage])
  const hasFailed = isError && !isFetching
  // What was added meanwhile moves others to the next page, where they come again.
  const items = new Map(data?.pages.flatMap((page) => page.items).map((item) => [item.uuid, item]))
  return {
    items: [...items.values()],
    status: hasFailed ? "failed" : data ? "ready" : "loading",
    isOutdated: isPlaceholderData || settledSearch !== text,
    hasMore: hasNextPage && !hasFailed,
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
