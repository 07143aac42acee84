/** What the trees are made of: who has started whom. */
export interface StartedSession {
  readonly id: string
  readonly startedBySessionId?: string | undefined
}

/** Finds those that a session has started, in the order of the list. */
export function groupByStarter<Session extends StartedSession>(
  sessions: readonly Session[]
): (starterId: string) => readonly Session[] {
  const byStarter = new Map<string, Session[]>()
  for (const session of sessions) {
    const { startedBySessionId: starterId } = session
    if (starterId === undefined) continue
    const started = byStarter.get(starterId)
    if (started) started.push(session)
    else byStarter.set(starterId, [session])
  }
  return (starterId) => byStarter.get(starterId) ?? []
}

/**
 * All that came of a session, each followed by what it has started itself. Sessions that claim to have
 * started each other come once.
 */
export function descendantsOf<Session extends StartedSession>(
  starterId: string,
  startedBy: (starterId: string) => readonly Session[]
): readonly Session[] {
  const found = new Map<string, Session>()
  // A list of what is still to do, for a chain may be longer than the call stack.
  const ahead = startedBy(starterId).toReversed()
  for (let session = ahead.pop(); session; session = ahead.pop()) {
    if (session.id === starterId || found.has(session.id)) continue
    found.set(session.id, session)
    for (const started of startedBy(session.id).toReversed()) ahead.push(started)
  }
  return [...found.values()]
}
