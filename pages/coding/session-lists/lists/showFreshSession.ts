/*
 * Files one session into the cached lists after the service has told of it. The steps run in a
 * fixed order: leave the former project, settle the place among pinned sessions, renew the cached
 * copies, and then insert the session into its project's lists if it may be absent there. The
 * first two steps compare the new record with the cached one, so they must run before the copies
 * are renewed.
 */
import type { QueryClient } from "@tanstack/react-query"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import {
  findSessionCopiesInCachedLists,
  findSessionInCache,
  getKnownMovedSessionSources,
  insertPinnedSessionAtTop,
  readPinnedSessionsGroup,
  adjustSessionsCountCache,
  removeSessionFromPinnedListCache,
  reconcileSessionInCache,
  removeSessionFromProjectListCaches,
  updateSessionInCurrentOwnerCaches
} from "../../session-records/index.ts"

/** Shows a session as the service knows it now, in every list that it belongs in by now. */
export function showFreshSession(queryClient: QueryClient, session: CodeSession): void {
  const { id, projectId, agentName, isArchived } = session
  // Taken before any change to the cache, because the conditions below need the former project,
  // agent and archive state.
  const known = findSessionInCache(queryClient, id)
  leaveFormerProject(queryClient, session, known)
  showAmongPinned(queryClient, session)
  reconcileSessionInCache(queryClient, session)
  if (isArchived || isPinnedSession(session)) return
  const isListed =
    findSessionCopiesInCachedLists(queryClient, (copy) => copy.id === id, projectId).length > 0
  const wasElsewhere = known && (known.isArchived || isPinnedSession(known))
  // A listed session with the same agent that was neither archived nor pinned needs no insertion,
  // as its copies are already renewed.
  if (!isListed || wasElsewhere || known?.agentName !== agentName) {
    updateSessionInCurrentOwnerCaches(queryClient, session)
  }
}

function leaveFormerProject(
  queryClient: QueryClient,
  session: CodeSession,
  known: CodeSession | undefined
): void {
  const { projectIdsToRemoveSessionFromLists, sourceProjectIdToAdjustSessionCount: source } =
    getKnownMovedSessionSources(queryClient, session, known)
  for (const projectId of projectIdsToRemoveSessionFromLists) {
    const agentNames = [known?.agentName, session.agentName]
    removeSessionFromProjectListCaches(queryClient, projectId, session.id, agentNames)
  }
  // Counts move only if a source project is known: 5 and 2 sessions become 4 and 3.
  if (source === undefined) return
  adjustSessionsCountCache(queryClient, source, -1)
  adjustSessionsCountCache(queryClient, session.projectId, 1)
}

function showAmongPinned(queryClient: QueryClient, session: CodeSession): void {
  const listed = readPinnedSessionsGroup(queryClient).find(session.id)
  // The pinned list also holds sessions that are not pinned themselves. Such a one stays when
  // updated and goes when archived, while one that was pinned goes as soon as it is unpinned.
  const wasPinned = listed !== undefined && isPinnedSession(listed)
  const isPinned = isPinnedSession(session) && !session.isArchived
  if (isPinned && !listed) insertPinnedSessionAtTop(queryClient, session)
  if (listed && !isPinned && (wasPinned || session.isArchived)) {
    removeSessionFromPinnedListCache(queryClient, session.id)
  }
  // What came of the session is filed elsewhere now, and only the service knows all of it.
  if (isPinned !== wasPinned) {
    void queryClient.invalidateQueries(codeTrpcKeys.sessions.listPinned.pathFilter())
  }
}
