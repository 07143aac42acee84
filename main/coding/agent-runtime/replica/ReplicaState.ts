import { z } from "zod"
import {
  AppServerHistoryEntrySchema,
  AppServerNoticeSchema
} from "#shared/desktop/agent-runtime/entries.ts"
import {
  AppServerStateSchema,
  AppServerTurnSchema
} from "#shared/desktop/agent-runtime/sessions.ts"

/** A run of entries, the oldest first. */
export const AppServerHistoryPageSchema = z.object({
  entries: z.array(AppServerHistoryEntrySchema),
  /** Of the page before it; without a value it begins with the session. */
  cursor: z.object({ before: z.string().nullish() }),
  /** It ends at the newest entry. */
  range: z.literal("latest")
})

/** What this process lays over every state of a session that it drives. The runtime never sends it. */
export const RunnerOverlaySchema = z.object({
  integrationWarnings: z.array(z.object({ id: z.string(), message: z.string() })).optional(),
  hookNotices: z.array(AppServerNoticeSchema).optional(),
  sessionNotices: z.array(z.object({ level: z.string(), message: z.string() })).optional(),
  promptSuggestion: z
    .object({ text: z.string(), turnId: z.string(), sequence: z.number() })
    .optional()
})
export type RunnerOverlay = z.infer<typeof RunnerOverlaySchema>

export const AppServerPublicTurnSchema = AppServerTurnSchema
export type AppServerPublicTurn = z.infer<typeof AppServerPublicTurnSchema>

/** This process's copy of one session, as the runtime holds it. */
export const AppServerReplicaStateSchema = AppServerStateSchema.omit({
  history: true,
  historyBeforeCursor: true,
  turns: true
}).extend({
  history: AppServerHistoryPageSchema,
  turns: z.array(AppServerTurnSchema),
  ...RunnerOverlaySchema.shape
})
export type AppServerReplicaState = z.infer<typeof AppServerReplicaStateSchema>

/** What everybody else in this process reads: frozen, with the same records from one state to the next. */
export const AppServerPublicStateSchema = AppServerReplicaStateSchema
export const AppServerPublicStateWithoutHistorySchema = AppServerPublicStateSchema.omit({
  history: true
})
export const AppServerHistoryPageWithoutEntriesSchema = AppServerHistoryPageSchema.omit({
  entries: true
})

type Frozen<Value> = Value extends (...args: never[]) => unknown
  ? Value
  : Value extends object
    ? { readonly [Key in keyof Value]: Frozen<Value[Key]> }
    : Value
export type AppServerPublicState = Frozen<z.infer<typeof AppServerPublicStateSchema>>
export type AppServerPublicCallback = AppServerPublicState["activeCallbacks"][number]
export type AppServerPublicQueueItem = NonNullable<
  AppServerPublicState["turnQueue"]
>["items"][number]
export type AppServerPublicHistoryEntry = AppServerPublicState["history"]["entries"][number]
