import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import {
  chatAppStore,
  useDesktopUnreadChats,
  useStore,
  withChatsMarkedUnreadAheadOfServer
} from "../../../parts/chat-lists/index.ts"
import {
  useAppNavigationLocationGetter,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { getUrlChatIdFromPathname, useServesChat } from "../../../service/product-surfaces/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { describeUnreadChat } from "./describeUnreadChat.ts"
import { readMissingTitle } from "./readMissingTitle.ts"
import { useMarkChatRead } from "./useMarkChatRead.ts"
import { useUnseenReply } from "./useUnseenReply.ts"

const refreshMs = 30_000
/** While an answer is being written in a chat that the page has left. */
const refreshDuringReplyMs = 3000
/** An answer that was stopped elsewhere never makes its chat unread. */
const longestReplyMs = 10 * 60_000

/**
 * Keeps the store's unread chats those of the service, and the desktop's those of the store. A chat
 * that the user opens is read.
 */
export function useUnreadChats(): void {
  const markChatRead = useMarkChatRead()
  const desktop = useDesktopUnreadChats()
  const servesChat = useServesChat()
  const getLocation = useAppNavigationLocationGetter()
  const openChatId = useAppNavigationSelector(({ pathname }) => getUrlChatIdFromPathname(pathname))
  const isReplyExpected = useStore(({ isGeneratingByChatId }) =>
    Object.keys(isGeneratingByChatId).some((chatId) => chatId !== openChatId)
  )
  const [unseenChatId, seeReply] = useUnseenReply(openChatId)
  const { data } = useQuery(
    procedureUtils.notifications.unreadChats.queryOptions(undefined, {
      refetchInterval: isReplyExpected ? refreshDuringReplyMs : refreshMs,
      // The desktop tells of answers while nobody sees the window.
      refetchIntervalInBackground: desktop !== null
    })
  )
  useEffect(() => {
    if (!data) return undefined
    const chats = withChatsMarkedUnreadAheadOfServer(data)
    chatAppStore.setUnreadChats(chats)
    // Of an open chat its own page knows more.
    const openChatId = getUrlChatIdFromPathname(getLocation().pathname)
    const others = chats.filter(({ chatId }) => chatId !== openChatId)
    for (const { chatId } of others) chatAppStore.setGenerating(chatId, false)
    let isLatest = true
    const tellDesktop = async () => {
      const productType = getLocation().pathname.startsWith("/chat/") ? "chat" : "work"
      const unseen = unseenChatId === null ? [] : [{ chatId: unseenChatId, productType } as const]
      const told = [...others, ...unseen]
      await Promise.all(told.map(({ chatId }) => readMissingTitle(chatId)))
      const described = await Promise.all(told.map((chat) => describeUnreadChat(chat, servesChat)))
      if (isLatest) desktop?.setUnreadChats({ chats: described })
    }
    void tellDesktop()
    return () => {
      isLatest = false
    }
  }, [data, desktop, getLocation, servesChat, unseenChatId])
  useEffect(
    () =>
      desktop?.onMarkAllRead(() => {
        seeReply()
        for (const chatId of Object.keys(chatAppStore.getState().unreadChatIdsMap)) {
          markChatRead(chatId)
        }
      }),
    [desktop, markChatRead, seeReply]
  )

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
