/*
 * Fetches a chat's newest messages and copies only their computerAccess onto the cached user
 * messages of the same id and version. Other fields, answers and messages beyond the fetched ones
 * stay as they are.
 */
import { type ChatMessage, nameMessage } from "#shared/records/chat/index.ts"
import type { ChatMessagesCache } from "../../chat-data/index.ts"

/** Reads again which access to the computer the service has recorded for the user's messages. */
export async function refreshLocalFolders({
  messagesCache,
  chatId
}: {
  readonly messagesCache: Pick<ChatMessagesCache, "fetchNewest" | "setData">
  readonly chatId: string
}): Promise<void> {
  const newest = await messagesCache.fetchNewest({ chatId })
  if (!newest) return
  const fresh = new Map(newest.items.map((message) => [nameMessage(message), message]))
  const toFresh = (message: ChatMessage): ChatMessage => {
    const known = message.role === "user" && fresh.get(nameMessage(message))
    return known ? { ...message, computerAccess: known.computerAccess } : message
  }
  // The list is read here, after the wait, and a missing one stays missing.
  messagesCache.setData({ chatId }, (list) => list && { ...list, items: list.items.map(toFresh) })
}
