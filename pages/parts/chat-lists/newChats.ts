import { Listeners } from "#shared/helpers/values/Listeners.ts"

const listeners = new Listeners()

/** Calls back each time the user asks for a new chat. Gives the function that ends it. */
export function onNewChatStarted(callback: () => void): () => void {
  return listeners.subscribe(callback)
}

export function reportNewChatStarted(): void {
  listeners.tell()
}
