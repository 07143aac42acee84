/*
 * Undoes a recorded optimistic update on the query client. Added sessions are removed first, then
 * changed ones and deleted ones are restored from their snapshots, and the project counts are
 * corrected last. The two removal helpers clear a session from the by-id entry and project lists,
 * and from the pinned list.
 */
import type { QueryClient } from "@tanstack/react-query"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import {
  getQueryClient,
  getSessionByIdData,
  setPinnedSessionsInfiniteData,
  setSessionByIdData,
  type QueryClientOwner
} from "./cacheEntries.ts"
import { findSessionInCache } from "./findSession.ts"
import { findProjectsThatList } from "./moveSession.ts"
import { adjustSessionsCountCache } from "./projectCaches.ts"
import { rollbackSessionCache } from "./rollbackSession.ts"
import type {
  AddedSessionTarget,
  SessionCacheUpdate,
  SessionCountDelta
} from "./SessionCacheUpdate.ts"
import { removeFromList } from "./sessionInList.ts"
import { removeSessionFromProjectListCaches } from "./writeSession.ts"

/** Takes back what the service has refused, the last change first. */
export function rollbackSessionCacheUpdate(
  clientOrUtils: QueryClientOwner,
  update: SessionCacheUpdate
): void {
  const queryClient = getQueryClient(clientOrUtils)
  // Decided before anything is removed, since a condition may ask whether a session still has its
  // by-id entry, and the next loop clears the entries of added sessions.
  const countDeltas = update.countDeltas
    .filter((delta) => shouldRollbackSessionCountDelta(queryClient, delta))
    .toReversed()
  for (const target of update.addedSessions.toReversed()) {
    removeSessionFromByIdAndListCaches(queryClient, target)
    removeSessionFromPinnedListCache(queryClient, target.id)
  }
  for (const record of update.sessionSnapshots.toReversed()) {
    rollbackSessionCache(queryClient, record)
  }
  for (const record of update.deletedSessionSnapshots.toReversed()) {
    // Without field rollbacks the record counts as whole, so the snapshot is put back even though
    // the by-id entry is gone.
    rollbackSessionCache(queryClient, { ...record, fieldRollbacks: [] })
    // No snapshot has them.
    void queryClient.invalidateQueries(codeTrpcKeys.sessions.listPinned.pathFilter())
  }
  // A recorded change of 1 is undone with -1. The count stops at 0, so the order of the steps can
  // matter.
  for (const { projectId, delta } of countDeltas) {
    adjustSessionsCountCache(queryClient, projectId, -delta)
  }
}

const shouldRollbackSessionCountDelta = (
  queryClient: QueryClient,
  { rollbackCondition }: SessionCountDelta
): boolean =>
  rollbackCondition.type === "always" ||
  getSessionByIdData(queryClient, rollbackCondition.sessionId) !== undefined

/** Forgets a session in all projects that may have it. */
export function removeSessionFromByIdAndListCaches(
  queryClient: QueryClient,
  target: AddedSessionTarget
): void {
  // Looked up before the by-id entry is cleared, as it may be the source of the agent name and
  // project.
  const known = findSessionInCache(queryClient, target.id)
  const agentName = target.agentName ?? known?.agentName
  // The named project and those found to list the session may overlap; the set visits each once.
  const projectIds = new Set([
    target.projectId ?? known?.projectId,
    ...findProjectsThatList(queryClient, target.id)
  ])
  setSessionByIdData(queryClient, { id: target.id })
  for (const projectId of projectIds) {
    if (projectId === undefined) continue
    removeSessionFromProjectListCaches(queryClient, projectId, target.id, [agentName])
  }
}

export const removeSessionFromPinnedListCache = (
  queryClient: QueryClient,
  sessionId: string
): void =>
  setPinnedSessionsInfiniteData(
    queryClient,
    (list) => list && removeFromList(list, ({ id }) => id === sessionId)
  )
