/*
 * Takes a deleted session out of the by-id entry, the project's lists and the pinned list, then
 * lowers the project's count. What the removal would destroy is read first: the cached copy,
 * whether it was pinned, and what else stands among the pinned ones. These answers decide which
 * lists are invalidated afterwards.
 */
import type { QueryClient } from "@tanstack/react-query"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { setSessionByIdData } from "./cacheEntries.ts"
import { findSessionInCache } from "./findSession.ts"
import { readPinnedSessionsGroup } from "./pinnedSessions.ts"
import { adjustSessionsCountCache, invalidateSessionLists } from "./projectCaches.ts"
import { removeSessionFromPinnedListCache } from "./rollbackSessionCacheUpdate.ts"
import { removeSessionFromProjectListCaches } from "./writeSession.ts"

export interface DeletedSessionTarget {
  readonly id: string
  readonly projectId: string
  readonly pinnedAt?: string | null | undefined
}

/**
 * Forgets a session that is gone, and reads again where others may have stood under it. Gives by how much
 * the count of its project has changed.
 */
export function removeDeletedSessionFromCache(
  queryClient: QueryClient,
  target: DeletedSessionTarget
): number {
  const { id, projectId } = target
  const session = findSessionInCache(queryClient, id, projectId)
  const pinned = readPinnedSessionsGroup(queryClient)
  // The target may come without `pinnedAt`, so the cached copy is asked as well.
  const wasPinned = isPinnedSession(target) || (session !== undefined && isPinnedSession(session))
  // Also true when no pinned list is loaded, as such a group is not complete.
  const isOutsideLoadedPages = !pinned.find(id) && !pinned.isComplete
  const hadOthersUnderIt =
    pinned.findMatching((other) => other.id !== id && !isPinnedSession(other)) !== undefined

  setSessionByIdData(queryClient, { id })
  removeSessionFromProjectListCaches(queryClient, projectId, id, [session?.agentName])
  removeSessionFromPinnedListCache(queryClient, id)

  if (wasPinned && (isOutsideLoadedPages || hadOthersUnderIt)) {
    void queryClient.invalidateQueries(codeTrpcKeys.sessions.listPinned.pathFilter())
  }
  if (wasPinned) void invalidateSessionLists(queryClient, { projectId })
  // A session that was not found in this project leaves the count alone and gives 0.
  return session ? adjustSessionsCountCache(queryClient, projectId, -1) : 0
}
