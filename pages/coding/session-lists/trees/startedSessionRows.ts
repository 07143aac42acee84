import { createStarterWalk } from "./findAlongStarters.ts"
import { descendantsOf, groupByStarter, type StartedSession } from "./startedSessions.ts"

export type SessionBranch = "middle" | "last"

export interface StartedSessionRow<Session> {
  readonly session: Session
  /** Of a row that stands below the session that it came of. */
  readonly branch?: SessionBranch | undefined
}

/** One session, and the rows below it. */
export interface StartedSessionGroup<Session> {
  readonly session: Session
  readonly started: readonly StartedSessionRow<Session>[]
}

/** Each tree stands where the first of its sessions stands in the list. */
export function orderStartedSessionsUnderStarters<Session extends StartedSession>(
  sessions: readonly Session[]
): readonly StartedSessionRow<Session>[] {
  const byId = new Map(sessions.map((session) => [session.id, session]))
  const findTop = createStarterWalk<Session, Session>(
    (session) => {
      const starter = byId.get(session.startedBySessionId ?? "")
      return starter ? { next: starter } : { answer: session }
    },
    // Always the same one, whatever their order.
    (circle) => circle.reduce((first, other) => (other.id < first.id ? other : first))
  )
  const startedBy = groupByStarter(sessions)
  const tops = new Set(sessions.map(findTop))
  const rows: StartedSessionRow<Session>[] = []
  for (const top of tops) {
    rows.push({ session: top })
    const started = descendantsOf(top.id, startedBy)
    for (const session of started) {
      rows.push({ session, branch: session === started.at(-1) ? "last" : "middle" })
    }
  }
  return rows
}

export function groupStartedSessionRows<Session>(
  rows: readonly StartedSessionRow<Session>[]
): readonly StartedSessionGroup<Session>[] {
  const groups: { session: Session; started: StartedSessionRow<Session>[] }[] = []
  for (const row of rows) {
    const newest = groups.at(-1)
    if (row.branch && newest) newest.started.push(row)
    else groups.push({ session: row.session, started: [] })
  }
  return groups
}
