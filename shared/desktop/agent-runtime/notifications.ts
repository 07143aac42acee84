import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"
import { SessionLeaseSchema } from "./catalogue.ts"
import { AppServerHistoryEntrySchema, AppServerNoticeSchema } from "./entries.ts"
import { sessionId } from "./fields.ts"
import {
  AppServerSessionStatusSchema,
  AppServerStateChangesSchema,
  AppServerTurnSchema
} from "./sessions.ts"
import { AppServerArtifactSchema, SubscriptionsListResponseSchema } from "./sideWork.ts"
import { AppServerImportJobUpdatedParamsSchema, AppServerStorageUsageSchema } from "./storage.ts"

export const STORAGE_USAGE_UPDATED = "storage/usage/updated"

export const AppServerStorageUsageUpdatedParamsSchema = AppServerStorageUsageSchema.extend({
  eventId: z.number(),
  /** The scan has ended. */
  complete: z.boolean(),
  scanId: z.string().nullish()
})

/**
 * Changes of a session's state are numbered: `eventId` is one more than that of the change before.
 * A higher one shows a gap, after which the state is read anew; a lower one is old.
 */
const event = { sessionId, eventId: z.number() }

export const notifications = {
  "session/state/updated": z.object({
    ...event,
    changes: AppServerStateChangesSchema.optional(),
    /** Each takes the place of the one with its `id`, or the end. */
    entries: z.array(AppServerHistoryEntrySchema).optional(),
    turns: z.array(AppServerTurnSchema).optional()
  }),
  /** An entry's text has grown. */
  "session/entry/appended": z.object({
    ...event,
    entryId: z.string(),
    /** The text within the entry, as a JSON pointer: "/content/0/text", "/state/outputText". */
    path: z.string(),
    /** Its length before, in UTF-16 units. Another length shows a gap. */
    offset: z.number(),
    text: z.string()
  }),
  /** Cut, compacted, or moved to a new id: to be read anew. */
  "session/state/replaced": z.object(event),
  warning: z.object({
    sessionId,
    message: z.string(),
    /** The level of a notice to the user, unless it is about an integration or a hook. */
    code: knownText<"info" | "success" | "warning" | "error" | "integration" | "hook">(),
    /** Of a hook: what belongs into the history. */
    notice: AppServerNoticeSchema.optional()
  }),
  "session/states/updated": z.object({
    sessionId,
    status: AppServerSessionStatusSchema,
    /** Its work has ended. */
    isSettled: z.boolean()
  }),
  "session/stored/updated": z.object({
    sessionId,
    change: knownText<"created" | "changed" | "archived" | "unarchived" | "deleted">()
  }),
  "session/leases/updated": z.object({ leases: z.array(SessionLeaseSchema) }),
  "artifacts/updated": z.object({
    sessionId,
    kind: knownText<"created" | "updated" | "deleted">(),
    artifact: AppServerArtifactSchema
  }),
  "subscriptions/updated": SubscriptionsListResponseSchema.extend({
    sessionId,
    archivedAfterMerge: z.boolean().optional()
  }),
  /** Something waits for the session, and nobody holds it. */
  "session/attention": z.object({ sessionId }),
  "config/updated": z.object({
    areas: z.array(knownText<"models" | "skills" | "plugins" | "settings">())
  }),
  "imports/updated": AppServerImportJobUpdatedParamsSchema,
  [STORAGE_USAGE_UPDATED]: AppServerStorageUsageUpdatedParamsSchema,
  /** Its turn was stopped. */
  "clientTool/cancelled": z.object({ callId: z.string() })
}
