import type { QueryClient } from "@tanstack/react-query"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import {
  getPinnedSessionsCache,
  setEntry,
  setSessionArtifactsData,
  setSessionByIdData,
  setSessionMessagesInfiniteData
} from "./cacheEntries.ts"
import { getCachedProjectSessionLists } from "./findSession.ts"

/** Gives by how much the count has changed: it is never below 0, and an unknown one stays unknown. */
export function adjustSessionsCountCache(
  queryClient: QueryClient,
  projectId: string,
  delta: number
): number {
  const queryKey = codeTrpcKeys.sessions.count.queryKey({ projectId })
  const known = queryClient.getQueryData(queryKey)
  if (!known) return 0
  const count = Math.max(0, known.count + delta)
  if (count !== known.count) setEntry(queryClient, queryKey, { count })
  return count - known.count
}

/** Forgets what was read of the project's sessions. Its lists stay. */
export function clearProjectSessionDetailCaches(queryClient: QueryClient, projectId: string): void {
  const pinned = getPinnedSessionsCache(queryClient)
  const lists = [
    ...getCachedProjectSessionLists(queryClient, projectId),
    ...(pinned ? [pinned] : [])
  ]
  const ids = lists
    .flatMap(({ pages }) => pages.flatMap(({ items }) => items))
    .filter((session) => session.projectId === projectId)
    .map(({ id }) => id)
  for (const id of new Set(ids)) {
    setSessionByIdData(queryClient, { id })
    setSessionMessagesInfiniteData(queryClient, { sessionId: id })
    setSessionArtifactsData(queryClient, { sessionId: id })
  }
}

/** Reads the project's lists again, as soon as somebody looks at them. */
export const invalidateSessionLists = (
  queryClient: QueryClient,
  { projectId }: { readonly projectId: string }
): Promise<void> =>
  queryClient.invalidateQueries(codeTrpcKeys.sessions.list.infiniteQueryFilter({ projectId }))
