import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import {
  chatAppStore,
  useStore,
  withChatsMarkedUnreadAheadOfServer
} from "../../chat-lists/index.ts"
import { useAppNavigationLocationGetter, useAppNavigationSelector } from "../../navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../product-surfaces/index.ts"
import { procedureUtils } from "../../query/index.ts"
import { readMissingTitle } from "./readMissingTitle.ts"
import { useMarkChatRead } from "./useMarkChatRead.ts"

const refreshMs = 30_000
/** While an answer is being written in a chat that the page has left. */
const refreshDuringReplyMs = 3000
/** An answer that was stopped elsewhere never makes its chat unread. */
const longestReplyMs = 10 * 60_000

/** Keeps the store's unread chats those of the service. A chat that the user opens is read. */
export function useUnreadChats(): void {
  const markChatRead = useMarkChatRead()
  const getLocation = useAppNavigationLocationGetter()
  const openChatId = useAppNavigationSelector(({ pathname }) => getUrlChatIdFromPathname(pathname))
  const isReplyExpected = useStore(({ isGeneratingByChatId }) =>
    Object.keys(isGeneratingByChatId).some((chatId) => chatId !== openChatId)
  )
  const { data } = useQuery(
    procedureUtils.notifications.unreadChats.queryOptions(undefined, {
      refetchInterval: isReplyExpected ? refreshDuringReplyMs : refreshMs
    })
  )
  useEffect(() => {
    if (!data) return
    const chats = withChatsMarkedUnreadAheadOfServer(data)
    chatAppStore.setUnreadChats(chats)
    for (const { chatId } of chats) {
      // Of an open chat its own page knows more.
      if (chatId !== getUrlChatIdFromPathname(getLocation().pathname)) {
        chatAppStore.setGenerating(chatId, false)
        void readMissingTitle(chatId)
      }
    }
  }, [data, getLocation])

  useEffect(() => {
    if (!isReplyExpected) return undefined
    const timer = setTimeout(() => {
      for (const chatId of Object.keys(chatAppStore.getState().isGeneratingByChatId)) {
        if (chatId !== openChatId) chatAppStore.setGenerating(chatId, false)
      }
    }, longestReplyMs)
    return () => clearTimeout(timer)
  }, [isReplyExpected, openChatId])

  const isOpenChatUnread = useStore(
    ({ unreadChatIdsMap }) => openChatId !== null && openChatId in unreadChatIdsMap
  )
  useEffect(() => {
    if (isOpenChatUnread && openChatId !== null) markChatRead(openChatId)
  }, [isOpenChatUnread, markChatRead, openChatId])
}
