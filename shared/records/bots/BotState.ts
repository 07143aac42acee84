import { z } from "zod"
import { knownText } from "../chat/otherText.ts"
import { AppAccessSchema, ModelChoiceSchema, ToolRuleSchema } from "./botAccess.ts"
import { BotThreadSchema } from "./BotThread.ts"
import { HeldBrowserSchema, SourceRecordSchema } from "./botWorkspace.ts"
import type { InboxItem } from "./InboxItem.ts"
import { time } from "./times.ts"

/** What a person calls a routine, and what it does. */
const routineFields = {
  id: z.string(),
  threadId: z.string(),
  paused: z.boolean(),
  name: z.string().nullish(),
  title: z.string(),
  /** The bot's own words to itself. */
  does: z.string()
}

/** Wakes the bot by the clock. */
const BotScheduleSchema = z.object({
  ...routineFields,
  /** Five cron fields, or a day word and a time such as "weekdays 09:00". */
  rule: z.string(),
  timeZone: z.string(),
  nextRunAt: time.nullable()
})
export type BotSchedule = z.infer<typeof BotScheduleSchema>

/** Wakes the bot when something happens in an app. */
const BotTriggerSchema = z.object({
  ...routineFields,
  source: z.string(),
  eventType: z.string(),
  lastFiredAt: time.nullish()
})
export type BotTrigger = z.infer<typeof BotTriggerSchema>

const hireStatus = knownText<"draft" | "active" | "archived">()

/**
 * All that a page shows of one bot. Its inbox is read item by item: one bad ask must not hide the bot.
 */
const BotStateSchema = z.object({
  botName: z.string(),
  /** Bots from before hires have none. */
  hireStatus: hireStatus.nullish(),
  role: z.string().nullish(),
  orchestrator: BotThreadSchema,
  threads: z.array(BotThreadSchema),
  inbox: z.array(z.unknown()),
  schedules: z.array(BotScheduleSchema),
  triggers: z.array(BotTriggerSchema),
  /** The user's computers that could work for it. */
  clients: z.array(z.object({ clientId: z.string(), machine: z.string() })),
  modelChoice: ModelChoiceSchema.nullish(),
  /** Null for a bot that is still a draft. */
  apps: z.array(AppAccessSchema).nullish(),
  /** What the user has allowed for good. */
  toolRules: z.array(ToolRuleSchema).nullish(),
  /** What it does with tools that could change something: ask, or judge by itself. */
  approvalMode: knownText<"ask" | "judge">().nullish(),
  /** Null for a bot without one. */
  browser: HeldBrowserSchema.nullish(),
  /** What it has read. */
  sources: z.array(SourceRecordSchema).nullish(),
  /** Grows with each change of its instructions, and of the documents that it lists. */
  documentsChange: z.int().nullish()
})
/** As it comes. */
export type BotState = z.infer<typeof BotStateSchema>
/** As pages read it. */
export type BotStateView = Omit<BotState, "inbox"> & { readonly inbox: readonly InboxItem[] }

/** How a bot stands, and all of it once it runs. */
export const BotStandingSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("ready"), state: BotStateSchema }),
  z.object({ kind: z.enum(["not_started", "stopped", "start_failed"]) }),
  /** Only its user starts it anew: that clears its threads and routines. */
  z.object({ kind: z.literal("ended"), name: z.string().nullable() })
])
export type BotStanding = z.infer<typeof BotStandingSchema>

export const waitingKinds = [
  "questions",
  "approvals",
  "setup",
  "plugins",
  "connect",
  "projects"
] as const
export type WaitingByKind = Readonly<Record<(typeof waitingKinds)[number], number>>

const count = z.int().nonnegative()

/** One row of the list of a user's bots. */
export const ListedKivetSchema = z.object({
  botId: z.string(),
  name: z.string(),
  role: z.string().nullish(),
  /** One line, in the user's words. */
  whatItsFor: z.string().nullish(),
  hireStatus: hireStatus.nullish(),
  status: knownText<"available" | "unavailable">(),
  /** Asks that wait for the user. */
  waiting: count,
  waitingByKind: z
    .object({
      questions: count,
      approvals: count,
      setup: count,
      plugins: count,
      connect: count,
      projects: count
    })
    .nullish(),
  activity: z.enum(["blocked", "working"]).nullable(),
  lastActiveAt: time.nullable(),
  didntReply: z.boolean(),
  avatarSeed: z.int().optional(),
  /** Words of a look; the page checks them one by one. */
  avatarLook: z.unknown().optional(),
  avatarDefaultLook: z.unknown().optional()
})
export type ListedKivet = z.infer<typeof ListedKivetSchema>
