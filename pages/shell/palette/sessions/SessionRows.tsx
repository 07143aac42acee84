/*
 * Makes code sessions a source of the palette. One hook decides what is found: a search ranks the
 * known sessions by title, and a blank one lists the recent ones. The source's own page shows that
 * result in full, while the combined search gets it as a preview together with a verdict on how
 * well it matched. The rows themselves are also used by the group of recent things, which brings
 * its own sessions and its own way to open them.
 */
import { useMemo } from "react"
import { paletteCommands } from "#shared/desktop/keybindings/index.ts"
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
import type { PaletteSource, SearchProps, SourceProps } from "../PaletteSource.ts"
import { CmdkList } from "../rows/CmdkList.tsx"
import { displayedEntityRows, type EntityDisplay } from "../rows/displayedEntityRows.ts"
import { CmdkEntityGroup, CmdkEntityRow, CmdkSeeAllItem } from "../rows/EntityRows.tsx"
import { rankEntitiesByTitle, type RankedEntities } from "../rows/rankEntitiesByTitle.ts"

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

/** So many sessions are drawn at most: a list of thousands would hold up each letter. */
const maxSessions = 50

/** The sessions that a search finds by title. Without one, those that were open last. */
function useFoundSessions(search: string): RankedEntities<RecentCodeSession> {
  const path = useAppNavigationSelector(({ pathname }) => pathname)
  // Both lists are read on every render, since hooks can't depend on the search. Only the blank
  // search is limited to recent ones.
  const known = useCodeSessions(path)
  const recent = useRecentCodeSessions(maxSessions)
  const fallbacks = useSessionTitleFallbacks()
  return useMemo(() => {
    if (search.trim()) {
      // Ranks by the same title, fallbacks included, that the rows show, so the marked words are
      // those that matched.
      return rankEntitiesByTitle(known, search, (session) => ({
        title: getSessionTitle(session, fallbacks)
      }))
    }
    // Nobody looks for what is open.
    const items = recent.toSorted((a, b) => Number(a.href === path) - Number(b.href === path))
    // The open session sorts as 1 and the others as 0. The sort is stable, so it moves to the end
    // and the rest keep their order.
    return { items, isScattered: false }
  }, [known, recent, search, fallbacks, path])
}

function AllSessions({ search, onOpen }: SourceProps) {
  const { items } = useFoundSessions(search)
  return (
    <CmdkList search={search}>
      <FoundSessions search={search} found={items} display={{ type: "all" }} onOpen={onOpen} />
    </CmdkList>
  )
}

function SessionSearch({ search, onOpen, children }: SearchProps) {
  const { items, isScattered } = useFoundSessions(search)
  // Sessions count as named only if a title holds all the words. The caller gets this before it
  // decides what to draw.
  return children({
    isNamed: items.length > 0 && !isScattered,
    // Gives false, which React draws as nothing, when there are only scattered matches and the
    // caller doesn't take them.
    draw: ({ takesScattered, onSeeAll }) =>
      (!isScattered || takesScattered) && (
        <FoundSessions
          search={search}
          found={items}
          display={{ type: "preview" }}
          onOpen={onOpen}
          onSeeAll={onSeeAll}
        />
      )
  })
}

/**
 * The literal name must survive the type check, because the union of source names is derived from
 * it. Hence "as const" together with "satisfies".
 */
export const sessionSource = {
  name: "sessions",
  prefix: "@",
  command: paletteCommands.searchSessions,
  isOffered: ({ settings }) => settings.codeTabEnabled.value,
  Page: AllSessions,
  Search: SessionSearch
} as const satisfies PaletteSource

interface FoundSessionsProps {
  readonly search: string
  readonly found: readonly RecentCodeSession[]
  readonly display: EntityDisplay
  readonly onOpen: (href: string) => void
  readonly onSeeAll?: () => void
}

function FoundSessions({ search, found, display, onOpen, onSeeAll }: FoundSessionsProps) {
  const t = useTranslations("General.command_k")
  const { rows, hasMore } = displayedEntityRows(found, display)
  // No rows, no heading: the list's own empty text can then speak.
  if (rows.length === 0) return null
  // The cap of 50 matters only for the full page. A preview has 5 rows at most, and six found
  // sessions already bring the row that leads to all.
  return (
    <CmdkEntityGroup heading={t("sessions")}>
      <SessionRows sessions={rows.slice(0, maxSessions)} search={search} onOpen={onOpen} />
      {hasMore && onSeeAll && (
        <CmdkSeeAllItem source="sessions" label={t("see_all_sessions")} onSelect={onSeeAll} />
      )}
    </CmdkEntityGroup>
  )
}
