/*
 * Keeps the whole list of a chat under one plain query key and reads and writes it there directly.
 * The methods that load older turns or another branch resolve at once, and refresh only marks the
 * query as stale, which makes the client read it again where it is in use.
 */
import {
  hasRunningAnswer,
  isSameMessage,
  type ChatMessagesList
} from "#shared/records/chat/index.ts"
import type { ChatMessagesCache } from "./ChatMessagesCache.ts"
import type { MessagesCacheUtils } from "./getChatMessagesCache.ts"

const isThere = (): Promise<void> => Promise.resolve()

/** Holds every version of all messages, so there is never more to load. */
export function wholeMessagesCache(utils: MessagesCacheUtils): ChatMessagesCache {
  const { queryClient, procedureUtils, api, persistQuery } = utils
  const keyOf = (chatId: string) => procedureUtils.message.all.queryKey({ chatId })
  const setData: ChatMessagesCache["setData"] = ({ chatId }, next) =>
    void queryClient.setQueryData<ChatMessagesList>(keyOf(chatId), next)

  return {
    getData: ({ chatId }) => queryClient.getQueryData<ChatMessagesList>(keyOf(chatId)),
    setData,
    replaceMessage(message) {
      const { chatId } = message
      const list = queryClient.getQueryData<ChatMessagesList>(keyOf(chatId))
      const index = list ? list.items.findLastIndex((item) => isSameMessage(item, message)) : -1
      // Without a list or a match nothing is written, and false tells the caller so.
      if (!list || index < 0) return false
      // The array is copied with one item changed, as cached data must not be mutated in place.
      setData({ chatId }, { ...list, items: list.items.with(index, message) })
      return true
    },
    cancel: ({ chatId }) => queryClient.cancelQueries({ queryKey: keyOf(chatId) }),
    refresh: ({ chatId }) => queryClient.invalidateQueries({ queryKey: keyOf(chatId) }),
    loadOlder: isThere,
    loadSwitchedBranch: isThere,
    loadVersionBranch: isThere,
    // A failed read gives null instead of rejecting.
    fetchNewest: ({ chatId }) => api.message.all.query({ chatId }).catch(() => null),
    setNewest: setData,
    persist({ chatId }) {
      const data = queryClient.getQueryData<ChatMessagesList>(keyOf(chatId))
      if (data && !hasRunningAnswer(data)) persistQuery(keyOf(chatId))
    }
  }
}
