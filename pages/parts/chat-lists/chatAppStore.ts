import { useSyncExternalStore } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { UnreadChat } from "#shared/service/notifications.ts"
import { keepForAccount } from "../../service/account-change/index.ts"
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
  /** The next chat that is made goes to the pinned ones. */
  readonly pinNextNewChat: boolean
}

const empty: ChatAppState = {
  unreadChatIdsMap: {},
  unreadChatProductTypes: {},
  unreadProjectChatIdsMap: {},
  isGeneratingByChatId: {},
  pinNextNewChat: false
}

let state = empty
const listeners = new Set<() => void>()

const set = (change: Partial<ChatAppState>): void => {
  state = { ...state, ...change }
  for (const listener of listeners) listener()
}

/** What the page knows of chats that it does not show. */
export const chatAppStore = {
  getState: (): ChatAppState => state,

  subscribe: (listener: () => void): (() => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },

  markChatUnread(chatId: string, productType: ProductType | null): void {
    const { unreadChatIdsMap, unreadChatProductTypes } = state
    set({
      unreadChatIdsMap: { ...unreadChatIdsMap, [chatId]: true },
      ...(productType && {
        unreadChatProductTypes: { ...unreadChatProductTypes, [chatId]: productType }
      })
    })
  },

  setUnreadChatProject(chatId: string, projectId: string | null): void {
    const { unreadProjectChatIdsMap } = state
    set({
      unreadProjectChatIdsMap: setUnreadChatProject(unreadProjectChatIdsMap, chatId, projectId)
    })
  },

  markChatReadInStore(chatId: string): void {
    set({
      unreadChatIdsMap: withoutKey(state.unreadChatIdsMap, chatId),
      unreadChatProductTypes: withoutKey(state.unreadChatProductTypes, chatId),
      unreadProjectChatIdsMap: removeChatFromUnreadProjects(state.unreadProjectChatIdsMap, chatId)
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
    const { isGeneratingByChatId } = state
    if (Boolean(isGeneratingByChatId[chatId]) === isGenerating) return
    set({
      isGeneratingByChatId: isGenerating
        ? { ...isGeneratingByChatId, [chatId]: true }
        : withoutKey(isGeneratingByChatId, chatId)
    })
  },

  setPinNextNewChat(pinNextNewChat: boolean): void {
    set({ pinNextNewChat })
  }
}

keepForAccount({ reset: () => set(empty) })

/** One value of the store. It has to be the same one as long as nothing has changed. */
export const useStore = <Value>(select: (state: ChatAppState) => Value): Value =>
  useSyncExternalStore(chatAppStore.subscribe, () => select(state))
