import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"

/**
 * New chats whose first question has not got through, and whose place another new chat has taken. They go
 * on trying, and leave as soon as the service has made them.
 */
class AsideChats {
  #chats: readonly ChatConversation[] = []
  readonly #listeners = new Listeners()

  readonly subscribe = this.#listeners.subscribe

  readonly getChats = (): readonly ChatConversation[] => this.#chats

  put(chat: ChatConversation): void {
    chat.setAside(true)
    this.#set([...this.#chats, chat])
    const stop = chat.subscribe(() => {
      if (chat.getState().unsent && this.#chats.includes(chat)) return
      stop()
      this.#remove(chat)
    })
  }

  takeBack(chat: ChatConversation): void {
    chat.setAside(false)
    this.#remove(chat)
  }

  /** Those of one account. */
  forget(): void {
    this.#set([])
  }

  #remove(chat: ChatConversation): void {
    if (this.#chats.includes(chat)) this.#set(this.#chats.filter((other) => other !== chat))
  }

  #set(chats: readonly ChatConversation[]): void {
    this.#chats = chats
    this.#listeners.tell()
  }
}

export const asideChats = new AsideChats()

keepForAccount({
  stop: () => asideChats.getChats().forEach((chat) => chat.end()),
  reset: () => asideChats.forget()
})
