/*
 * Lists the unread chats, and marks one as read by noting when it was seen.
 */
import type { NotificationsHandlers } from "#shared/service/notifications.ts"
import type { Chats } from "../chats/Chats.ts"

export const notifications = (chats: Chats, now: () => number): NotificationsHandlers => ({
  unreadChats: () => chats.unread(),
  markChatRead: (chatId) => void chats.change(chatId, { seenAt: now() })
})
