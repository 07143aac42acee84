import { z } from "zod"
import { idempotencyKey, sessionId } from "./fields.ts"

export const PlatformCredentialsResolveParamsSchema = z.object({ audience: z.string().optional() })
/** The account's credential for the service, or why there is none. */
export const PlatformCredentialsResolveResponseSchema = z.discriminatedUnion("status", [
  z.object({
    status: z.literal("available"),
    credential: z.string(),
    expiresAt: z.number().optional()
  }),
  z.object({ status: z.literal("unavailable"), reason: z.string() })
])
export type PlatformCredentialsRequest = z.infer<typeof PlatformCredentialsResolveParamsSchema>
export type PlatformCredentials = z.infer<typeof PlatformCredentialsResolveResponseSchema>

/** The runtime's own id of the conversation that a tool is called for. */
const caller = z.object({ rootSessionId: z.string() })
const tool = {
  /** Module, dot, tool. */
  name: z.string(),
  input: z.unknown().optional(),
  caller
}

export const ClientToolCallSchema = z.object({ callId: z.string(), ...tool })
export type ClientToolCall = z.infer<typeof ClientToolCallSchema>
/** A tool that failed is a result too. */
export const ClientToolResultSchema = z.union([
  z.object({ error: z.object({ code: z.string(), message: z.string() }) }),
  z.object({ output: z.unknown() })
])
export type ClientToolResult = z.infer<typeof ClientToolResultSchema>

export const ClientToolResolvePermissionSchema = z.object(tool)
export type ClientToolPermissionRequest = z.infer<typeof ClientToolResolvePermissionSchema>
/** What a tool is about to touch, for whoever has to allow it. */
export const ClientToolResolvePermissionResponseSchema = z.object({
  /** The website. What was allowed for a tool there holds nowhere else. */
  origin: z.string().optional(),
  target: z.string().optional(),
  /** What was allowed before says nothing of this call. */
  isNewEachTime: z.boolean().optional()
})
export type ClientToolPermission = z.infer<typeof ClientToolResolvePermissionResponseSchema>

const optionalText = z.string().nullish()

/** What the runtime asks the app. */
export const appRequests = {
  "platformCredentials/resolve": {
    params: PlatformCredentialsResolveParamsSchema,
    result: PlatformCredentialsResolveResponseSchema
  },
  "clientTool/call": { params: ClientToolCallSchema, result: ClientToolResultSchema },
  "clientTool/resolvePermission": {
    params: ClientToolResolvePermissionSchema,
    result: ClientToolResolvePermissionResponseSchema
  },
  /** An agent starts a session of its own for the user. */
  "sessionSpawn/start": {
    params: z.object({
      idempotencyKey,
      parentSessionId: z.string(),
      prompt: z.string(),
      title: optionalText,
      cwd: optionalText,
      worktree: z.boolean().optional(),
      model: optionalText,
      approvalPolicy: optionalText
    }),
    result: z.object({
      sessionId,
      title: z.string().optional(),
      url: z.string().optional()
    })
  },
  /** A bot has work for this machine. */
  "dadiVud/start": {
    params: z.object({
      idempotencyKey,
      botWorkflowId: z.string(),
      prompt: z.string(),
      title: optionalText,
      checkout: z
        .object({
          kind: z.string(),
          path: z.string().optional(),
          repository: z.string().optional()
        })
        .nullish(),
      starterSessionId: optionalText,
      model: optionalText,
      approvalPolicy: optionalText
    }),
    result: z.object({ localSessionId: z.string(), turnId: z.string().nullable() })
  },
  "dadiVud/send": {
    params: z.object({
      idempotencyKey,
      botWorkflowId: z.string(),
      localSessionId: z.string(),
      text: z.string(),
      senderSessionId: z.string(),
      delivery: z.string().optional()
    }),
    result: z.object({ turnId: z.string().nullable() })
  }
}
