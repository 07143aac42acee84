import type { QueryClient } from "@tanstack/react-query"
import {
  apiWithoutReact,
  persistQuery,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"
import type { ChatMessagesCache } from "./ChatMessagesCache.ts"
import { pagedMessagesCache } from "./pagedMessagesCache.ts"
import { wholeMessagesCache } from "./wholeMessagesCache.ts"

/** The page's copies of the service's data, and how to ask the service itself. */
export interface MessagesCacheUtils {
  readonly queryClient: QueryClient
  readonly procedureUtils: Pick<typeof procedureUtils, "message">
  readonly api: Pick<typeof apiWithoutReact, "message">
  readonly persistQuery: typeof persistQuery
}

const pageUtils: MessagesCacheUtils = {
  queryClient,
  procedureUtils,
  api: apiWithoutReact,
  persistQuery
}

const caches = new WeakMap<MessagesCacheUtils, ChatMessagesCache>()

/** The same cache each time, for all who read or change a chat's messages. */
export function getChatMessagesCache(utils: MessagesCacheUtils = pageUtils): ChatMessagesCache {
  const cache =
    caches.get(utils) ?? (isPaged ? pagedMessagesCache(utils) : wholeMessagesCache(utils))
  caches.set(utils, cache)
  return cache
}

/** Long chats would take seconds to read whole. */
export const isPaged = true as boolean

/** The conversation's route reads the messages in the same way. */
export const useIsChatMessagesPaged = (): boolean => isPaged

export const useChatMessagesCache = (): ChatMessagesCache => getChatMessagesCache()
