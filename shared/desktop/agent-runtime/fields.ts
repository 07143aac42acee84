import { z } from "zod"
import { MessageContextSchema } from "../../service/code/content.ts"
import { AppServerContentBlockSchema, UserDisplayContentSchema } from "./content.ts"

/** The answer of a method that has nothing to say. Nobody reads it. */
export const ack = z.unknown()

export const sessionId = z.string()
export const sessionIdOnly = z.object({ sessionId })

/** The work is done once for each key, over a restart too. A refusal is not remembered. */
export const idempotencyKey = z.string()

/** A user's message on its way to the agent. */
export const userMessage = {
  message: z.array(AppServerContentBlockSchema),
  /** Becomes the `id` of the message's entry. */
  clientUserMessageId: z.string(),
  userDisplayContent: UserDisplayContentSchema.optional(),
  messageContext: MessageContextSchema.optional()
}

/** Where skills and plugins live: in a project's folder, or without one at the user's. */
export const place = { projectRoot: z.string().optional(), trustWorkspace: z.boolean().optional() }

/** No value at the end of a list. */
export const nextCursor = z.string().nullish()
