import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"

const filters = ["all", "ongoing", "created", "active", "blocked", "completed", "failed"] as const
/** "ongoing" is what works or waits; the others but "all" are single statuses. */
export type SessionListFilter = (typeof filters)[number]

/** What a list is asked for besides its project and filter. */
export interface SessionListOptions {
  readonly agentName?: string | undefined
  readonly includeArchived?: boolean | undefined
  readonly includePinned?: boolean | undefined
}

/** By what a session is tested against a list. */
export interface SessionMatchOptions extends SessionListOptions {
  readonly excludePinned?: boolean | undefined
}

/** One list that a project can have, and which sessions belong in it. */
export interface SessionListCacheTarget {
  readonly filter: SessionListFilter
  readonly options: SessionListOptions
  readonly matchOptions: SessionMatchOptions
}

const listOptions: readonly SessionListOptions[] = [
  {},
  { includePinned: true },
  { includeArchived: true },
  { includeArchived: true, includePinned: true }
]

/**
 * Every list that `getSessionsListInput` can ask for, so that none is forgotten: in a list that is missing
 * here a deleted session would stay. The plain list comes first.
 */
export const SESSION_LIST_CACHE_TARGETS: readonly SessionListCacheTarget[] = filters.flatMap(
  (filter) =>
    listOptions.map((options) => ({
      filter,
      options,
      matchOptions: options.includePinned ? options : { ...options, excludePinned: true }
    }))
)

/** With those of the agents' own lists. */
export function getSessionListCacheTargets(
  agentNames: readonly (string | undefined)[]
): readonly SessionListCacheTarget[] {
  const agents = [...new Set(agentNames)].filter((name) => name !== undefined)
  const ofAgent = (agentName: string): readonly SessionListCacheTarget[] =>
    SESSION_LIST_CACHE_TARGETS.map(({ filter, options, matchOptions }) => ({
      filter,
      options: { ...options, agentName },
      matchOptions: { ...matchOptions, agentName }
    }))
  return [...SESSION_LIST_CACHE_TARGETS, ...agents.flatMap(ofAgent)]
}

export function forEachSessionListCacheTarget(
  agentNames: readonly (string | undefined)[],
  action: (target: SessionListCacheTarget) => void
): void {
  for (const target of getSessionListCacheTargets(agentNames)) action(target)
}

/** All lists of sessions are asked for with this input: the same values are the same list. */
export const getSessionsListInput = (
  projectId: string,
  filter: SessionListFilter,
  { agentName, includeArchived, includePinned }: SessionListOptions = {}
) => ({
  projectId,
  filter,
  ...(agentName !== undefined && { agentName }),
  ...(includeArchived && { includeArchived }),
  ...(includePinned && { includePinned })
})

export function sessionMatchesListFilter(
  session: CodeSession,
  filter: SessionListFilter,
  options: SessionMatchOptions = {}
): boolean {
  const { agentName, includeArchived, includePinned, excludePinned } = options
  if (agentName !== undefined && session.agentName !== agentName) return false
  if (session.isArchived && !includeArchived) return false
  if (isPinnedSession(session) && excludePinned && !includePinned) return false
  if (filter === "all") return true
  return filter === "ongoing"
    ? session.status === "active" || session.status === "blocked"
    : session.status === filter
}

export const sessionMatchesListCacheTarget = (
  session: CodeSession,
  { filter, matchOptions }: SessionListCacheTarget
): boolean => sessionMatchesListFilter(session, filter, matchOptions)

/** A list without pinned sessions keeps one that it has shown as pinned before, and takes in no other. */
export const pinnedSessionCanRemainInListCacheTarget = (
  session: CodeSession,
  previous: CodeSession | undefined,
  { filter, matchOptions }: SessionListCacheTarget
): boolean =>
  matchOptions.excludePinned === true &&
  isPinnedSession(session) &&
  previous !== undefined &&
  isPinnedSession(previous) &&
  sessionMatchesListFilter(session, filter, { ...matchOptions, includePinned: true })
