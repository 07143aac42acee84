import { z } from "zod"
import type { StatePatch } from "../../helpers/state-patch/index.ts"
import { BotStandingSchema, type BotStanding, type BotState } from "../../records/bots/BotState.ts"
import {
  MAX_USER_MESSAGE_LENGTH,
  SendReceiptSchema,
  userMessageFields,
  withUserMessageRules
} from "../../records/bots/userMessages.ts"
import { made, mutation, query, resumable, subscription } from "../route.ts"

const ofBot = { botId: z.string() }

/** How a bot stands, and what its user tells it. */
export const threadRoutes = {
  state: query(z.object(ofBot), BotStandingSchema),
  /** Gives how it stands then. A bot that has ended begins anew only with `again`. */
  start: mutation(
    z.object({ ...ofBot, timezone: z.string(), again: z.boolean().optional() }),
    BotStandingSchema
  ),
  send: mutation(
    withUserMessageRules(
      z.object({
        ...ofBot,
        threadId: z.string(),
        ...userMessageFields,
        text: z.string().max(MAX_USER_MESSAGE_LENGTH),
        /** The page's name for the message. It is taken once, however often it comes. */
        idempotencyKey: z.string()
      })
    ),
    SendReceiptSchema
  )
}

/** The whole, whenever a follower begins or the bot stands otherwise; else what has changed. */
export type BotStateEvent =
  | { readonly view: BotStanding }
  | { readonly patches: readonly StatePatch<BotState>[] }

export const streamRoutes = {
  state: subscription(z.object({ ...ofBot, ...resumable }), made<BotStateEvent>())
}
