/*
 * Shows changes to sessions in the cache before the service has confirmed them, and returns for
 * each the record by which it can be undone. `applySessionCacheUpdateWithRollback` picks the
 * helper for an operation. Changes to a known session take their snapshot before they write, since
 * the snapshot reads the same entries; an added one is recorded by its id instead. Changes of
 * counts are recorded next to these, and the parts are merged in the order of the changes.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { setSessionByIdData } from "./cacheEntries.ts"
import { findSessionCopiesInCachedLists, findSessionInCache } from "./findSession.ts"
import { setMovedSessionInCache } from "./moveSession.ts"
import { readPinnedSessionsGroup } from "./pinnedSessions.ts"
import { adjustSessionsCountCache } from "./projectCaches.ts"
import { removeDeletedSessionFromCache, type DeletedSessionTarget } from "./removeDeletedSession.ts"
import {
  emptySessionCacheUpdate,
  mergeSessionCacheUpdates,
  type CountRollbackCondition,
  type SessionCacheUpdate
} from "./SessionCacheUpdate.ts"
import { createSessionFieldRollbacks, type SessionFieldsUpdate } from "./sessionFields.ts"
import {
  snapshotDeletedSessionCacheForRollback,
  snapshotSessionCacheForRollback
} from "./snapshotSessionCache.ts"
import {
  bumpSessionInCache,
  reconcileSessionInCache,
  restoreArchivedSessionToCachedLists,
  updateSessionInCurrentOwnerCaches
} from "./writeSession.ts"

/** What can be shown of a session before the service has done it. */
export type SessionCacheOperation =
  | {
      /**
       * The session must still have its old `bumpedAt`, which is recorded as the value to go back
       * to.
       */
      readonly operation: "bump"
      readonly data: { readonly bumpedAt: string; readonly session: CodeSession }
    }
  | {
      readonly operation: "update"
      readonly data: {
        readonly projectId: string
        readonly sessionId: string
        readonly update: SessionFieldsUpdate
      }
    }
  | { readonly operation: "add"; readonly data: { readonly session: CodeSession } }
  | {
      /**
       * The session as it is before the move: its own `projectId` is the source, the one beside it
       * the target.
       */
      readonly operation: "move"
      readonly data: { readonly session: CodeSession; readonly projectId: string }
    }
  | { readonly operation: "delete"; readonly data: DeletedSessionTarget }

/** Keep what it gives until the service has answered, for `rollbackSessionCacheUpdate`. */
export function applySessionCacheUpdateWithRollback(
  queryClient: QueryClient,
  { operation, data }: SessionCacheOperation
): SessionCacheUpdate {
  switch (operation) {
    case "bump":
      return bumpSession(queryClient, data.session, data.bumpedAt)
    case "update":
      return updateSessionInCache(queryClient, data.projectId, data.sessionId, data.update)
    case "add":
      return addSession(queryClient, data.session)
    case "move":
      return moveSession(queryClient, data.session, data.projectId)
    // Only "delete" is left here. Another operation added to the type needs a case of its own
    // above.
    default:
      return deleteSession(queryClient, data)
  }
}

function bumpSession(
  queryClient: QueryClient,
  session: CodeSession,
  bumpedAt: string
): SessionCacheUpdate {
  const { id, projectId, bumpedAt: before } = session
  // Taken before the write below, or it would hold the new time as the old one.
  const update = snapshotSessionCacheForRollback(queryClient, projectId, id, [
    { field: "bumpedAt", before, optimistic: bumpedAt }
  ])
  bumpSessionInCache(queryClient, session, bumpedAt)
  return update
}

/**
 * There is no earlier state to keep, so undoing means taking the session out by the ids recorded
 * here.
 */
function addSession(queryClient: QueryClient, session: CodeSession): SessionCacheUpdate {
  const { id, projectId, agentName } = session
  updateSessionInCurrentOwnerCaches(queryClient, session)
  // The count goes back only while this copy is cached. If the service's own session has replaced
  // it, that one has to stay counted.
  return mergeSessionCacheUpdates(
    { ...emptySessionCacheUpdate, addedSessions: [{ id, projectId, agentName }] },
    adjustSessionsCountCacheWithRollback(queryClient, projectId, 1, {
      type: "whileCached",
      sessionId: id
    })
  )
}

