import type { QueryClient } from "@tanstack/react-query"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getCachedProjectSessionLists } from "./findSession.ts"

/** A time after which the session comes before all others that its project lists, whatever the clocks say. */
export function computeMonotonicBumpedAt(
  queryClient: QueryClient,
  session: CodeSession,
  bumpedAt: Date | number
): string {
  const others = getCachedProjectSessionLists(queryClient, session.projectId)
    .flatMap(({ pages }) => pages.flatMap(({ items }) => items))
    .filter((other) => !isPinnedSession(other))
  const time = [session, ...others].reduce((latest, other) => {
    const otherTime = Date.parse(other.bumpedAt)
    return otherTime >= latest ? otherTime + 1 : latest
  }, Number(bumpedAt))
  return new Date(time).toISOString()
}
