import { z } from "zod"
import { knownText, otherText } from "../../records/chat/otherText.ts"
import { MessageContextSchema } from "../../service/code/content.ts"
import { callbackFields } from "./callbacks.ts"
import { AppServerContentBlockSchema, UserDisplayContentSchema } from "./content.ts"
import { effectFields } from "./effects.ts"

const common = {
  id: z.string(),
  /** Absent for what happened between turns. */
  turnId: z.string().optional(),
  /** Milliseconds since the epoch, like all times here. They never run back along a history. */
  createdAt: z.number(),
  updatedAt: z.number(),
  /** A completed entry never changes again. */
  generationStatus: knownText<"in_progress" | "completed">(),
  /** Written by an attempt that was begun anew. */
  isRetriedDraft: z.boolean().optional()
}

/** What a hook printed: around a tool, or at an event of the agent. */
export const HookNoticeDetailSchema = z.object({
  hookName: z.string(),
  status: z.string().optional(),
  content: z.string(),
  /** "pre_tool" before the tool ran. */
  scope: z.string().optional(),
  /** Absent for an event of the agent. */
  toolCallId: z.string().optional()
})

/** Its further fields describe the event, and go to the pages as they are. */
export const AppServerGoalNoticeDetailSchema = z.looseObject({
  kind: z.literal("goal"),
  goalId: z.string(),
  /** In which the goal was set. */
  turnId: z.string(),
  event: z.string()
})

export const AppServerNoticeSchema = z.object({
  type: z.literal("notice"),
  ...common,
  message: z.string(),
  /** Read with one of the two schemas above; a notice of another kind is not shown. */
  detail: z.unknown().optional()
})
export type AppServerNotice = z.infer<typeof AppServerNoticeSchema>

/** Where the history was cut or shortened. */
export const CheckpointEntrySchema = z.object({
  type: z.literal("checkpoint"),
  ...common,
  kind: knownText<"rewind" | "summary" | "compaction">(),
  details: z
    .object({
      /** At which the history was cut. */
      entryId: z.string().optional(),
      /** The side of it that a summary has replaced. */
      scope: knownText<"from_here" | "up_to_here">().optional(),
      /** What stands for all that a summary or a compaction took away. */
      summary: z.string().optional()
    })
    .optional()
})
export type CheckpointEntry = z.infer<typeof CheckpointEntrySchema>

/** One thing that happened in a session. */
export const AppServerHistoryEntrySchema = z.union([
  z.discriminatedUnion("type", [
    z.object({
      type: z.literal("message"),
      ...common,
      role: knownText<"user" | "assistant">(),
      /** "turn_steer" for one that came while its turn was running. */
      source: z.string().optional(),
      content: z.array(AppServerContentBlockSchema),
      /** The session that recorded it. */
      sessionId: z.string(),
      userDisplayContent: UserDisplayContentSchema.optional(),
      messageContext: MessageContextSchema.optional(),
      /** Of a message that nobody typed. */
      origin: z
        .object({
          kind: knownText<"loop">(),
          loopId: z.string().optional(),
          firedAt: z.number().optional()
        })
        .optional()
    }),
    z.object({
      type: z.literal("reasoning"),
      ...common,
      content: z.array(AppServerContentBlockSchema)
    }),
    z.object({ type: z.literal("effect"), ...common, ...effectFields }),
    z.object({ type: z.literal("callback"), ...common, ...callbackFields }),
    CheckpointEntrySchema,
    z.object({
      type: z.literal("agent_result"),
      ...common,
      outcome: knownText<"completed" | "failed" | "cancelled">(),
      /** Names of agents from the root to this one, separated by "/". */
      agentPath: z.string(),
      message: z.string(),
      output: z.string()
    }),
    AppServerNoticeSchema
  ]),
  z.looseObject({
    type: otherText([
      "message",
      "reasoning",
      "effect",
      "callback",
      "checkpoint",
      "agent_result",
      "notice"
    ]),
    ...common
  })
])
export type AppServerHistoryEntry = z.infer<typeof AppServerHistoryEntrySchema>
/** The entry of a type, such as `HistoryEntryOf<"message">`. */
export type HistoryEntryOf<Type extends AppServerHistoryEntry["type"]> = Extract<
  AppServerHistoryEntry,
  { type: Type }
>
