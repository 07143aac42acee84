import { z } from "zod"
import { productTypeSchema } from "../records/chat/ChatRecord.ts"
import { procedure, router } from "./procedures.ts"

const joinRequest = z.object({
  /** Null for a new chat, which is made with the first thing that is said. */
  chatId: z.string().nullable(),
  productType: productTypeSchema,
  projectId: z.string().nullish(),
  isTemporary: z.boolean().optional()
})
export type JoinRequest = z.infer<typeof joinRequest>

export interface VoiceHandlers {
  readonly join: (request: JoinRequest) => { readonly token: string }
}

export const voiceRouter = (handlers: VoiceHandlers) =>
  router({
    /** Opens a room, with an agent who knows the chat. The token lets its bearer in. */
    join: procedure
      .input(joinRequest)
      .output(z.object({ token: z.string() }))
      .mutation(({ input }) => handlers.join(input))
  })
