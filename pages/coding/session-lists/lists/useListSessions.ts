/*
 * Reads session lists page by page from the service, one hook for a project and one for pinned
 * sessions. Both take their read timing from useReadPolicy and keep unchanged records through
 * shareSessionList, so equal answers keep their identity. Project lists come out flat and sorted,
 * pinned ones as raw pages.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import { isOptimisticProjectId } from "../../../parts/chat-lists/index.ts"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  PINNED_SESSIONS_INPUT,
  getSessionsListInput,
  type SessionListFilter,
  type SessionListOptions
} from "../../session-records/index.ts"
import { useHasCodeFeature } from "../useHasCodeFeature.ts"
import { useReadPolicy } from "./notificationsListened.ts"
import { selectListedSessions } from "./selectListedSessions.ts"
import { shareSessionList } from "./shareSessionList.ts"

/** The sessions of a project, page by page. */
export function useListSessions(
  projectId: string,
  filter: SessionListFilter = "all",
  inputOptions: SessionListOptions = {}
) {
  const { sessions } = useCodeTRPC()
  return useInfiniteQuery(
    {
      ...sessions.list.infiniteQueryOptions(getSessionsListInput(projectId, filter, inputOptions), {
        // An answer without a nextCursor ends the paging.
        getNextPageParam: ({ nextCursor }) => nextCursor
      }),
      ...useReadPolicy(),
      structuralSharing: shareSessionList,
      // The service does not know the project yet.
      enabled: !isOptimisticProjectId(projectId),
      select: selectListedSessions
    },
    queryClient
  )
}

/** Pinned sessions wherever they belong, and among them what came of them. */
export function useListPinnedSessions() {
  const { sessions } = useCodeTRPC()
  const isEnabled = useHasCodeFeature("session-pinning")
  const query = useInfiniteQuery(
    {
      ...sessions.listPinned.infiniteQueryOptions(PINNED_SESSIONS_INPUT, {
        getNextPageParam: ({ nextCursor }) => nextCursor
      }),
      ...useReadPolicy(),
      structuralSharing: shareSessionList,
      enabled: isEnabled
    },
    queryClient
  )
  // A disabled query can still hand out pages that are in the cache, so callers need isEnabled to
  // tell whether pinning is on.
  return { ...query, isEnabled }
}
