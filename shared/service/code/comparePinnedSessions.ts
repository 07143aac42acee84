interface PinnedSession {
  readonly id: string
  readonly pinnedAt?: string | null | undefined
}

/** What was pinned last comes first, what is not pinned last. */
export function comparePinnedSessions(left: PinnedSession, right: PinnedSession): number {
  const [leftAt, rightAt] = [pinnedTime(left), pinnedTime(right)]
  // A time that can't be read compares with none, and the ids decide.
  if (leftAt > rightAt) return -1
  if (leftAt < rightAt) return 1
  return right.id.localeCompare(left.id)
}

const pinnedTime = ({ pinnedAt }: PinnedSession): number =>
  pinnedAt ? Date.parse(pinnedAt) : -Infinity
