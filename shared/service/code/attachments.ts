import { z } from "zod"

/** Which message files are uploaded for, and thereby where. */
export const UploadTargetSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("existing_session"), sessionId: z.string() }),
  z.object({
    type: z.literal("new_session"),
    projectId: z.string(),
    sessionIdempotencyKey: z.string(),
    hostKind: z.string(),
    agentName: z.string().optional()
  })
])
export type UploadTarget = z.infer<typeof UploadTargetSchema>

/** How a page sends a file's bytes. */
export const TransferSchema = z.object({
  url: z.string(),
  method: z.string(),
  headers: z.record(z.string(), z.string()),
  credentials: z.enum(["include", "omit", "same-origin"])
})
export type Transfer = z.infer<typeof TransferSchema>
