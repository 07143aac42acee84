const listeners = new Set<() => void>()

/** Calls back each time the user asks for a new chat. Gives the function that ends it. */
export function onNewChatStarted(callback: () => void): () => void {
  listeners.add(callback)
  return () => void listeners.delete(callback)
}

export function reportNewChatStarted(): void {
  for (const listener of listeners) listener()
}
