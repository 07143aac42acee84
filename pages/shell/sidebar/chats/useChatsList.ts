import { useInfiniteQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { ListChat } from "#shared/service/chat.ts"
import { allChatsQueryParams, type ChatHistoryQueryInput } from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** The page tells the lists itself what it changes. This is for changes from elsewhere. */
export const listStaleTimeMs = 5 * 60_000

export interface ChatsList {
  /** Those written in last come first. Undefined until they are known. */
  readonly chats: readonly ListChat[] | undefined
  readonly hasFailed: boolean
  /** Null when there are no more, or they are on their way. */
  readonly readMore: (() => void) | null
  readonly tryAgain: () => void
}

/** The chats of a sidebar that are not pinned, and in no project. */
export function useChatsList(history: ChatHistoryQueryInput, isEnabled = true): ChatsList {
  const { data, isError, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } =
    useInfiniteQuery(
      procedureUtils.chat.last.infiniteQueryOptions(
        { ...allChatsQueryParams, ...history },
        {
          getNextPageParam: ({ nextCursor }) => nextCursor,
          staleTime: listStaleTimeMs,
          enabled: isEnabled
        }
      ),
      queryClient
    )
  const chats = useMemo(
    () => data && sortByUpdate(data.pages.flatMap(({ items }) => items)),
    [data]
  )
  return {
    chats,
    hasFailed: isError,
    readMore: hasNextPage && !isFetchingNextPage ? () => void fetchNextPage() : null,
    tryAgain: () => void refetch()
  }
}

/** A chat that was written in meanwhile may stand on two pages, and not where it belongs now. */
const sortByUpdate = (chats: readonly ListChat[]): readonly ListChat[] =>
  [...new Map(chats.map((chat) => [chat.id, chat])).values()].toSorted(
    (a, b) => b.updatedAt.getTime() - a.updatedAt.getTime()
  )
