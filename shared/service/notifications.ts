/*
 * Serves a user's unread chats and marks one as read: zod checks what goes in and the list that
 * comes out, while the handlers passed in do the work.
 */
import { z } from "zod"
import { productTypeSchema } from "../records/chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

const unreadChatSchema = z.object({
  chatId: z.string(),
  projectId: z.string().nullable(),
  productType: productTypeSchema.nullable()
})

export type UnreadChat = z.infer<typeof unreadChatSchema>

export interface NotificationsHandlers {
  readonly unreadChats: () => UnreadChat[]
  /**
   * No output schema stands behind this one, so whatever a handler returns goes to the caller
   * unchecked.
   */
  readonly markChatRead: (chatId: string) => void
}

export const notificationsRouter = (handlers: NotificationsHandlers) =>
  router({
    /** Chats with an answer that the user has not seen, the newest first. */
    unreadChats: procedure.output(z.array(unreadChatSchema)).query(() => handlers.unreadChats()),
    markChatRead: procedure
      .input(z.object({ chatId: z.string() }))
      .mutation(({ input }) => handlers.markChatRead(input.chatId))
  })
