import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"
import { MessageContextSchema, UserContentInputSchema } from "./content.ts"

const scheduleFields = { intervalSeconds: z.number().nullable(), cron: z.string().nullable() }

/** When a loop's prompt comes again. The caller says which intervals are possible. */
export const loopScheduleSchema = (intervalSeconds: z.ZodType<number>) =>
  z
    .object({ intervalSeconds: intervalSeconds.nullable(), cron: z.string().min(1).nullable() })
    .refine((schedule) => (schedule.intervalSeconds === null) !== (schedule.cron === null), {
      message: "Exactly one of intervalSeconds or cron is required"
    })
export const LoopScheduleSchema = loopScheduleSchema(z.number())
export type LoopSchedule = z.infer<typeof LoopScheduleSchema>

export const LoopSchema = z.object({
  id: z.string(),
  prompt: z.string(),
  ...scheduleFields,
  /** Milliseconds since the epoch. */
  nextFireAt: z.number().nullable()
})
export type Loop = z.infer<typeof LoopSchema>

/** What a session works towards. */
export const GoalSchema = z.object({
  goalId: z.string(),
  revision: z.string(),
  objective: z.string(),
  status: knownText<"active" | "paused" | "complete">(),
  tokenBudget: z.number().nullable(),
  costBudgetUsd: z.number().nullish(),
  tokensUsed: z.number(),
  timeUsedSeconds: z.number(),
  cost: z
    .object({
      amountUsd: z.number(),
      models: z.array(z.object({ model: z.string(), amountUsd: z.number().nullable() }))
    })
    .optional()
})
export type Goal = z.infer<typeof GoalSchema>

/** Where a subagent's session stands. */
const SessionLineageSchema = z.object({
  relation: z.literal("subagent"),
  parentSessionId: z.string(),
  rootSessionId: z.string(),
  /** Names of agents from the root to this one, separated by "/". */
  agentPath: z.string()
})

/** One coding session, wherever it runs. Times are ISO text. */
export const CodeSessionSchema = z.object({
  /** Stays the same for the session's life. */
  id: z.string(),
  /** Its id at the host that runs it. */
  externalSessionId: z.string(),
  projectId: z.string(),
  /** "local" for this machine. */
  currentHostKind: z.string(),
  /** Of the request that made it. */
  idempotencyKey: z.string().optional(),
  title: z.string().optional(),
  agentName: z.string().optional(),
  cwd: z.string().optional(),
  startedBySessionId: z.string().optional(),
  /** Why it can be read and not driven. */
  readOnlyReason: z.string().optional(),
  sources: z.array(z.unknown()),
  status: knownText<"created" | "active" | "blocked" | "completed" | "failed">(),
  /** What it waits for. */
  waitKind: knownText<"approval" | "question" | "idle">().optional(),
  isArchived: z.boolean(),
  isUnseen: z.boolean(),
  pinnedAt: z.string().nullable(),
  /** Of its latest activity. */
  bumpedAt: z.string(),
  createdAt: z.string(),
  loops: z.array(LoopSchema),
  /** Only how it stands: what it costs changes all the time. */
  goal: GoalSchema.pick({ status: true }).optional(),
  hasWaitingSubagent: z.boolean().optional(),
  /** Its agent has left one running in the background, such as a server. */
  hasRunningProgram: z.boolean().optional(),
  isAwaitingAnswer: z.boolean().optional(),
  /** It works in a worktree of its own. */
  worktree: z.boolean().optional(),
  forkedFrom: z.object({ sessionId: z.string(), entryId: z.string() }).optional(),
  lineage: SessionLineageSchema.optional()
})
export type CodeSession = z.infer<typeof CodeSessionSchema>

/** What a session is made of. */
export const NewSessionSchema = z.object({
  projectId: z.string(),
  hostKind: z.string(),
  idempotencyKey: z.string(),
  /** The first message. */
  content: z.array(UserContentInputSchema),
  messageContext: MessageContextSchema.optional(),
  toolsets: z
    .array(
      z.object({
        type: z.literal("connector"),
        /** One of the two names it. */
        id: z.string().optional(),
        name: z.string().optional()
      })
    )
    .optional(),
  title: z.string().optional(),
  agentName: z.string().optional(),
  /** A new worktree, named after the prompt. */
  worktree: z.object({ kind: z.literal("auto"), prompt: z.string() }).optional(),
  config: z
    .object({
      model: z.string().optional(),
      reasoningEffort: z.string().optional(),
      approvalPolicy: z.string().optional()
    })
    .optional(),
  goal: z
    .object({
      objective: z.string(),
      tokenBudget: z.number().nullable(),
      costBudgetUsd: z.number().nullable()
    })
    .optional(),
  startedBySessionId: z.string().optional(),
  /** A bot starts it. */
  spawned: z.boolean().optional()
})
export type NewSession = z.infer<typeof NewSessionSchema>
