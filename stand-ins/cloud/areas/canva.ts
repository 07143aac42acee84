import type { CanvaHandlers } from "#shared/service/canva.ts"
import type { Chats } from "../chat/Chats.ts"

export const canva = (chats: Chats): CanvaHandlers => ({
  all: (chatId) => ({ items: chats.openToRead(chatId).canvas() })
})
