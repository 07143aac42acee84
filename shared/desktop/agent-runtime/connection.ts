import { z } from "zod"
import { ack, sessionIdOnly } from "./fields.ts"

/** What the app tells of itself, and what it takes part in. */
const initializeParams = z.object({
  clientInfo: z.object({ name: z.string(), version: z.string() }),
  /** One run of the app. A second run on the same home is another one. */
  clientInstance: z.string().optional(),
  /** Whose projects and sessions the app shows. */
  account: z.string().optional(),
  /** The app answers "sessionSpawn/start". */
  sessionSpawn: z.boolean().optional(),
  /** The agent may make worktrees for its helpers. */
  agentWorktrees: z.boolean().optional(),
  mcpServerApps: z.boolean().optional(),
  /** The app wants "session/states/updated" from the first moment on. */
  watchSessionStates: z.boolean().optional(),
  /** The app shows the agent's todo lists. */
  todoPlan: z.boolean().optional(),
  /** What the agent may call in the app. */
  clientTools: z
    .array(
      z.object({
        /** Module, dot, tool. */
        name: z.string(),
        description: z.string(),
        inputSchema: z.record(z.string(), z.unknown())
      })
    )
    .optional()
})

export const InitializeResponseSchema = z.object({
  processId: z.number(),
  logFile: z.string().optional(),
  capabilities: z.object({ annotations: z.boolean(), mcpServerApps: z.boolean() })
})

export const connectionMethods = {
  initialize: { params: initializeParams, result: InitializeResponseSchema },
  /** From here on each line of the channel carries its `channelId`, in both directions. */
  "channel/open": {
    params: z.object({ channelId: z.string(), purpose: z.enum(["catalogue", "session"]) }),
    result: ack
  },
  /** Answered once the channel's sessions have stopped. */
  "channel/close": { params: z.object({ channelId: z.string() }), result: ack },
  "platformCredentials/invalidate": {
    params: z.object({ audience: z.string().optional() }),
    result: ack
  },
  "session/log/read": {
    params: sessionIdOnly,
    result: z.object({
      log: z.object({
        enabled: z.boolean(),
        persisted: z.boolean(),
        path: z.string().nullish(),
        sessionId: z.string()
      })
    })
  }
}
