import { z } from "zod"
import { mutation, nothing, query } from "../../route.ts"
import { CheckoutSchema } from "../projects.ts"
import { CodeSessionSchema, NewSessionSchema } from "../sessions.ts"

const ofProject = { id: z.string(), projectId: z.string() }

/** What is done to a session as a whole. */
export const sessionChangeRoutes = {
  create: mutation(NewSessionSchema, CodeSessionSchema),
  update: mutation(z.object({ ...ofProject, title: z.string() }), CodeSessionSchema),
  setPinned: mutation(z.object({ id: z.string(), pinned: z.boolean() }), CodeSessionSchema),
  setArchived: mutation(
    z.object({ ...ofProject, archived: z.boolean() }),
    CodeSessionSchema.extend({
      /** Sessions that it had started, and that went along. */
      startedSessions: z.object({ archived: z.array(z.string()) }).optional()
    })
  ),
  setSeen: mutation(z.object({ id: z.string(), seen: z.boolean() }), CodeSessionSchema),
  moveToProject: mutation(z.object(ofProject), CodeSessionSchema),
  /** Folders in which the session could go on. */
  listCheckouts: query(z.object(ofProject), z.object({ checkouts: z.array(CheckoutSchema) })),
  relocate: mutation(z.object({ ...ofProject, cwd: z.string() }), CodeSessionSchema),
  fork: mutation(
    z.object({
      sessionId: z.string(),
      /** The last answer that the copy keeps; absent: all of them. */
      entryId: z.string().optional(),
      idempotencyKey: z.string()
    }),
    CodeSessionSchema
  ),
  compact: mutation(
    z.object({ sessionId: z.string(), instructions: z.string().optional() }),
    CodeSessionSchema
  ),
  summarizeConversation: mutation(
    z.object({
      sessionId: z.string(),
      entryId: z.string(),
      scope: z.enum(["from_here", "up_to_here"])
    }),
    CodeSessionSchema
  ),
  cancel: mutation(z.object(ofProject), CodeSessionSchema),
  delete: mutation(z.object({ ...ofProject, idempotencyKey: z.string().optional() }), nothing)
}
