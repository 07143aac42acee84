/*
 * Records what the cache holds for one session, so that a later change can be rolled back. The
 * session is looked up first, because its agent name decides which lists are read besides the
 * shared ones. The two rollback functions wrap the same snapshot in a SessionCacheUpdate, one as a
 * changed session and the other as a deleted one.
 */
import type { QueryClient } from "@tanstack/react-query"
import { getSessionByIdData, getSessionsListCache } from "./cacheEntries.ts"
import { findSessionInCache } from "./findSession.ts"
import {
  emptySessionCacheUpdate,
  sessionListSnapshotKey,
  type SessionCacheSnapshot,
  type SessionCacheUpdate,
  type SessionFieldRollback
} from "./SessionCacheUpdate.ts"
import { getSessionListCacheTargets, SESSION_LIST_CACHE_TARGETS } from "./sessionListTargets.ts"

/**
 * Relies on the order of the targets: the first has the filter "all" and no options.
 */
const plainListKey = sessionListSnapshotKey(SESSION_LIST_CACHE_TARGETS[0]!)

/** To be taken before the session is changed. */
export function snapshotSessionCache(
  queryClient: QueryClient,
  projectId: string,
  sessionId: string
): SessionCacheSnapshot {
  const agentName = findSessionInCache(queryClient, sessionId, projectId)?.agentName
  // Seven filters with four option sets give 28 lists, or 56 when the agent name is known.
  const lists = new Map(
    getSessionListCacheTargets([agentName]).map((target) => [
      sessionListSnapshotKey(target),
      getSessionsListCache(queryClient, projectId, target.filter, target.options)
    ])
  )
  const byId = getSessionByIdData(queryClient, sessionId)
  return { agentName, byId, lists, list: lists.get(plainListKey) }
}

export const snapshotSessionCacheForRollback = (
  queryClient: QueryClient,
  projectId: string,
  sessionId: string,
  fieldRollbacks: readonly SessionFieldRollback[] = []
): SessionCacheUpdate => {
  const snapshot = snapshotSessionCache(queryClient, projectId, sessionId)
  return {
    ...emptySessionCacheUpdate,
    sessionSnapshots: [{ projectId, sessionId, snapshot, fieldRollbacks }]
  }
}

export const snapshotDeletedSessionCacheForRollback = (
  queryClient: QueryClient,
  projectId: string,
  sessionId: string
): SessionCacheUpdate => {
  const snapshot = snapshotSessionCache(queryClient, projectId, sessionId)
  return {
    ...emptySessionCacheUpdate,
    deletedSessionSnapshots: [{ projectId, sessionId, snapshot, fieldRollbacks: [] }]
  }
}
