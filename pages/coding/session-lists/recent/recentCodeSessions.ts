/*
 * Gives each listed session the path of its page, narrows the list to the agent whose scope the
 * current path is in, and puts what was visited last in front. Visits are matched to sessions by
 * that path, so it has to be there before the ordering.
 */
import { useMemo } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getAgentScope, useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { useListedSessions } from "../lists/useListedSessions.ts"
import { getSessionHref } from "./getSessionHref.ts"
import { recentlyShownSessions } from "./recentSessions.ts"
import { useRecentVisits } from "./RecentVisitsProvider.tsx"

export type RecentCodeSession = CodeSession & { readonly href: string }

/**
 * Keyed by the list itself: a new array is mapped anew, and an entry can go once its list is
 * garbage collected. Getting the same result for the same list also spares the `useMemo` calls
 * below their work.
 */
const withHrefs = new WeakMap<readonly CodeSession[], readonly RecentCodeSession[]>()

/** Several parts of the page want the same list, which may hold thousands. */
function addHrefs(sessions: readonly CodeSession[]): readonly RecentCodeSession[] {
  const known = withHrefs.get(sessions)
  if (known) return known
  const made = sessions.map((session) => Object.assign({ href: getSessionHref(session) }, session))
  withHrefs.set(sessions, made)
  return made
}

/** Beside the pages of a named agent there are only its own sessions. */
export function useCodeSessions(path: string): readonly RecentCodeSession[] {
  const sessions = addHrefs(useListedSessions())
  const agentName = getAgentScope(path)
  return useMemo(
    () =>
      agentName === null ? sessions : sessions.filter((session) => session.agentName === agentName),
    [sessions, agentName]
  )
}

export function useRecentCodeSessions(limit: number): readonly RecentCodeSession[] {
  const path = useAppNavigationSelector(({ pathname }) => pathname)
  const sessions = useCodeSessions(path)
  const visits = useRecentVisits()
  return useMemo(() => recentlyShownSessions(sessions, visits, limit), [sessions, visits, limit])
}
