import { Listeners } from "#shared/helpers/values/Listeners.ts"

type Listener = (chatId: string) => void

const listeners = new Listeners<[chatId: string]>()

/** Calls back for each chat that is made on this page. Gives the function that ends it. */
export function onChatCreated(listener: Listener): () => void {
  return listeners.subscribe(listener)
}

export function reportCreatedChat(chatId: string): void {
  listeners.tell(chatId)
}
