/*
 * Keeps the paths shown so far in state, latest first, and hands them through context to the lists
 * that order sessions by them.
 */
import { createContext, useContext, useState, type ReactNode } from "react"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { recordVisit } from "./recentSessions.ts"

const RecentVisitsContext = createContext<readonly string[]>([])

/** Remembers which pages this window has shown. */
export function RecentVisitsProvider({ children }: { readonly children: ReactNode }) {
  const path = useAppNavigationSelector(({ pathname }) => pathname)
  const [visits, setVisits] = useState<readonly string[]>([path])
  const current = visits[0] === path ? visits : recordVisit(visits, path)
  // Setting state during rendering makes React render again at once. By then `path` is in front,
  // so `current` equals `visits` and it ends.
  if (current !== visits) setVisits(current)
  return <RecentVisitsContext value={current}>{children}</RecentVisitsContext>
}

export const useRecentVisits = (): readonly string[] => useContext(RecentVisitsContext)
