/*
 * Derives the sessions that belong beside a path, each with its link, and from them the ones shown
 * recently. The path decides twice: it selects the agent here, and it is what the visits are made
 * of. Ordering and cutting down to the limit are left to recentlyShownSessions.
 */
import { useMemo } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getAgentScope, useAppNavigationSelector } from "../../../../service/navigation/index.ts"
import { useListedSessions } from "../lists/useListedSessions.ts"
import { getSessionHref } from "./getSessionHref.ts"
import { recentlyShownSessions } from "./recentSessions.ts"
import { useRecentVisits } from "./RecentVisitsProvider.tsx"

export type RecentCodeSession = CodeSession & { readonly href: string }

/** Beside the pages of a named agent there are only its own sessions. */
export function useCodeSessions(path: string): readonly RecentCodeSession[] {
  const sessions = useListedSessions()
  // Null lets the sessions of all agents through.
  const agentName = getAgentScope(path)
  // The href is added to a new object, so the listed session itself stays unchanged.
  return useMemo(
    () =>
      sessions
        .filter((session) => agentName === null || session.agentName === agentName)
        .map((session) => Object.assign({ href: getSessionHref(session) }, session)),
    [sessions, agentName]
  )
}

export function useRecentCodeSessions(limit: number): readonly RecentCodeSession[] {
  const path = useAppNavigationSelector(({ pathname }) => pathname)
  const sessions = useCodeSessions(path)
  const visits = useRecentVisits()
  return useMemo(() => recentlyShownSessions(sessions, visits, limit), [sessions, visits, limit])
}
