import { z } from "zod"
import { SessionStateResponseSchema } from "./catalogue.ts"
import { CheckpointEntrySchema } from "./entries.ts"
import { ack, idempotencyKey, sessionId, sessionIdOnly, userMessage } from "./fields.ts"
import { ProjectStampSchema } from "./sessions.ts"
import { AgentConfigSchema, AppServerRuntimeSchema } from "./settings.ts"

export const CompactResponseSchema = SessionStateResponseSchema
export const SummarizeResponseSchema = SessionStateResponseSchema.extend({
  checkpoint: CheckpointEntrySchema
})
export const RewindResponseSchema = SummarizeResponseSchema.extend({
  turn: z.object({ id: z.string() })
})
export const AppServerApprovalPolicyUpdateResponseSchema = z.object({
  runtime: AppServerRuntimeSchema.pick({ activeApprovalPolicy: true, approvalPolicies: true })
})
export const AppServerConfigMutationResponseSchema = z.object({
  accepted: z.boolean(),
  runtime: AppServerRuntimeSchema
})

/** Opening, ending and changing a session as a whole. */
export const sessionMethods = {
  "session/start": {
    params: z.object({
      idempotencyKey,
      agentConfig: AgentConfigSchema,
      historyLimit: z.number(),
      project: ProjectStampSchema.optional(),
      title: z.string().optional(),
      startedBySessionId: z.string().optional(),
      /** A bot has started it. */
      spawned: z.boolean().optional(),
      /** In no list, and not on disk before its first turn. */
      ephemeral: z.boolean().optional()
    }),
    result: SessionStateResponseSchema
  },
  "session/resume": {
    params: z.object({
      sessionId,
      agentConfig: AgentConfigSchema,
      historyLimit: z.number(),
      /** Why it is opened, for the runtime's log. */
      trigger: z.string()
    }),
    result: SessionStateResponseSchema
  },
  "session/stop": {
    params: z.object({ sessionId, reason: z.string().optional() }),
    result: ack
  },
  "session/fork": {
    params: z.object({
      sessionId,
      idempotencyKey,
      /** The last entry to keep; without it the copy has all of them. */
      entryId: z.string().optional()
    }),
    result: z.object({ sessionId })
  },
  "session/archive": {
    params: z.object({
      sessionId,
      archived: z.boolean(),
      requireIdle: z.boolean().optional()
    }),
    /** The sessions that it had started go along. */
    result: z.object({ startedSessions: z.object({ archived: z.array(z.string()) }) })
  },
  /** Like archiving it takes clean worktrees along, and leaves those with uncommitted work. */
  "session/delete": { params: sessionIdOnly, result: ack },
  "session/pin": { params: z.object({ sessionId, pinned: z.boolean() }), result: ack },
  "session/rename": { params: z.object({ sessionId, title: z.string() }), result: ack },
  "session/relocate": { params: z.object({ sessionId, cwd: z.string() }), result: ack },
  "session/moveToProject": {
    params: z.object({ sessionId, project: ProjectStampSchema }),
    result: ack
  },
  "session/markSeen": { params: sessionIdOnly, result: ack },
  "session/markUnseen": { params: sessionIdOnly, result: ack },
  "session/approvalPolicy/update": {
    params: z.object({ sessionId, approvalPolicy: z.string() }),
    result: AppServerApprovalPolicyUpdateResponseSchema
  },
  "config/model/write": {
    params: z.object({
      sessionId,
      modelAlias: z.string().optional(),
      reasoningEffort: z.string().optional()
    }),
    result: AppServerConfigMutationResponseSchema
  },
  /** The conversation goes on in a new session, which the answer's state names. */
  "session/compact": {
    params: z.object({ sessionId, extraInstructions: z.string().optional() }),
    result: CompactResponseSchema
  },
  "session/summarize": {
    params: z.object({
      sessionId,
      idempotencyKey,
      entryId: z.string(),
      scope: z.enum(["from_here", "up_to_here"])
    }),
    result: SummarizeResponseSchema
  },
  /** Cuts the history at an entry and starts a turn in its place, in one step. */
  "session/rewind": {
    params: z.object({
      sessionId,
      idempotencyKey,
      ...userMessage,
      entryId: z.string(),
      stopBackgroundProcesses: z.boolean()
    }),
    /** The state is cut already, and the turn not yet begun in it. */
    result: RewindResponseSchema
  }
}
