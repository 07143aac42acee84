import {
  getChatMessagesCache,
  type MessagesCacheUtils,
  storeLoadedMessageContent
} from "../../chat-data/index.ts"

/**
 * Reads the content of a message that came without it. When that fails the message stays as it was, and
 * is asked for again when somebody looks at it.
 */
export async function loadOmittedMessageContent(
  utils: MessagesCacheUtils,
  request: { readonly chatId: string; readonly messageId: string; readonly messageVersion: number }
): Promise<void> {
  const { chatId, messageId, messageVersion } = request
  const cache = getChatMessagesCache(utils)
  const message = cache
    .getData({ chatId })
    ?.items.find(({ id, version }) => id === messageId && version === messageVersion)
  if (!message?.contentOmitted) return
  const loaded = await utils.api.message.get.query(request).catch(() => null)
  if (loaded) storeLoadedMessageContent(cache, loaded)
}
