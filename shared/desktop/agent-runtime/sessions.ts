import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"
import { AppServerCallbackSchema } from "./callbacks.ts"
import { AppServerTurnQueueSchema } from "./content.ts"
import { AppServerHistoryEntrySchema } from "./entries.ts"

/** The project that a session belongs to, as recorded with it. */
export const ProjectStampSchema = z.object({
  kind: knownText<"local" | "cloud" | "none">(),
  id: z.string().nullish()
})
export type ProjectStamp = z.infer<typeof ProjectStampSchema>

export const AppServerSessionStatusSchema = z.object({
  type: knownText<"idle" | "running" | "blocked" | "failed" | "archived">(),
  /** While it is running or blocked. */
  activeTurnId: z.string().optional(),
  /** What a blocked one waits for. */
  reason: knownText<"approval" | "user_input">().optional(),
  failureCode: z.string().optional(),
  failureReason: z.string().optional()
})
export type AppServerSessionStatus = z.infer<typeof AppServerSessionStatusSchema>

/** A prompt that comes again by itself. One of `intervalSeconds` and `cron` is set. */
export const AppServerLoopSchema = z.object({
  id: z.string(),
  prompt: z.string(),
  intervalSeconds: z.number().nullable(),
  cron: z.string().nullable(),
  nextFireAt: z.number().nullable()
})
export type AppServerLoop = z.infer<typeof AppServerLoopSchema>

/** What a session works towards, over as many turns as it takes. */
export const AppServerGoalSchema = z.object({
  goalId: z.string(),
  /** Changes with each change of the goal, so that two people don't undo each other's. */
  revision: z.string(),
  objective: z.string(),
  tokenBudget: z.number().nullable(),
  costBudgetUsd: z.number().nullable(),
  status: knownText<"active" | "paused" | "complete">(),
  tokensUsed: z.number(),
  timeUsedSeconds: z.number(),
  cost: z
    .object({
      amountUsd: z.number(),
      models: z.array(z.object({ model: z.string(), amountUsd: z.number().nullable() }))
    })
    .optional(),
  endedByAgent: z.boolean()
})
export type AppServerGoal = z.infer<typeof AppServerGoalSchema>

export const AppServerSessionSchema = z.object({
  /** Compaction gives the session a new one. */
  id: z.string(),
  /** Its ids before compactions, the oldest first: the app names the session by that one. */
  formerIds: z.array(z.string()),
  status: AppServerSessionStatusSchema,
  cwd: z.string().optional(),
  project: ProjectStampSchema.optional(),
  parentSessionId: z.string().optional(),
  startedBySessionId: z.string().optional(),
  /** What it is a copy of: the session by the id that it began with, and the last entry that was copied. */
  forkedFrom: z.object({ sessionId: z.string(), entryId: z.string() }).optional(),
  title: z.string().optional(),
  createdAt: z.number(),
  updatedAt: z.number(),
  /** Lists are ordered by it. */
  bumpedAt: z.number(),
  pinnedAt: z.number().nullish(),
  archivedAt: z.number().nullish(),
  isUnseen: z.boolean(),
  awaitingAnswer: z.boolean(),
  preview: z.string().optional(),
  /** The agent program that made it, for an imported one. */
  harness: z.string().optional(),
  loops: z.array(AppServerLoopSchema),
  goal: AppServerGoalSchema.optional(),
  /** Why nobody can write to it any more. */
  readOnlyReason: z.string().optional(),
  retriedTurnIds: z.array(z.string())
})
export type AppServerSession = z.infer<typeof AppServerSessionSchema>

export const AppServerTurnSchema = z.object({
  id: z.string(),
  status: knownText<"in_progress" | "completed" | "failed" | "interrupted">(),
  startedAt: z.number(),
  /** The message that began it, then each steer that the agent has read. */
  inputEntryId: z.string(),
  /** Of the queued message that began it. */
  queueItemId: z.string().optional(),
  error: z.object({ code: z.string(), message: z.string() }).optional(),
  /** The hook that ended it. */
  hookStop: z.object({ hookName: z.string(), message: z.string() }).optional()
})
export type AppServerTurn = z.infer<typeof AppServerTurnSchema>

/** A session that the agent has started for a part of its work. */
const AppServerChildSessionSchema = z.object({
  id: z.string(),
  agentType: z.string(),
  /** Names of agents from the root to this one, separated by "/". */
  agentPath: z.string(),
  status: AppServerSessionStatusSchema,
  createdAt: z.number(),
  updatedAt: z.number()
})
export type AppServerChildSession = z.infer<typeof AppServerChildSessionSchema>

const AppServerBackgroundProcessSchema = z.object({
  processId: z.string(),
  command: z.string(),
  status: knownText<"running" | "completed" | "failed" | "stopped">(),
  exitCode: z.number().optional(),
  startedAt: z.number()
})
export type AppServerBackgroundProcess = z.infer<typeof AppServerBackgroundProcessSchema>

const stateFields = {
  session: AppServerSessionSchema,
  historyBeforeCursor: z.string().nullish(),
  turnQueue: AppServerTurnQueueSchema.nullish(),
  /** Those that wait for an answer, of subagents too. */
  activeCallbacks: z.array(AppServerCallbackSchema),
  childSessions: z.array(AppServerChildSessionSchema),
  backgroundProcesses: z.array(AppServerBackgroundProcessSchema),
  /** Set while a request to the model is tried again. */
  retrying: z.unknown().optional(),
  /** Nothing works for the session any more, in the background neither. */
  isQuiescent: z.boolean().nullish(),
  contextWindow: z.object({ usedTokens: z.number(), sizeTokens: z.number() }).nullish()
}

/** A session as the runtime holds it, with the newest page of its history. */
export const AppServerStateSchema = z.object({
  ...stateFields,
  /** The oldest first. */
  history: z.array(AppServerHistoryEntrySchema).optional(),
  turns: z.array(AppServerTurnSchema).optional(),
  /** Of the last change in it. It goes on growing when the runtime starts anew. */
  eventId: z.number()
})
export type AppServerState = z.infer<typeof AppServerStateSchema>

/** Fields that have changed, each whole; null takes one away. Entries and turns come beside them, one by one. */
export const AppServerStateChangesSchema = z.object(stateFields).partial()
export type AppServerStateChanges = z.infer<typeof AppServerStateChangesSchema>
