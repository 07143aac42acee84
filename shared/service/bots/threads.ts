import { z } from "zod"
import type { StatePatch } from "../../helpers/state-patch/index.ts"
import { BotEventsSchema, type BotEvents } from "../../records/bots/BotEvent.ts"
import { BotStandingSchema, type BotStanding, type BotState } from "../../records/bots/BotState.ts"
import {
  MAX_USER_MESSAGE_LENGTH,
  SendReceiptSchema,
  userMessageFields,
  withUserMessageRules
} from "../../records/bots/userMessages.ts"
import { CodeSessionMessageSchema, type CodeSessionState } from "../code/messages.ts"
import { made, mutation, nothing, query, resumable, subscription } from "../route.ts"

const ofBot = { botId: z.string() }
const ofThread = { ...ofBot, threadId: z.string() }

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
        ...ofThread,
        ...userMessageFields,
        text: z.string().max(MAX_USER_MESSAGE_LENGTH),
        /** The page's name for the message. It is taken once, however often it comes. */
        idempotencyKey: z.string()
      })
    ),
    SendReceiptSchema
  ),
  /** Up to there its user has read, in milliseconds since the epoch. It never goes back. */
  markSeen: mutation(z.object({ ...ofThread, at: z.number() }), nothing)
}

/** The whole, whenever a follower begins or the bot stands otherwise; else what has changed. */
export type BotStateEvent =
  | { readonly view: BotStanding }
  | { readonly patches: readonly StatePatch<BotState>[] }

/** What has changed in a thread. Patches name messages by their index in the whole session. */
export interface ThreadPatchBatch {
  readonly patches: readonly StatePatch<CodeSessionState>[]
  /** Those messages alone whose events have changed. */
  readonly botEvents: BotEvents
  readonly skippedToolCalls: readonly string[]
}

/** The newest messages of a thread's session, anew. Its first patch holds all of the state. */
export interface ThreadReplay extends ThreadPatchBatch {
  /** Index, in the whole session, of the first message. */
  readonly firstIndex: number
  /** What the thread ran before this session. Told only together with its first message. */
  readonly previousSessionId?: string | null
}

export const streamRoutes = {
  state: subscription(z.object({ ...ofBot, ...resumable }), made<BotStateEvent>()),
  /** Begins with a replay, also after a cut and whenever the thread moves to another session. */
  thread: subscription(
    z.object({ ...ofThread, ...resumable }),
    made<ThreadReplay | ThreadPatchBatch>()
  )
}

export const MAX_OLDER_MESSAGES = 200

export const sessionRoutes = {
  /** Of the thread's session, or of one that it ran before; the oldest of them first. */
  olderMessages: query(
    z.object({
      ...ofThread,
      sessionId: z.string().nullish(),
      /** Without it, the newest of that session. */
      beforeMessageId: z.string().nullish(),
      limit: z.int().positive().max(MAX_OLDER_MESSAGES)
    }),
    z.object({
      sessionId: z.string(),
      firstIndex: z.int().nonnegative(),
      messages: z.array(CodeSessionMessageSchema),
      botEvents: BotEventsSchema,
      skippedToolCalls: z.array(z.string()),
      previousSessionId: z.string().nullable()
    })
  )
}
export type OlderMessagesPage = z.infer<typeof sessionRoutes.olderMessages.output>
