import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { ChatMessagesCache } from "./ChatMessagesCache.ts"

/** Puts a message that was read with its content in the place of the one without. */
export function storeLoadedMessageContent(
  cache: Pick<ChatMessagesCache, "replaceMessage">,
  loaded: ChatMessage
): void {
  cache.replaceMessage(loaded)
}
