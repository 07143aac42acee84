/*
 * Rewrites the loops of one session in the cached session, its project's lists and the pinned
 * list, with one patch for all three. Sessions and pages that do not change keep their identity,
 * so a patch without effect does not look like new data.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession, Loop } from "#shared/service/code/sessions.ts"
import {
  setPinnedSessionsInfiniteData,
  setSessionByIdData,
  type SessionList,
  mapSessionsListPages,
  changeProjectLists
} from "../session-records/index.ts"

/** Changes the loops of one session wherever the page shows it. `next` gives null to leave them. */
export function patchSessionLoops(
  queryClient: QueryClient,
  { id, projectId, agentName }: Pick<CodeSession, "id" | "projectId" | "agentName">,
  next: (loops: readonly Loop[]) => readonly Loop[] | null
): void {
  // An empty array is truthy, so taking away the last loop is still written; null leaves the
  // session as it is.
  const patch = (session: CodeSession): CodeSession => {
    const loops = session.id === id ? next(session.loops) : null
    return loops ? { ...session, loops: [...loops] } : session
  }
  const patchList = (list: SessionList): SessionList =>
    mapSessionsListPages(list, (page) => {
      // `map` makes a new array even if nothing changed, so the items are compared one by one.
      const items = page.items.map(patch)
      return items.some((item, index) => item !== page.items[index]) ? { ...page, items } : page
    })
  setSessionByIdData(queryClient, { id }, (session) => session && patch(session))
  changeProjectLists(queryClient, projectId, [agentName], patchList)
  setPinnedSessionsInfiniteData(queryClient, (list) => list && patchList(list))
}

/** In the place of its predecessor, or after all others. */
export const withLoop = (loops: readonly Loop[], loop: Loop): readonly Loop[] =>
  loops.some(({ id }) => id === loop.id)
    ? loops.map((other) => (other.id === loop.id ? loop : other))
    : [...loops, loop]

export const withoutLoop = (loops: readonly Loop[], loopId: string): readonly Loop[] | null =>
  loops.some(({ id }) => id === loopId) ? loops.filter(({ id }) => id !== loopId) : null
