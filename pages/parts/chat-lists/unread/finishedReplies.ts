import type { QueryClient } from "@tanstack/react-query"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { UnreadChat } from "#shared/service/notifications.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { chatAppStore } from "../chatAppStore.ts"
import { invalidateUnreadProjects, upsertUnreadChatInCache } from "./unreadChatsCache.ts"
import { getProjectIdsForChat } from "./unreadProjects.ts"

/** A reply that ended while the user was elsewhere. */
export interface FinishedReply {
  readonly chatId: string
  /** Absent when the caller cannot tell; null for none. */
  readonly projectId?: string | null
  readonly productType: ProductType
}

/** How long the service may take to learn of an unread chat. */
export const MARKED_AHEAD_OF_SERVER_MS = 60_000

/** When the page marked a chat unread, in milliseconds since 1970. */
const markedAheadOfServerAtByChatId = new Map<string, number>()
keepForAccount({ reset: () => markedAheadOfServerAtByChatId.clear() })

/** The service's list may lack the chat for a while: the mark stays until it has it. */
export function markUnreadAheadOfServer(queryClient: QueryClient, reply: FinishedReply): void {
  markedAheadOfServerAtByChatId.set(reply.chatId, Date.now())
  markFinishedReplyUnread(queryClient, reply)
}

export function markFinishedReplyUnread(queryClient: QueryClient, reply: FinishedReply): void {
  const { chatId, projectId, productType } = reply
  chatAppStore.markChatUnread(chatId, productType)
  upsertUnreadChatInCache(queryClient, reply)
  if (projectId === undefined) return
  const { unreadProjectChatIdsMap } = chatAppStore.getState()
  const changed = new Set(getProjectIdsForChat(unreadProjectChatIdsMap, chatId))
  chatAppStore.setUnreadChatProject(chatId, projectId)
  if (projectId !== null) changed.add(projectId)
  invalidateUnreadProjects(queryClient, changed)
}

/** Adds to the service's list what only the page knows yet. */
export function withChatsMarkedUnreadAheadOfServer(
  chats: readonly UnreadChat[]
): readonly UnreadChat[] {
  const now = Date.now()
  const { unreadChatIdsMap, unreadChatProductTypes, unreadProjectChatIdsMap } =
    chatAppStore.getState()
  for (const [chatId, markedAt] of markedAheadOfServerAtByChatId) {
    if (!unreadChatIdsMap[chatId] || now - markedAt > MARKED_AHEAD_OF_SERVER_MS) {
      markedAheadOfServerAtByChatId.delete(chatId)
    }
  }
  const known = new Set(chats.map(({ chatId }) => chatId))
  const ahead = [...markedAheadOfServerAtByChatId.keys()]
    .filter((chatId) => !known.has(chatId))
    .map((chatId) => ({
      chatId,
      projectId: getProjectIdsForChat(unreadProjectChatIdsMap, chatId)[0] ?? null,
      productType: unreadChatProductTypes[chatId] ?? null
    }))
  return [...chats, ...ahead]
}
