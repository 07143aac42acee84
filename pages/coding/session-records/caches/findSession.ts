import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  getAllSessionListInfiniteData,
  getQueryClient,
  getSessionByIdData,
  getSessionsListCache,
  type QueryClientOwner,
  type SessionList
} from "./cacheEntries.ts"
import { readPinnedSessionsGroup } from "./pinnedSessions.ts"
import { isSameSessionCacheEntry, isSessionReferencedById } from "./sameSession.ts"
import { findInList } from "./sessionInList.ts"
import { SESSION_LIST_CACHE_TARGETS } from "./sessionListTargets.ts"

/** Each list once, the plain one first. */
export function getCachedProjectSessionLists(
  queryClient: QueryClient,
  projectId: string
): readonly SessionList[] {
  const known = SESSION_LIST_CACHE_TARGETS.flatMap(
    ({ filter, options }) => getSessionsListCache(queryClient, projectId, filter, options) ?? []
  )
  return [...new Set([...known, ...getAllSessionListInfiniteData(queryClient, { projectId })])]
}

/** One from each list that has the session, and then the one among the pinned sessions. */
export function findSessionCopiesInCachedLists(
  queryClient: QueryClient,
  test: (session: CodeSession) => boolean,
  projectId?: string
): readonly CodeSession[] {
  const lists =
    projectId === undefined
      ? getAllSessionListInfiniteData(queryClient)
      : getCachedProjectSessionLists(queryClient, projectId)
  const listed = lists.flatMap((list) => findInList(list, test) ?? [])
  const pinned = readPinnedSessionsGroup(queryClient).findMatching(test)
  const isOfProject = projectId === undefined || pinned?.projectId === projectId
  return pinned && isOfProject ? [...listed, pinned] : listed
}

/** A page may still know the session by the id that it had before the service gave it one. */
export function findSessionInCache(
  clientOrUtils: QueryClientOwner,
  sessionId: string,
  projectId?: string
): CodeSession | undefined {
  const queryClient = getQueryClient(clientOrUtils)
  const detail = getSessionByIdData(queryClient, sessionId)
  if (detail) return projectId === undefined || detail.projectId === projectId ? detail : undefined
  const isMeant = (session: CodeSession): boolean => isSessionReferencedById(session, sessionId)
  return findSessionCopiesInCachedLists(queryClient, isMeant, projectId)[0]
}

/** The cached copy of the same session, whoever has made it. */
export function findMatchingSessionInCache(
  queryClient: QueryClient,
  projectId: string,
  session: Pick<CodeSession, "id" | "idempotencyKey">
): CodeSession | undefined {
  const detail = getSessionByIdData(queryClient, session.id)
  if (detail?.projectId === projectId) return detail
  const isSame = (copy: CodeSession): boolean => isSameSessionCacheEntry(copy, session)
  return findSessionCopiesInCachedLists(queryClient, isSame, projectId)[0]
}
