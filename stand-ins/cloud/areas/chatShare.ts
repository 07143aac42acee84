/*
 * Shares a chat through a copy that is public or private. The copy lives with the chat, and each
 * change goes through one helper that stores it and returns it.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { ChatShareHandlers, SharedCopy } from "#shared/service/chatShare.ts"
import type { Chats } from "../chats/Chats.ts"

export const chatShare = (chats: Chats): ChatShareHandlers => {
  // Undefined when the chat has not been shared. Only the first copy counts here.
  const copyOf = (chatId: string) => chats.find(chatId).copies[0] as SharedCopy | undefined
  const put = (chatId: string, copy: SharedCopy): SharedCopy => {
    chats.share(chatId, copy)
    return copy
  }
  return {
    get(chatId) {
      const copy = copyOf(chatId)
      return copy ? { exists: true, copy } : { exists: false }
    },
    // Sharing again reuses the id of the existing copy and makes it public, so whatever refers to
    // that id stays valid.
    create: ({ chatId }) =>
      put(chatId, { id: copyOf(chatId)?.id ?? randomUUID(), visibility: "public" }),
    toggle({ chatId, copyId, enabled }) {
      // A chat without a copy ends here too, since undefined equals no copyId.
      if (copyOf(chatId)?.id !== copyId) {
        throw new TRPCError({ code: "NOT_FOUND", message: "The chat has no such copy." })
      }
      // Switching off keeps the copy as private with its id, so it can be switched on again.
      return put(chatId, { id: copyId, visibility: enabled ? "public" : "private" })
    }
  }
}
