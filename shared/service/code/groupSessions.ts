/** What the order and the trees of a session list are made from. */
export interface GroupedSession {
  readonly id: string
  readonly startedBySessionId?: string | undefined
  readonly pinnedAt?: string | null | undefined
  readonly isArchived: boolean
}

/** A session with all that it has started, and what those have started. */
export interface SessionGroup<Session> {
  /** Comes first of them: the group stands at its place. */
  readonly representative: Session
  readonly sessions: readonly Session[]
}

export const isPinnedSession = ({ pinnedAt }: Pick<GroupedSession, "pinnedAt">): boolean =>
  pinnedAt != null

/** With `pinnedTree` a pinned session heads a group of its own. An archived one stands alone. */
export function groupSessions<Session extends GroupedSession>(
  sessions: readonly Session[],
  compare: (left: Session, right: Session) => number,
  pinnedTree: boolean
): SessionGroup<Session>[] {
  const byId = new Map(sessions.map((session) => [session.id, session]))
  const parentOf = (session: Session): Session | undefined => {
    if (session.isArchived || (pinnedTree && isPinnedSession(session))) return undefined
    const parent = byId.get(session.startedBySessionId ?? "")
    return parent?.isArchived ? undefined : parent
  }
  const roots = new Map<Session, Session>()
  const groups = new Map<Session, Session[]>()
  for (const session of sessions) {
    const root = findRoot(session, parentOf, roots)
    const members = groups.get(root)
    if (members) members.push(session)
    else groups.set(root, [session])
  }
  return [...groups.values()]
    .map((members) => members.toSorted(compare))
    .map((members) => ({ representative: members[0]!, sessions: members }))
    .toSorted((left, right) => compare(left.representative, right.representative))
}

/**
 * Of sessions that claim to have started each other, the one with the first id is the root. `roots` has
 * those that are known, so that a long line of sessions is walked only once.
 */
function findRoot<Session extends GroupedSession>(
  session: Session,
  parentOf: (session: Session) => Session | undefined,
  roots: Map<Session, Session>
): Session {
  const way = new Set<Session>()
  let root = session
  for (let next: Session | undefined = session; next; next = parentOf(next)) {
    root = roots.get(next) ?? next
    if (roots.has(next)) break
    if (way.has(next)) {
      const passed = [...way]
      const circle = passed.slice(passed.indexOf(next))
      root = circle.reduce((first, other) => (other.id < first.id ? other : first))
      break
    }
    way.add(next)
  }
  for (const passed of way) roots.set(passed, root)
  return root
}
