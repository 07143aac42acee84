import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { createStarterWalk } from "./findAlongStarters.ts"
import { groupByStarter, type StartedSession } from "./startedSessions.ts"

type Deletable = StartedSession & Pick<CodeSession, "projectId" | "pinnedAt">

/** Which of the sessions that came of a deleted one go along. Whatever came of one that stays, stays too. */
export function startedSessionsDeletedWith<Session extends Deletable>(
  starterId: string,
  projectId: string,
  startedSessions: readonly Session[]
): readonly Session[] {
  const byId = new Map(startedSessions.map((session) => [session.id, session]))
  const isDeleted = createStarterWalk<Session, boolean>(
    (session) => {
      if (session.projectId !== projectId || isPinnedSession(session)) return { answer: false }
      if (session.startedBySessionId === starterId) return { answer: true }
      const starter = byId.get(session.startedBySessionId ?? "")
      return starter ? { next: starter } : { answer: true }
    },
    // They came of each other, and not of the deleted one.
    () => false
  )
  return startedSessions.filter(isDeleted)
}

/** Levels to delete one after the other, so that nothing goes before what came of it. */
export function deepestFirst<Session extends StartedSession>(
  starterId: string,
  sessions: readonly Session[]
): readonly (readonly Session[])[] {
  const ids = new Set(sessions.map(({ id }) => id))
  const startedBy = groupByStarter(sessions)
  const depths = new Map<Session, number>()
  let level = sessions.filter(
    ({ startedBySessionId: id }) => id === undefined || id === starterId || !ids.has(id)
  )
  for (let depth = 1; level.length > 0; depth++) {
    for (const session of level) depths.set(session, depth)
    level = level.flatMap(({ id }) => startedBy(id)).filter((session) => !depths.has(session))
  }
  const levels: Session[][] = []
  // Those that started each other hang on nothing, and go last.
  for (const session of sessions) (levels[depths.get(session) ?? 1] ??= []).push(session)
  return levels.filter(Boolean).toReversed()
}
