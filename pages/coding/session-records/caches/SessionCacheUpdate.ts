import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionList } from "./cacheEntries.ts"
import type { SessionListCacheTarget } from "./sessionListTargets.ts"

/** What was changed ahead of the service, in the order of the changes, so that it can be undone. */
export interface SessionCacheUpdate {
  readonly sessionSnapshots: readonly SessionSnapshotRecord[]
  /** Of sessions that were removed: they come back whole. */
  readonly deletedSessionSnapshots: readonly SessionSnapshotRecord[]
  readonly addedSessions: readonly AddedSessionTarget[]
  readonly countDeltas: readonly SessionCountDelta[]
}

export interface SessionSnapshotRecord {
  readonly projectId: string
  readonly sessionId: string
  readonly snapshot: SessionCacheSnapshot
  /** Without any, the session comes back as the snapshot has it. */
  readonly fieldRollbacks: readonly SessionFieldRollback[]
}

/** One session in the caches, before a change. */
export interface SessionCacheSnapshot {
  readonly agentName: string | undefined
  readonly byId: CodeSession | undefined
  /** By `sessionListSnapshotKey`. */
  readonly lists: ReadonlyMap<string, SessionList | undefined>
  /** The plain one of them. */
  readonly list: SessionList | undefined
}

type RollbackField =
  | "isArchived"
  | "pinnedAt"
  | "isUnseen"
  | "status"
  | "title"
  | "loops"
  | "projectId"
  | "bumpedAt"

export type SessionFieldRollback = {
  readonly [Field in RollbackField]: {
    readonly field: Field
    readonly before: CodeSession[Field]
    readonly optimistic: CodeSession[Field]
  }
}[RollbackField]

export interface AddedSessionTarget {
  readonly id: string
  readonly projectId?: string | undefined
  readonly agentName?: string | undefined
}

export interface SessionCountDelta {
  readonly projectId: string
  readonly delta: number
  readonly rollbackCondition: CountRollbackCondition
}

export type CountRollbackCondition =
  | { readonly type: "always" }
  /** The page's own copy still shows: the service has made no session that would have to be counted. */
  | { readonly type: "whileCached"; readonly sessionId: string }

export const emptySessionCacheUpdate: SessionCacheUpdate = {
  sessionSnapshots: [],
  deletedSessionSnapshots: [],
  addedSessions: [],
  countDeltas: []
}

export const mergeSessionCacheUpdates = (
  ...updates: readonly SessionCacheUpdate[]
): SessionCacheUpdate => ({
  sessionSnapshots: updates.flatMap((update) => update.sessionSnapshots),
  deletedSessionSnapshots: updates.flatMap((update) => update.deletedSessionSnapshots),
  addedSessions: updates.flatMap((update) => update.addedSessions),
  countDeltas: updates.flatMap((update) => update.countDeltas)
})

/** Names one of a project's lists. */
export const sessionListSnapshotKey = ({ filter, options }: SessionListCacheTarget): string =>
  [
    options.includeArchived ? "includeArchived" : "visible",
    options.includePinned ? "includePinned" : "unpinned",
    filter,
    options.agentName ?? ""
  ].join(":")