function moveSession(
  queryClient: QueryClient,
  session: CodeSession,
  projectId: string
): SessionCacheUpdate {
  const { id, projectId: source } = session
  // Going on would clear and rewrite the one project and record two opposite counts.
  if (source === projectId) return emptySessionCacheUpdate
  const moved = { ...session, projectId }
  // One rollback for both snapshots: from "a" to "b", each has "a" as before and "b" as
  // optimistic.
  const rollbacks = [{ field: "projectId", before: source, optimistic: projectId }] as const
  // Undone from the last: its old project takes the session back while the other one still has it.
  const update = mergeSessionCacheUpdates(
    snapshotSessionCacheForRollback(queryClient, projectId, id, rollbacks),
    snapshotSessionCacheForRollback(queryClient, source, id, rollbacks)
  )
  setMovedSessionInCache(queryClient, source, moved)
  // Two records, as in -1 for "a" and 1 for "b", each taken back whatever else has happened.
  return mergeSessionCacheUpdates(
    update,
    adjustSessionsCountCacheWithRollback(queryClient, source, -1),
    adjustSessionsCountCacheWithRollback(queryClient, projectId, 1)
  )
}

function deleteSession(queryClient: QueryClient, target: DeletedSessionTarget): SessionCacheUpdate {
  const { id, projectId } = target
  const update = snapshotDeletedSessionCacheForRollback(queryClient, projectId, id)
  // The removal reports by how much it changed the count, so this is only recorded and not applied
  // a second time.
  const delta = removeDeletedSessionFromCache(queryClient, target)
  return mergeSessionCacheUpdates(update, toCountUpdate(projectId, delta))
}

/** Sessions among the pinned ones change when the service has answered. */
export function updateSessionInCache(
  queryClient: QueryClient,
  projectId: string,
  sessionId: string,
  update: SessionFieldsUpdate
): SessionCacheUpdate {
  const session = findUnpinnedSession(queryClient, projectId, sessionId)
  if (!session) return emptySessionCacheUpdate
  // Made from the session as it was found, before the update is spread over it.
  const rollbacks = createSessionFieldRollbacks(session, update)
  const record = snapshotSessionCacheForRollback(queryClient, projectId, sessionId, rollbacks)
  reconcileSessionInCache(queryClient, { ...session, ...update })
  return record
}

/**
 * Not left to `updateSessionInCache`, because a session that comes out of the archive has to be
 * put back into lists that may not have it.
 */
export function unarchiveSessionInCache(
  queryClient: QueryClient,
  projectId: string,
  sessionId: string
): SessionCacheUpdate {
  const session = findUnpinnedSession(queryClient, projectId, sessionId)
  if (!session) return emptySessionCacheUpdate
  const record = snapshotSessionCacheForRollback(queryClient, projectId, sessionId, [
    { field: "isArchived", before: session.isArchived, optimistic: false }
  ])
  const unarchived = { ...session, isArchived: false }
  // The single entry is written even when the session was known from a list alone.
  setSessionByIdData(queryClient, unarchived, unarchived)
  restoreArchivedSessionToCachedLists(queryClient, unarchived)
  return record
}

function findUnpinnedSession(
  queryClient: QueryClient,
  projectId: string,
  sessionId: string
): CodeSession | undefined {
  if (readPinnedSessionsGroup(queryClient).find(sessionId)) return undefined
  // A listed copy goes before the single entry, the other way round than in `findSessionInCache`,
  // which serves as the fallback and also knows a session by an earlier id.
  const [listed] = findSessionCopiesInCachedLists(
    queryClient,
    ({ id }) => id === sessionId,
    projectId
  )
  return listed ?? findSessionInCache(queryClient, sessionId, projectId)
}

/**
 * Records the change that the cache reports, not the one asked for, so that undoing takes back no
 * more than was done.
 */
export const adjustSessionsCountCacheWithRollback = (
  queryClient: QueryClient,
  projectId: string,
  delta: number,
  rollbackCondition?: CountRollbackCondition
): SessionCacheUpdate =>
  toCountUpdate(
    projectId,
    adjustSessionsCountCache(queryClient, projectId, delta),
    rollbackCondition
  )

/**
 * A change of zero leaves no record. Without a condition the count is taken back in any case.
 */
const toCountUpdate = (
  projectId: string,
  delta: number,
  rollbackCondition: CountRollbackCondition = { type: "always" }
): SessionCacheUpdate =>
  delta === 0
    ? emptySessionCacheUpdate
    : { ...emptySessionCacheUpdate, countDeltas: [{ projectId, delta, rollbackCondition }] }
