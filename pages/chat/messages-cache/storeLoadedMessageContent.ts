import type { ChatMessage } from "#shared/chat/index.ts"
import type { ChatMessagesCache } from "./ChatMessagesCache.ts"

/** Puts a message that was read with its content in the place of the one without. */
export function storeLoadedMessageContent(
  cache: Pick<ChatMessagesCache, "setData">,
  loaded: ChatMessage
): void {
  const { chatId, id, version } = loaded
  cache.setData({ chatId }, (list) => {
    const index = list?.items.findIndex((item) => item.id === id && item.version === version) ?? -1
    return list && index >= 0 ? { ...list, items: list.items.with(index, loaded) } : list
  })
}
