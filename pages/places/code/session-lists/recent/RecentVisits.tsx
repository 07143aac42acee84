/*
 * Remembers the paths this window has shown and picks the recent coding sessions by them. The
 * provider compares the current path with the front of its list on each render and shares the list
 * through a context. useRecentCodeSessions brings that list together with the sessions that
 * useCodeSessions has narrowed to the agent of the path.
 */
import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getAgentScope, useAppNavigationSelector } from "../../../../service/navigation/index.ts"
import { useListedSessions } from "../lists/useListedSessions.ts"
import { getSessionHref } from "./getSessionHref.ts"
import { recentlyShownSessions, recordVisit } from "./recentSessions.ts"

/**
 * Without a provider above them, readers get this empty list.
 */
const RecentVisitsContext = createContext<readonly string[]>([])

/** Remembers which pages this window has shown. */
export function RecentVisitsProvider({ children }: { readonly children: ReactNode }) {
  const path = useAppNavigationSelector(({ pathname }) => pathname)
  const [visits, setVisits] = useState<readonly string[]>([path])
  // The path has to end up at the front of what recordVisit returns. Otherwise the state set below
  // would differ again on the next render, and rendering would never settle.
  const current = visits[0] === path ? visits : recordVisit(visits, path)
  if (current !== visits) setVisits(current)
  return <RecentVisitsContext value={current}>{children}</RecentVisitsContext>
}

export const useRecentVisits = (): readonly string[] => useContext(RecentVisitsContext)

export type RecentCodeSession = CodeSession & { readonly href: string }

/** Beside the pages of a named agent there are only its own sessions. */
export function useCodeSessions(path: string): readonly RecentCodeSession[] {
  const sessions = useListedSessions()
  const agentName = getAgentScope(path)
  // Keeps the array's identity between renders, on which the memo in useRecentCodeSessions
  // depends.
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
