import type { ListChat, PinnedPlace } from "#shared/service/chat.ts"
import { type DropPosition, moveBeside } from "../../../parts/chat-lists/index.ts"

/** Where a pinned chat comes to stand, or null when that changes nothing. */
export function getPinnedChatReorder(
  chatIds: readonly string[],
  chatId: string,
  targetId: string,
  position: DropPosition
): PinnedPlace | null {
  const order = moveBeside(chatIds, chatId, targetId, position)
  if (order.every((id, index) => id === chatIds[index])) return null
  const place = order.indexOf(chatId)
  return {
    chatId,
    previousChatId: order[place - 1] ?? null,
    nextChatId: order[place + 1] ?? null
  }
}

export function applyPinnedChatReorder(
  chats: readonly ListChat[],
  { chatId, previousChatId }: Pick<PinnedPlace, "chatId" | "previousChatId">
): ListChat[] {
  const moved = chats.find(({ id }) => id === chatId)
  if (!moved) return [...chats]
  const others = chats.filter((chat) => chat !== moved)
  // After none, and after one that has gone, is at the top.
  const place = others.findIndex(({ id }) => id === previousChatId) + 1
  return others.toSpliced(place, 0, moved)
}
