/*
 * Describes the events that tell lists and open sessions what has changed. Parsing tries the
 * variants with a known `type` first, then a loose object that needs only a `type` and the shared
 * stamp. Its fallback list repeats the eight names of the variants, so a new variant belongs in
 * both places.
 */
import { z } from "zod"
import { otherText } from "../../records/chat/otherText.ts"
import { ImportJobSchema } from "./projects.ts"
import { CodeSessionSchema } from "./sessions.ts"
import { SessionArtifactJSONSchema, SubscriptionSchema } from "./sideWork.ts"

/**
 * Spread into each variant and the fallback, so an event without an id or a numeric time fails in
 * both.
 */
const stamp = {
  id: z.string(),
  /** Milliseconds since the epoch. */
  timestamp: z.number()
}

/** Something has changed that lists and open sessions show. */
export const NotificationSchema = z.union([
  z.discriminatedUnion("type", [
    z.object({
      type: z.enum(["session_created", "session_updated", "session_deleted"]),
      ...stamp,
      data: CodeSessionSchema
    }),
    z.object({
      type: z.literal("session_states_changed"),
      ...stamp,
      data: z.object({ settledChanged: z.boolean().optional() })
    }),
    z.object({
      type: z.literal("sessionSubscription_updated"),
      ...stamp,
      data: z.object({
        sessionId: z.string(),
        available: z.boolean(),
        subscriptions: z.array(SubscriptionSchema),
        archivedAfterMerge: z.boolean().optional()
      })
    }),
    z.object({
      type: z.literal("sessionArtifact_updated"),
      ...stamp,
      data: SessionArtifactJSONSchema
    }),
    z.object({ type: z.literal("import_finished"), ...stamp, data: ImportJobSchema }),
    /** One of the two went away or came back: what is known of it is read anew. */
    z.object({
      type: z.literal("source_changed"),
      ...stamp,
      data: z.object({ source: z.enum(["cloud", "local"]), isReachable: z.boolean() })
    })
  ]),
  z.looseObject({
    type: otherText([
      "session_created",
      "session_updated",
      "session_deleted",
      "session_states_changed",
      "sessionSubscription_updated",
      "sessionArtifact_updated",
      "import_finished",
      "source_changed"
    ]),
    ...stamp
  })
])
/**
 * Narrow by `type` before reading `data`: the fallback doesn't declare it, though its loose object
 * keeps whatever further fields came along.
 */
export type Notification = z.infer<typeof NotificationSchema>
