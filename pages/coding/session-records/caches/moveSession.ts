/*
 * Finds out which projects a session has left and moves it between their cached lists. The
 * evidence is an earlier copy of the session, if there is one, and the lists in which its id still
 * stands. `setMovedSessionInCache` then clears both projects before it writes the session to its
 * new one.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  getAllSessionListInfiniteData,
  getQueryClient,
  type QueryClientOwner
} from "./cacheEntries.ts"
import { findInList } from "./sessionInList.ts"
import {
  removeSessionFromProjectListCaches,
  updateSessionInCurrentOwnerCaches
} from "./writeSession.ts"

/** From where a session has come to its project, as far as the page can tell. */
export interface MovedSessionSources {
  readonly projectIdsToRemoveSessionFromLists: readonly string[]
  /** Undefined when no project is known to have one session less. */
  readonly sourceProjectIdToAdjustSessionCount: string | undefined
}

/**
 * With an earlier copy in "a" and lists of "a" and "c" that have the session, now in "b", both
 * lists are to be cleared and "a" has one less. Without the earlier copy it could be either, and
 * no count is named.
 */
export function getKnownMovedSessionSources(
  queryClient: QueryClient,
  session: CodeSession,
  previous: CodeSession | undefined
): MovedSessionSources {
  const previousSource =
    previous && previous.projectId !== session.projectId ? previous.projectId : undefined
  const listSources = findProjectsThatList(queryClient, session.id).filter(
    (projectId) => projectId !== session.projectId
  )
  const sources = new Set([previousSource, ...listSources])
  const onlyListSource = listSources.length === 1 ? listSources[0] : undefined
  // An earlier copy in the same project means no count changes, even if another project's list has
  // the session.
  return {
    projectIdsToRemoveSessionFromLists: [...sources].filter((id) => id !== undefined),
    sourceProjectIdToAdjustSessionCount: previous ? previousSource : onlyListSource
  }
}

/** The projects in whose cached lists the session stands. */
export const findProjectsThatList = (
  queryClient: QueryClient,
  sessionId: string
): readonly string[] => [
  ...new Set(
    getAllSessionListInfiniteData(queryClient).flatMap(
      (list) => findInList(list, ({ id }) => id === sessionId)?.projectId ?? []
    )
  )
]

export function setMovedSessionInCache(
  clientOrUtils: QueryClientOwner,
  sourceProjectId: string,
  session: CodeSession
): void {
  const queryClient = getQueryClient(clientOrUtils)
  // A set, so that equal projects are cleared once.
  for (const projectId of new Set([sourceProjectId, session.projectId])) {
    removeSessionFromProjectListCaches(queryClient, projectId, session.id, [session.agentName])
  }
  updateSessionInCurrentOwnerCaches(queryClient, session)
}
