/** So many visited pages are worth remembering. */
const MAX_VISITS = 100
export const RECENT_SESSIONS_LIMIT = 10

interface SessionLink {
  /** The path of its page. */
  readonly href: string
}

/** The latest first, each path once. */
export const recordVisit = (visits: readonly string[], path: string): readonly string[] =>
  [path, ...visits.filter((visited) => visited !== path)].slice(0, MAX_VISITS)

export const orderRecentSessions = <Session extends SessionLink>(
  sessions: readonly Session[],
  visits: readonly string[]
): readonly Session[] => recentlyShownSessions(sessions, visits, RECENT_SESSIONS_LIMIT)

/** What was visited last comes first, and what never was comes after it, in the order given. */
export function recentlyShownSessions<Session extends SessionLink>(
  sessions: readonly Session[],
  visits: readonly string[],
  limit: number
): readonly Session[] {
  const places = new Map(visits.map((path, place) => [path, place]))
  const placeOf = ({ href }: Session): number => places.get(href) ?? visits.length
  return sessions.toSorted((left, right) => placeOf(left) - placeOf(right)).slice(0, limit)
}
