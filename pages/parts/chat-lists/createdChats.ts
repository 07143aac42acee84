type Listener = (chatId: string) => void

const listeners = new Set<Listener>()

/** Calls back for each chat that is made on this page. Gives the function that ends it. */
export function onChatCreated(listener: Listener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function reportCreatedChat(chatId: string): void {
  for (const listener of listeners) listener(chatId)
}
