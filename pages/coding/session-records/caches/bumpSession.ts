/*
 * Puts a session with news before the others and hands back what is needed to undo it. Both entry
 * points look the session up in the cache first, and one that is not cached, or is a subagent,
 * yields an empty update with nothing changed. The rest goes through
 * `applySessionCacheUpdateWithRollback`, once for the time and, in the first variant, once more
 * for the status.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { computeMonotonicBumpedAt } from "./computeMonotonicBumpedAt.ts"
import { findSessionInCache } from "./findSession.ts"
import { applySessionCacheUpdateWithRollback } from "./optimisticUpdates.ts"
import {
  emptySessionCacheUpdate,
  mergeSessionCacheUpdates,
  type SessionCacheUpdate
} from "./SessionCacheUpdate.ts"

/** Something new goes on in the session: it works again, and comes before all others. */
export function bumpAndActivateSessionCacheWithRollback(
  queryClient: QueryClient,
  sessionId: string,
  bumpedAt: Date | number = Date.now()
): SessionCacheUpdate {
  const session = findListedSession(queryClient, sessionId)
  if (!session) return emptySessionCacheUpdate
  const bump = applySessionCacheUpdateWithRollback(queryClient, {
    operation: "bump",
    data: { bumpedAt: computeMonotonicBumpedAt(queryClient, session, bumpedAt), session }
  })
  // The status is the one from before the bump: a "blocked" session gets both changes, an "active"
  // one the bump alone.
  if (session.status === "active" || !isAccessibleSessionStatus(session.status)) return bump
  const { id, projectId } = session
  // A pinned session adds nothing to the record here, as "update" leaves those alone.
  const activate = applySessionCacheUpdateWithRollback(queryClient, {
    operation: "update",
    data: { projectId, sessionId: id, update: { status: "active" } }
  })
  return mergeSessionCacheUpdates(bump, activate)
}

/** A message makes any session work again but one whose machine has not started. */
const isAccessibleSessionStatus = (status: CodeSession["status"]): boolean =>
  status === "active" || status === "blocked" || status === "completed" || status === "failed"

/**
 * Passes the given time on as it is. If another session of the project stands at 10:05 and this
 * one is bumped at 10:00, it is given 10:00, where `computeMonotonicBumpedAt` would make it a
 * millisecond past 10:05.
 */
export function bumpSessionCacheAfterAcceptedInteraction(
  queryClient: QueryClient,
  sessionId: string,
  bumpedAt: Date | number = Date.now()
): SessionCacheUpdate {
  const session = findListedSession(queryClient, sessionId)
  if (!session) return emptySessionCacheUpdate
  return applySessionCacheUpdateWithRollback(queryClient, {
    operation: "bump",
    data: { bumpedAt: new Date(bumpedAt).toISOString(), session }
  })
}

/** A subagent stands in no list, though its page may be open. */
function findListedSession(queryClient: QueryClient, sessionId: string): CodeSession | undefined {
  const session = findSessionInCache(queryClient, sessionId)
  return session?.lineage ? undefined : session
}
