/*
 * Marks a session's own record, the lists that may hold it and the pinned list as stale together,
 * and waits for the refetches that this starts.
 */
import type { QueryClient } from "@tanstack/react-query"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { findSessionInCache, invalidateSessionLists } from "../../session-records/index.ts"

/** Reads a session again whose loops may be others than the page thinks. */
export async function invalidateLoopSession(
  queryClient: QueryClient,
  sessionId: string
): Promise<void> {
  const { byId, list, listPinned } = codeTrpcKeys.sessions
  // A cached session narrows the refresh to its own lists; without one, all session lists are
  // invalidated.
  const session = findSessionInCache(queryClient, sessionId)
  await Promise.all([
    queryClient.invalidateQueries(byId.queryFilter({ id: sessionId })),
    session
      ? invalidateSessionLists(queryClient, session)
      : queryClient.invalidateQueries(list.pathFilter()),
    queryClient.invalidateQueries(listPinned.pathFilter())
  ])
}
