import { z } from "zod"
import { visibilitySchema } from "../records/chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

const copySchema = z.object({
  id: z.string(),
  /** Private after its owner has taken it back. */
  visibility: visibilitySchema
})

const chatShareSchema = z.discriminatedUnion("exists", [
  z.object({ exists: z.literal(false) }),
  z.object({ exists: z.literal(true), copy: copySchema })
])

const chatSchema = z.object({ chatId: z.string() })

const newShareSchema = chatSchema.extend({
  /** The project that the chat is in, if any. */
  projectId: z.string().optional()
})

const shareSwitchSchema = chatSchema.extend({ copyId: z.string(), enabled: z.boolean() })

/** The copy of a chat that others may read. */
export type ChatShare = z.infer<typeof chatShareSchema>
export type SharedCopy = z.infer<typeof copySchema>
export type NewChatShare = z.infer<typeof newShareSchema>
export type ChatShareSwitch = z.infer<typeof shareSwitchSchema>

export interface ChatShareHandlers {
  readonly get: (chatId: string) => ChatShare
  readonly create: (request: NewChatShare) => SharedCopy
  readonly toggle: (request: ChatShareSwitch) => SharedCopy
}

export const chatShareRouter = (handlers: ChatShareHandlers) =>
  router({
    get: procedure
      .input(chatSchema)
      .output(chatShareSchema)
      .query(({ input }) => handlers.get(input.chatId)),
    /** Copies the chat as it is. Everybody may read the copy at `/chat/ID`. */
    create: procedure
      .input(newShareSchema)
      .output(copySchema)
      .mutation(({ input }) => handlers.create(input)),
    /** Takes the copy back, or brings it up to date for everybody to read. Its id stays. */
    toggle: procedure
      .input(shareSwitchSchema)
      .output(copySchema)
      .mutation(({ input }) => handlers.toggle(input))
  })
