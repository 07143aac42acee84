/*
 * Writes one session to the query cache: to its entry by id and to the cached lists of its project
 * and agent. The list changes themselves come from the functions in sessionInList.ts; here they
 * are run over each target, and a list that is not cached is left out. Which agents' lists are
 * visited depends on the agent names passed along, so a list of an agent that is not named keeps
 * what it had.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { isOptimisticSessionId } from "../model/messageIds.ts"
import {
  getSessionByIdData,
  setSessionByIdData,
  setSessionsListCache,
  type SessionList
} from "./cacheEntries.ts"
import { updateSessionInPinnedListCache } from "./pinnedSessions.ts"
import { isSameSessionCacheEntry } from "./sameSession.ts"
import {
  bumpSessionInListCache,
  findInList,
  putInFrontOfList,
  removeFromList,
  replaceRealSessionInListCache,
  replaceSessionInListCache,
  setSessionInListCache
} from "./sessionInList.ts"
import {
  forEachSessionListCacheTarget,
  sessionMatchesListFilter,
  type SessionListCacheTarget,
  type SessionListFilter,
  type SessionListOptions,
  type SessionMatchOptions
} from "./sessionListTargets.ts"

/** Shows a fresh copy of a session wherever the session already shows. */
export function reconcileSessionInCache(queryClient: QueryClient, session: CodeSession): void {
  setSessionByIdData(queryClient, session, session)
  changeListsOf(queryClient, session, (list, target) =>
    setSessionInListCache(list, session, target)
  )
  updateSessionInPinnedListCache(queryClient, session)
}

/** The service's copy takes the place of the one that the page has made. */
export function replaceSessionInCache(
  queryClient: QueryClient,
  optimisticId: string,
  session: CodeSession
): void {
  // Has to be read before the next line writes to the same entry. If the page asked for agent A
  // and the service's copy names agent B, the optimistic copy may sit in A's lists; visiting both
  // agents' lists removes it from A's and puts the session in B's.
  const requestedAgent = getSessionByIdData(queryClient, optimisticId)?.agentName
  setSessionByIdData(queryClient, { id: optimisticId })
  setSessionByIdData(queryClient, session, session)
  changeProjectLists(
    queryClient,
    session.projectId,
    [requestedAgent, session.agentName],
    (list, target) => replaceSessionInListCache(list, optimisticId, session, target)
  )
}

/** Something has happened in the session: it comes before all others. */
export function bumpSessionInCache(
  queryClient: QueryClient,
  session: CodeSession,
  bumpedAt: string
): void {
  // The entry by id and the lists get this same copy, so they agree on bumpedAt; the session
  // passed in is not altered.
  const bumped = { ...session, bumpedAt }
  setSessionByIdData(queryClient, bumped, bumped)
  changeListsOf(queryClient, bumped, (list, target) => bumpSessionInListCache(list, bumped, target))
}

/**
 * When matchOptions is left out, options serve for matching too. They carry no excludePinned
 * unless the caller adds it, so a pinned session then passes even for a list asked for without
 * pinned ones.
 */
export function addSessionToListCache(
  queryClient: QueryClient,
  session: CodeSession,
  filter: SessionListFilter,
  options?: SessionListOptions,
  matchOptions: SessionMatchOptions = options ?? {}
): void {
  // A session that does not match is only kept from being added; a copy that the list already
  // holds stays.
  if (!sessionMatchesListFilter(session, filter, matchOptions)) return
  const add = (list: SessionList | undefined) => list && addToList(list, session)
  setSessionsListCache(queryClient, session.projectId, filter, add, options)
}

function addToList(list: SessionList, session: CodeSession): SessionList {
  const isConfirmedCopy = (item: CodeSession): boolean =>
    !isOptimisticSessionId(item.id) && isSameSessionCacheEntry(item, session)
  // The service was faster than the page.
  const isLate = isOptimisticSessionId(session.id) && findInList(list, isConfirmedCopy)
  // An optimistic copy is held back only by a confirmed one. If the list has just an earlier
  // optimistic copy of the same session, the new one replaces it at the front.
  return isLate ? list : putInFrontOfList(list, session)
}

/** Lists that show archived sessions have it already. */
export const restoreArchivedSessionToCachedLists = (
  queryClient: QueryClient,
  session: CodeSession
): void =>
  forEachSessionListCacheTarget([session.agentName], ({ filter, options, matchOptions }) => {
    // The session must already be unarchived when it is passed in, or the match in
    // addSessionToListCache turns it away from these lists.
    if (!options.includeArchived) {
      addSessionToListCache(queryClient, session, filter, options, matchOptions)
      return
    }
    // Replaces in place, so the session keeps its position, and a list that does not hold it stays
    // as it is.
    const replace = (list: SessionList | undefined) =>
      list && replaceRealSessionInListCache(list, session)
    setSessionsListCache(queryClient, session.projectId, filter, replace, options)
  })

export const removeSessionFromProjectListCaches = (
  queryClient: QueryClient,
  projectId: string,
  sessionId: string,
  agentNames: readonly (string | undefined)[]
): void =>
  changeProjectLists(queryClient, projectId, agentNames, (list) =>
    removeFromList(list, ({ id }) => id === sessionId)
  )

/** Puts the session in before all others, wherever its project lists such ones. */
export function updateSessionInCurrentOwnerCaches(
  queryClient: QueryClient,
  session: CodeSession
): void {
  // The lists below are only added to: one that the session no longer matches keeps its old copy.
  setSessionByIdData(queryClient, session, session)
  forEachSessionListCacheTarget([session.agentName], ({ filter, options, matchOptions }) =>
    addSessionToListCache(queryClient, session, filter, options, matchOptions)
  )
}

/** Lists that are not cached stay so. */
export const changeProjectLists = (
  queryClient: QueryClient,
  projectId: string,
  agentNames: readonly (string | undefined)[],
  change: (list: SessionList, target: SessionListCacheTarget) => SessionList
): void =>
  forEachSessionListCacheTarget(agentNames, (target) =>
    setSessionsListCache(
      queryClient,
      projectId,
      target.filter,
      (list) => list && change(list, target),
      target.options
    )
  )

/**
 * Takes the agent from the session as it is now, so lists of an agent it had before are not
 * visited; replaceSessionInCache passes both names for that reason.
 */
const changeListsOf = (
  queryClient: QueryClient,
  { projectId, agentName }: CodeSession,
  change: (list: SessionList, target: SessionListCacheTarget) => SessionList
): void => changeProjectLists(queryClient, projectId, [agentName], change)
