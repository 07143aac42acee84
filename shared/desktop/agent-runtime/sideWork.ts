import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"
import { ack, idempotencyKey, sessionId, sessionIdOnly } from "./fields.ts"
import type { GitWorktree } from "./projects.ts"
import { AppServerGoalSchema, AppServerLoopSchema } from "./sessions.ts"

const loopId = z.string()
const schedule = { intervalSeconds: z.number().nullable(), cron: z.string().nullable() }
const loopAnswer = z.object({ loop: AppServerLoopSchema })
export const LoopCreateResponseSchema = loopAnswer
export const LoopUpdateResponseSchema = loopAnswer
export const LoopDeleteResponseSchema = loopAnswer

/** A part of what a background process has printed. Cursors count bytes. */
const BackgroundOutputPageSchema = z.discriminatedUnion("availability", [
  z.object({ availability: z.literal("unavailable"), processId: z.string() }),
  z.object({
    availability: z.literal("available"),
    processId: z.string(),
    outputBase64: z.string(),
    outputStartCursor: z.number(),
    nextCursor: z.number(),
    bytesAvailable: z.number(),
    hasMore: z.boolean(),
    /** What stood before `outputStartCursor` is gone. */
    truncatedBefore: z.boolean(),
    isFinal: z.boolean()
  })
])
export type BackgroundOutputPage = z.infer<typeof BackgroundOutputPageSchema>

/** A pull or merge request that came of a session. */
export const AppServerArtifactSchema = z.object({
  id: z.string(),
  /** The id that was asked with, for lists. */
  sessionId,
  kind: knownText<"pull_request">(),
  provider: knownText<"github" | "gitlab">(),
  externalKey: z.string(),
  externalUrl: z.string(),
  displayTitle: z.string().nullish(),
  discoveredAt: z.number(),
  viewedAt: z.number().nullish(),
  /** Read by provider; one that does not fit costs the details alone. */
  details: z.record(z.string(), z.unknown()).nullish()
})
export type AppServerArtifact = z.infer<typeof AppServerArtifactSchema>

/** The session is told of events of a pull request. */
const AppServerSubscriptionSchema = z.object({
  externalKey: z.string(),
  enabled: z.boolean(),
  archiveOnMerge: z.boolean(),
  archiveOnMergeByDefault: z.boolean(),
  state: knownText<"active" | "paused">(),
  pauseReason: z.string().nullish(),
  enabledBy: z.string().optional()
})
export type AppServerSubscription = z.infer<typeof AppServerSubscriptionSchema>

/** What offers an app's page. */
const McpAppSourceSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("plugin"), pluginName: z.string(), pluginRoot: z.string() }),
  z.object({ kind: z.literal("server"), fingerprint: z.string() })
])

export const McpAppCallToolResponseSchema = z.object({ result: z.unknown() })
/** Read one by one: what does not fit costs itself alone, and not the connection. */
export const ArtifactsListResponseSchema = z.object({
  artifacts: z.array(z.custom<AppServerArtifact>()),
  worktrees: z.array(z.custom<GitWorktree>())
})
export const ArtifactsRunActionResponseSchema = z.object({ artifact: AppServerArtifactSchema })
export const SubscriptionsListResponseSchema = z.object({
  available: z.boolean(),
  subscriptions: z.array(AppServerSubscriptionSchema)
})
export const SubscriptionsSetResponseSchema = z.object({
  subscription: AppServerSubscriptionSchema
})

const processId = z.string()
const server = z.string()

/** What goes on beside a session's turns, and what comes of them. */
export const sideWorkMethods = {
  "loops/create": {
    params: z.object({ sessionId, prompt: z.string(), ...schedule }),
    result: LoopCreateResponseSchema
  },
  "loops/update": {
    params: z
      .object({ sessionId, loopId, prompt: z.string(), ...schedule })
      .partial()
      .required({
        sessionId: true,
        loopId: true
      }),
    result: LoopUpdateResponseSchema
  },
  "loops/delete": { params: z.object({ sessionId, loopId }), result: LoopDeleteResponseSchema },
  /** Sets a goal, or changes the expected one. An idle session begins to work. */
  "goals/set": {
    params: z.object({
      sessionId,
      idempotencyKey,
      expectedGoalId: z.string().optional(),
      expectedRevision: z.string().optional(),
      /** A new goal in place of the present one. */
      replace: z.boolean().optional(),
      objective: z.string().optional(),
      tokenBudget: z.number().nullish(),
      costBudgetUsd: z.number().nullish(),
      status: z.enum(["active", "paused"]).optional()
    }),
    result: z.object({ goal: AppServerGoalSchema })
  },
  "goals/clear": {
    params: z.object({ sessionId, idempotencyKey, expectedGoalId: z.string() }),
    result: ack
  },
  "session/backgroundProcess/readOutput": {
    params: z.object({
      sessionId,
      processId,
      /** The end of what there is, whatever `cursor` says. */
      fromEnd: z.boolean(),
      cursor: z.number(),
      maxBytes: z.number().optional(),
      /** How long to wait for more before the answer comes without any. */
      waitMs: z.number()
    }),
    result: BackgroundOutputPageSchema
  },
  "session/backgroundProcess/stop": { params: z.object({ sessionId, processId }), result: ack },
  "session/mcpApp/callTool": {
    params: z.object({ sessionId, server, toolName: z.string(), arguments: z.unknown() }),
    result: McpAppCallToolResponseSchema
  },
  "session/mcpApp/readResource": {
    params: z.object({ sessionId, server, uri: z.string() }),
    result: z.object({
      contents: z.array(z.looseObject({ uri: z.string() })),
      source: McpAppSourceSchema
    })
  },
  "artifacts/list": { params: sessionIdOnly, result: ArtifactsListResponseSchema },
  "artifacts/markViewed": {
    params: z.object({ sessionId, artifactIds: z.array(z.string()) }),
    result: ack
  },
  "artifacts/runAction": {
    params: z.object({
      sessionId,
      artifactId: z.string(),
      action: z.discriminatedUnion("type", [
        z.object({ type: z.literal("setAutoMerge"), enabled: z.boolean() }),
        z.object({ type: z.literal("dismiss") })
      ])
    }),
    result: ArtifactsRunActionResponseSchema
  },
  /** Looks for pull requests now. */
  "artifacts/sync": { params: sessionIdOnly, result: ack },
  "subscriptions/list": { params: sessionIdOnly, result: SubscriptionsListResponseSchema },
  "subscriptions/set": {
    params: z.object({
      sessionId,
      externalKey: z.string(),
      enabled: z.boolean().optional(),
      archiveOnMerge: z.boolean().optional()
    }),
    result: SubscriptionsSetResponseSchema
  }
}
