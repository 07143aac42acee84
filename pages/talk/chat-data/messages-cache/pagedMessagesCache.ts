/*
 * Keeps a chat's messages in the query client as an infinite query, newest page first, and gives
 * them to callers as one flat list. Most changes go through write, which compares the turns before
 * and after and marks what has gone; replacing one message and adding an older page go past it.
 * Reads of the newest pages share one abort controller for a chat, so a later read or a cancel
 * makes the result of an earlier one be dropped. Older pages follow from the cursor of the last
 * loaded page.
 */
import { hasRunningAnswer, type ChatMessagesList } from "#shared/records/chat/index.ts"
import type { ChatMessagesCache } from "./ChatMessagesCache.ts"
import type { MessagesCacheUtils } from "./getChatMessagesCache.ts"
import {
  fetchPagesDownTo,
  flattenChatMessagesPages,
  markRemovedOffBranch,
  pageTurns,
  replaceMessageOnPage,
  replaceNewestPages,
  updateMessagesPages,
  type MessagesPages
} from "./messagesPages.ts"

/** What the paged read of a chat asks for. Its older pages are read by the cursor. */
export const pagedChatMessagesInput = (chatId: string) => ({ chatId, turns: pageTurns })

/**
 * Undefined tells an infinite query that there are no further pages.
 */
export const getNextChatMessagesCursor = ({ nextCursor }: ChatMessagesList): number | undefined =>
  nextCursor

export function pagedMessagesCache(utils: MessagesCacheUtils): ChatMessagesCache {
  const { queryClient, procedureUtils, api, persistQuery } = utils
  /** By chat: what is being read. A cancelled read still comes, and changes nothing. */
  const reads = new Map<string, AbortController>()
  /** By chat: the next older page, while it is being read. */
  const olderReads = new Map<string, Promise<void>>()

  const keyOf = (chatId: string) =>
    procedureUtils.message.all.infiniteQueryKey(pagedChatMessagesInput(chatId))

  const dataOf = (chatId: string): MessagesPages | undefined =>
    queryClient.getQueryData<MessagesPages>(keyOf(chatId))

  const write = (
    chatId: string,
    change: (data: MessagesPages | undefined) => MessagesPages | undefined
  ): void => {
    queryClient.setQueryData<MessagesPages>(keyOf(chatId), (data) => {
      const changed = change(data)
      // The first data of a chat has nothing to be compared with, and an undefined result makes
      // the query client keep what it has.
      if (!data || !changed) return changed
      // Without a cursor start is 0 and the whole earlier list is compared. With a start of 12, an
      // earlier message of turn 11 is left out and so not taken for a removed one.
      const { items: after, nextCursor: start = 0 } = flattenChatMessagesPages(changed)
      // Older ones may only be no longer loaded.
      const before = flattenChatMessagesPages(data).items.filter(({ turn }) => turn >= start)
      return markRemovedOffBranch(changed, before, after)
    })
  }

  // A null cursor asks for the newest page, a number for the page that begins there.
  const readPage = (chatId: string, cursor: number | null): Promise<ChatMessagesList> =>
    api.message.all.query({ ...pagedChatMessagesInput(chatId), cursor, direction: "forward" })

  const readOlder = async (chatId: string, cursor: number): Promise<void> => {
    const page = await readPage(chatId, cursor)
    // The page fits only if the last loaded page still ends at the cursor it was read with. If the
    // pages were replaced meanwhile and now end at 20 instead of 12, the updater gives undefined
    // and nothing is written, so no turns are skipped or doubled.
    queryClient.setQueryData<MessagesPages>(keyOf(chatId), (data) =>
      data?.pages.at(-1)?.nextCursor === cursor
        ? { pages: [...data.pages, page], pageParams: [...data.pageParams, cursor] }
        : undefined
    )
  }

  /** Reads the newest pages down to a turn, and shows them unless a change has come before them. */
  const loadNewest = async (chatId: string, turn?: number): Promise<void> => {
    // The newer read takes over, so that two answers coming in the wrong order can't put older
    // pages over newer ones.
    reads.get(chatId)?.abort()
    const read = new AbortController()
    reads.set(chatId, read)
    try {
      const pages = await fetchPagesDownTo(readPage, chatId, turn)
      if (!read.signal.aborted) write(chatId, (data) => replaceNewestPages(data, pages))
    } finally {
      // A later read may have put its own controller here by now. Deleting that one would leave
      // cancel with nothing to abort.
      if (reads.get(chatId) === read) reads.delete(chatId)
    }
  }

  return {
    getData({ chatId }) {
      const data = dataOf(chatId)
      return data && flattenChatMessagesPages(data)
    },
    setData: ({ chatId }, next) =>
      write(chatId, (data) => {
        const list =
          typeof next === "function" ? next(data && flattenChatMessagesPages(data)) : next
        return list && updateMessagesPages(data, () => list.items)
      }),
    replaceMessage(message) {
      const data = dataOf(message.chatId)
      const replaced = data ? replaceMessageOnPage(data, message) : null
      if (replaced) queryClient.setQueryData(keyOf(message.chatId), replaced)
      return replaced !== null
    },
    async cancel({ chatId }) {
      // Both steps are needed: loadNewest reads outside the query client, so cancelQueries alone
      // would not keep its result from being written.
      reads.get(chatId)?.abort()
      await queryClient.cancelQueries({ queryKey: keyOf(chatId) })
    },
    // Without an answer the page goes on with what it has, which then counts as old.
    refresh: ({ chatId }) =>
      loadNewest(chatId).catch(() =>
        queryClient.invalidateQueries({ queryKey: keyOf(chatId), refetchType: "none" })
      ),
    loadOlder({ chatId }) {
      const cursor = dataOf(chatId)?.pages.at(-1)?.nextCursor
      if (cursor === undefined) return Promise.resolve()
      // Whoever asks while a page is on its way gets the same promise, so the page is read once.
      // The entry goes when the read settles, also after a failure, so that it can be tried again.
      const read =
        olderReads.get(chatId) ?? readOlder(chatId, cursor).finally(() => olderReads.delete(chatId))
      olderReads.set(chatId, read)
      return read
    },
    loadSwitchedBranch: ({ chatId, fromTurn }) => loadNewest(chatId, fromTurn),
    async loadVersionBranch({ chatId, id: messageId, version: messageVersion }) {
      // The turn has to be known first, as it says how far down the pages must be read.
      const { turn } = await api.message.get.query({ chatId, messageId, messageVersion })
      await loadNewest(chatId, turn)
    },
    fetchNewest: ({ chatId }) => readPage(chatId, null).catch(() => null),
    setNewest: ({ chatId }, newest) => write(chatId, (data) => replaceNewestPages(data, [newest])),
    persist({ chatId }) {
      const data = dataOf(chatId)
      // An answer that is still running is not stored half written.
      if (data && !hasRunningAnswer(data)) persistQuery(keyOf(chatId))
    }
  }
}
