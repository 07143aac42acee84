import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"
import { AppServerCallbackOutputSchema, AppServerCallbackSchema } from "./callbacks.ts"
import { AppServerHistoryEntrySchema } from "./entries.ts"
import { ack, nextCursor, sessionId, sessionIdOnly } from "./fields.ts"
import {
  AppServerSessionSchema,
  AppServerSessionStatusSchema,
  AppServerStateSchema,
  AppServerTurnSchema,
  ProjectStampSchema
} from "./sessions.ts"

/** Which process works with a session. */
export const SessionLeaseSchema = z.object({ sessionId, leaseHolder: z.number().nullable() })
export type SessionLease = z.infer<typeof SessionLeaseSchema>

/** Older pages end before `cursor`; without one, the newest page comes. An entry's id is a cursor, too. */
const page = z.object({
  cursor: z.string().optional(),
  limit: z.number(),
  direction: z.literal("backward")
})
const pageOfSession = z.object({ sessionId, page })
/** The page before this one starts at `before`; without a value there is none. */
const olderCursor = z.object({ before: z.string().nullish() })

/** A session that waits for the user, with its callback. */
const PendingCallbackEntrySchema = z.object({
  sessionId,
  title: z.string().nullish(),
  cwd: z.string().nullish(),
  project: ProjectStampSchema.optional(),
  callback: AppServerCallbackSchema.extend({ updatedAt: z.number() }),
  openedAt: z.number(),
  closedAt: z.number().nullish()
})
export type PendingCallbackEntry = z.infer<typeof PendingCallbackEntrySchema>

/** Ids of processes on the same home that did not answer for their sessions. */
const unanswered = z.array(z.number())

const listingStatus = knownText<"listing" | "listing_failed" | "listing_timed_out" | "listed">()

const turnInFlight = z.object({
  sessionId,
  title: z.string().nullish(),
  state: knownText<
    "waiting_for_lender" | "queued" | "resuming" | "running" | "running_elsewhere" | "failed"
  >()
})

/** The filters of a list. Left out, they let everything pass. */
const listQuery = z.object({
  sessionIds: z.array(z.string()).optional(),
  excludeSessionIds: z.array(z.string()).optional(),
  includeArchived: z.boolean().optional(),
  hasCwd: z.boolean().optional(),
  /** Their last turn was cut off. */
  owesReply: z.boolean().optional(),
  unseen: z.boolean().optional(),
  pinned: z.boolean().optional(),
  projects: z.array(ProjectStampSchema).optional(),
  cwds: z.array(z.string()).optional(),
  status: z.array(AppServerSessionStatusSchema.shape.type).optional(),
  include: z.array(z.enum(["total", "pullRequests"])).optional(),
  orderBy: z.enum(["bumped"]).optional(),
  limit: z.number(),
  cursor: z.string().optional()
})

export const SessionIdsResponseSchema = z.object({
  items: z.array(z.object({ id: z.string() })),
  nextCursor
})
/** The listed project of each excluded session, by the session's id. */
const excludedProjects = z.record(z.string(), ProjectStampSchema)
export const SessionPageResponseSchema = z.object({
  excludedProjects,
  total: z.number().optional()
})
const SessionPullRequestSchema = z.object({
  sessionId,
  externalKey: z.string(),
  externalUrl: z.string(),
  state: z.string().optional()
})
export const SessionListExtrasResponseSchema = z.object({
  pullRequests: z.array(SessionPullRequestSchema)
})
export const ListedSessionsResponseSchema = z.object({
  items: z.array(AppServerSessionSchema),
  nextCursor,
  excludedProjects,
  total: z.number().optional(),
  pullRequests: z.array(SessionPullRequestSchema).optional()
})

export const SessionStateResponseSchema = z.object({ state: AppServerStateSchema })
export const HistoryListResponseSchema = z.object({
  history: z.object({ entries: z.array(AppServerHistoryEntrySchema), cursor: olderCursor })
})
export const TurnsListResponseSchema = z.object({
  turns: z.array(AppServerTurnSchema),
  cursor: olderCursor
})
export const SessionLeasesResponseSchema = z.object({ leases: z.array(SessionLeaseSchema) })
export const PendingCallbacksReadResponseSchema = z.object({
  entries: z.array(PendingCallbackEntrySchema),
  unanswered,
  nextCursor
})
export const PendingCallbackAnswerResponseSchema = z.object({
  answered: z.boolean(),
  /** Why not. */
  reason: z.string().optional()
})
export const TurnsInFlightReadResponseSchema = z.object({
  status: listingStatus,
  sessions: z.array(turnInFlight),
  unanswered
})
export const TurnsInFlightInterruptResponseSchema = z.object({
  status: listingStatus,
  sessions: z.array(
    z.object({
      sessionId,
      outcome: knownText<
        | "interrupted"
        | "ended_before_running"
        | "still_running"
        | "taken_by_client"
        | "already_ended"
        | "failed"
      >(),
      /** "server" for one that stays with the runtime. */
      holder: z.string().nullish()
    })
  )
})

/** Finding and reading sessions, whoever holds them. */
export const catalogueMethods = {
  "session/list": { params: listQuery, result: ListedSessionsResponseSchema },
  /** Reads without opening. */
  "session/state/read": {
    params: z.object({ sessionId, historyLimit: z.number() }),
    result: SessionStateResponseSchema
  },
  "session/history/list": { params: pageOfSession, result: HistoryListResponseSchema },
  "session/turns/list": { params: pageOfSession, result: TurnsListResponseSchema },
  /** Whether a compaction has put away what was said before. */
  "session/hasEarlierConversation": {
    params: sessionIdOnly,
    result: z.object({ exists: z.boolean() })
  },
  "session/leases/read": { params: z.object({}), result: SessionLeasesResponseSchema },
  "session/states/watch": { params: z.object({ enabled: z.boolean() }), result: ack },
  /** The open ones; or, with `status`, those that are settled. */
  "session/pendingCallbacks/read": {
    params: z.object({
      status: z.literal("settled").optional(),
      cursor: z.string().optional(),
      limit: z.number().optional()
    }),
    result: PendingCallbacksReadResponseSchema
  },
  "session/pendingCallback/answer": {
    params: z.object({
      sessionId,
      callbackId: z.string(),
      kind: z.string(),
      output: AppServerCallbackOutputSchema
    }),
    result: PendingCallbackAnswerResponseSchema
  },
  "session/turnsInFlight/read": { params: z.object({}), result: TurnsInFlightReadResponseSchema },
  "session/turnsInFlight/interrupt": {
    params: z.object({}),
    result: TurnsInFlightInterruptResponseSchema
  }
}
