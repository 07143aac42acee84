import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getResolvedSessionStatus,
  getSessionTitle,
  SessionStatusIcon,
  useCodeSessions,
  useRecentCodeSessions,
  useSessionTitleFallbacks,
  type RecentCodeSession
} from "../../../coding/session-lists/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { HighlightedSearchResultTitle } from "../chats/HighlightedTexts.tsx"
import { displayedEntityRows, type EntityDisplay } from "../rows/displayedEntityRows.ts"
import { CmdkEntityGroup, CmdkEntityRow, CmdkSeeAllItem } from "../rows/EntityRows.tsx"
import { rankEntitiesByTitle } from "../rows/rankEntitiesByTitle.ts"

export interface SessionRowsProps {
  readonly sessions: readonly RecentCodeSession[]
  readonly search: string
  readonly onOpen: (href: string) => void
}

export function SessionRows({ sessions, search, onOpen }: SessionRowsProps) {
  const fallbacks = useSessionTitleFallbacks()
  return sessions.map((session) => (
    <CmdkEntityRow
      key={session.id}
      source="sessions"
      id={session.id}
      icon={<SessionStatusIcon status={getResolvedSessionStatus(session)} />}
      title={
        <HighlightedSearchResultTitle search={search} title={getSessionTitle(session, fallbacks)} />
      }
      onSelect={() => onOpen(session.href)}
    />
  ))
}

export interface FoundSessionsProps {
  readonly search: string
  readonly display: EntityDisplay
  readonly onOpen: (href: string) => void
  readonly onSeeAll?: () => void
}

/** So many sessions are drawn at most: a list of thousands would hold up each letter. */
const maxSessions = 50

/** The sessions that a search finds by title. Without one, those that were open last. */
export function FoundSessions({ search, display, onOpen, onSeeAll }: FoundSessionsProps) {
  const t = useTranslations("General.command_k")
  const path = useAppNavigationSelector(({ pathname }) => pathname)
  const known = useCodeSessions(path)
  const recent = useRecentCodeSessions(maxSessions)
  const fallbacks = useSessionTitleFallbacks()
  const found = useMemo(
    () =>
      search.trim()
        ? rankEntitiesByTitle(known, search, (session) => ({
            title: getSessionTitle(session, fallbacks)
          }))
        : // Nobody looks for what is open.
          recent.toSorted((a, b) => Number(a.href === path) - Number(b.href === path)),
    [known, recent, search, fallbacks, path]
  )
  const { rows, hasMore } = displayedEntityRows(found, display)
  if (rows.length === 0) return null
  return (
    <CmdkEntityGroup heading={t("sessions")}>
      <SessionRows sessions={rows.slice(0, maxSessions)} search={search} onOpen={onOpen} />
      {hasMore && onSeeAll && (
        <CmdkSeeAllItem source="sessions" label={t("see_all_sessions")} onSelect={onSeeAll} />
      )}
    </CmdkEntityGroup>
  )
}
