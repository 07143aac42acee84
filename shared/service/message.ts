import { z } from "zod"
import {
  chatMessageSchema,
  chatMessagesListSchema,
  messageKeySchema,
  reactionSchema
} from "../records/chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

const listRequest = z.object({
  chatId: z.string(),
  /** A page of that many turns, of which only what is shown. Without it, every version of all. */
  turns: z.int().positive().max(100).optional(),
  /** Only turns below it. */
  cursor: z.int().nullish(),
  /** Says that this is one page of a list, of which the main process keeps no copy of its own. */
  direction: z.enum(["forward", "backward"]).optional()
})

const versionRequest = z.object({
  chatId: z.string(),
  messageId: z.string(),
  messageVersion: z.int()
})

const turnRequest = messageKeySchema.extend({ chatId: z.string(), turn: z.int() })

const reactionRequest = messageKeySchema.extend({
  chatId: z.string(),
  reaction: reactionSchema,
  /** The reason that the user picked, and what the user wrote. */
  reactionDetail: z.string().optional(),
  reactionComment: z.string().optional()
})

const satisfactionPulse = versionRequest.extend({ pulseId: z.string() })
const satisfactionAnswer = satisfactionPulse.extend({
  /** Null when the user did not want to say. */
  reaction: reactionSchema.nullable()
})
const satisfactionDetail = satisfactionPulse.extend({
  reactionDetail: z.string(),
  reactionComment: z.string()
})
const pulseDecision = z.object({ show: z.boolean(), pulseId: z.string().nullable() })

export interface MessageHandlers {
  readonly all: (request: z.output<typeof listRequest>) => z.input<typeof chatMessagesListSchema>
  readonly get: (request: z.infer<typeof versionRequest>) => z.input<typeof chatMessageSchema>
  readonly setActive: (key: z.infer<typeof messageKeySchema>) => void
  readonly delete: (request: z.infer<typeof turnRequest>) => { readonly deletedChat: boolean }
  readonly react: (request: z.infer<typeof reactionRequest>) => void
  readonly checkSatisfactionPulse: (
    request: z.infer<typeof versionRequest>
  ) => z.infer<typeof pulseDecision>
  readonly answerSatisfactionPulse: (answer: z.infer<typeof satisfactionAnswer>) => void
  readonly detailSatisfactionPulse: (detail: z.infer<typeof satisfactionDetail>) => void
}

export const messageRouter = (handlers: MessageHandlers) =>
  router({
    /** A chat's messages, oldest first. */
    all: procedure
      .input(listRequest)
      .output(chatMessagesListSchema)
      .query(({ input }) => handlers.all(input)),
    /** One version with its content, which lists leave out of old messages. */
    get: procedure
      .input(versionRequest)
      .output(chatMessageSchema)
      .query(({ input }) => handlers.get(input)),
    /** Shows another version of a message, and what follows it. */
    setActive: procedure.input(messageKeySchema).mutation(({ input }) => handlers.setActive(input)),
    /** Removes a turn and all that follows it. With the first one the whole chat goes. */
    delete: procedure
      .input(turnRequest)
      .output(z.object({ deletedChat: z.boolean() }))
      .mutation(({ input }) => handlers.delete(input)),
    react: procedure.input(reactionRequest).mutation(({ input }) => handlers.react(input)),
    /** Whether the user should be asked how an answer was. */
    checkSatisfactionPulse: procedure
      .input(versionRequest)
      .output(pulseDecision)
      .query(({ input }) => handlers.checkSatisfactionPulse(input)),
    answerSatisfactionPulse: procedure
      .input(satisfactionAnswer)
      .mutation(({ input }) => handlers.answerSatisfactionPulse(input)),
    detailSatisfactionPulse: procedure
      .input(satisfactionDetail)
      .mutation(({ input }) => handlers.detailSatisfactionPulse(input))
  })
