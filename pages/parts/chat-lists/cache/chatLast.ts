import type { InfiniteData } from "@tanstack/react-query"
import type { ListChat } from "#shared/service/chat.ts"

export interface ChatLastPage {
  readonly items: ListChat[]
  /** Absent on the last page. */
  readonly nextCursor?: Date | undefined
}

/** A list of chats as the page keeps it: whole, or by pages. */
export type ChatLast = ChatLastPage | InfiniteData<ChatLastPage>

export const getChatLastItems = (list: ChatLast): readonly ListChat[] =>
  "pages" in list ? list.pages.flatMap(({ items }) => items) : list.items

/** Puts the chat at the top, unless the list has it already. */
export function prependChatLastItem(list: ChatLast, chat: ListChat): ChatLast {
  if (getChatLastItems(list).some(({ id }) => id === chat.id)) return list
  if (!("pages" in list)) return { ...list, items: [chat, ...list.items] }
  const [first, ...others] = list.pages
  if (!first) return list
  return { ...list, pages: [{ ...first, items: [chat, ...first.items] }, ...others] }
}

/** The same list when it does not have the chat. */
export const removeChatLastItem = (list: ChatLast, chatId: string): ChatLast =>
  changePagesWith(list, chatId, (items) => items.filter(({ id }) => id !== chatId))

export const changeChatLastItem = (
  list: ChatLast,
  chatId: string,
  change: Partial<ListChat>
): ChatLast =>
  changePagesWith(list, chatId, (items) =>
    items.map((chat) => (chat.id === chatId ? { ...chat, ...change } : chat))
  )

function changePagesWith(
  list: ChatLast,
  chatId: string,
  changeItems: (items: readonly ListChat[]) => ListChat[]
): ChatLast {
  if (!getChatLastItems(list).some(({ id }) => id === chatId)) return list
  const changePage = (page: ChatLastPage): ChatLastPage =>
    page.items.some(({ id }) => id === chatId) ? { ...page, items: changeItems(page.items) } : page
  return "pages" in list ? { ...list, pages: list.pages.map(changePage) } : changePage(list)
}
