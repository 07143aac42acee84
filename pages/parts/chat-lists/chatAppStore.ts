import { useSyncExternalStore } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { UnreadChat } from "#shared/service/notifications.ts"
import { PageStore } from "../../service/account-change/index.ts"
import {
  removeChatFromUnreadProjects,
  setUnreadChatProject,
  withoutKey,
  type UnreadProjects
} from "./unread/unreadProjects.ts"

export interface ChatAppState {
  readonly unreadChatIdsMap: Readonly<Record<string, true>>
  /** Of unread chats, as far as it is known. */
  readonly unreadChatProductTypes: Readonly<Record<string, ProductType>>
  readonly unreadProjectChatIdsMap: UnreadProjects
  /** Chats in which an answer is being written, also while another page is shown. */
  readonly isGeneratingByChatId: Readonly<Record<string, true>>
  /** Chats with a message that has not got through. */
  readonly unsentChatIds: ReadonlySet<string>
  /** The next chat that is made goes to the pinned ones. */
  readonly pinNextNewChat: boolean
}

const empty: ChatAppState = {
  unreadChatIdsMap: {},
  unreadChatProductTypes: {},
  unreadProjectChatIdsMap: {},
  isGeneratingByChatId: {},
  unsentChatIds: new Set(),
  pinNextNewChat: false
}

const store = new PageStore(empty)

const set = (change: Partial<ChatAppState>): void => store.set({ ...store.get(), ...change })

/** What the page knows of chats that it does not show. */
export const chatAppStore = {
  getState: store.get,
  subscribe: store.subscribe,

  markChatUnread(chatId: string, productType: ProductType | null): void {
    const { unreadChatIdsMap, unreadChatProductTypes } = store.get()
    set({
      unreadChatIdsMap: { ...unreadChatIdsMap, [chatId]: true },
      ...(productType && {
        unreadChatProductTypes: { ...unreadChatProductTypes, [chatId]: productType }
      })
    })
  },

  setUnreadChatProject(chatId: string, projectId: string | null): void {
    const { unreadProjectChatIdsMap } = store.get()
    set({
      unreadProjectChatIdsMap: setUnreadChatProject(unreadProjectChatIdsMap, chatId, projectId)
    })
  },

  markChatReadInStore(chatId: string): void {
    const { unreadChatIdsMap, unreadChatProductTypes, unreadProjectChatIdsMap } = store.get()
    set({
      unreadChatIdsMap: withoutKey(unreadChatIdsMap, chatId),
      unreadChatProductTypes: withoutKey(unreadChatProductTypes, chatId),
      unreadProjectChatIdsMap: removeChatFromUnreadProjects(unreadProjectChatIdsMap, chatId)
    })
  },

  /** These are unread from now on, and no others. */
  setUnreadChats(chats: readonly UnreadChat[]): void {
    set({
      unreadChatIdsMap: Object.fromEntries(chats.map(({ chatId }) => [chatId, true])),
      unreadChatProductTypes: Object.fromEntries(
        chats.flatMap(({ chatId, productType }) => (productType ? [[chatId, productType]] : []))
      ),
      unreadProjectChatIdsMap: chats.reduce<UnreadProjects>(
        (projects, { chatId, projectId }) => setUnreadChatProject(projects, chatId, projectId),
        {}
      )
    })
  },

  setGenerating(chatId: string, isGenerating: boolean): void {
    const { isGeneratingByChatId } = store.get()
    if (Boolean(isGeneratingByChatId[chatId]) === isGenerating) return
    set({
      isGeneratingByChatId: isGenerating
        ? { ...isGeneratingByChatId, [chatId]: true }
        : withoutKey(isGeneratingByChatId, chatId)
    })
  },

  setUnsentChats(chatIds: readonly string[]): void {
    const { unsentChatIds } = store.get()
    const isSame =
      chatIds.length === unsentChatIds.size && chatIds.every((id) => unsentChatIds.has(id))
    if (!isSame) set({ unsentChatIds: new Set(chatIds) })
  },

  setPinNextNewChat(pinNextNewChat: boolean): void {
    set({ pinNextNewChat })
  }
}

/** One value of the store. It has to be the same one as long as nothing has changed. */
export const useStore = <Value>(select: (state: ChatAppState) => Value): Value =>
  useSyncExternalStore(store.subscribe, () => select(store.get()))
