import type { QueryClient } from "@tanstack/react-query"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import { getAllSessionListInfiniteData } from "../../session-records/index.ts"
import { getResolvedSessionStatus, isRunningStatus } from "../rows/sessionStatus.ts"
import { descendantsOf, groupByStarter } from "../trees/startedSessions.ts"

/**
 * What an archived session probably takes along. The service decides: it leaves what is pinned or at work,
 * with all that came of it.
 */
export function startedSessionsLikelyArchivedWith(
  queryClient: QueryClient,
  projectId: string,
  starterId: string
): readonly string[] {
  const listed = getAllSessionListInfiniteData(queryClient, { projectId })
    .flatMap(({ pages }) => pages.flatMap(({ items }) => items))
    .filter(
      (session) =>
        !session.isArchived &&
        !isPinnedSession(session) &&
        !isRunningStatus(getResolvedSessionStatus(session))
    )
  return descendantsOf(starterId, groupByStarter(listed)).map(({ id }) => id)
}
