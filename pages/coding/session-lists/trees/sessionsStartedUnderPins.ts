/*
 * Follows each unpinned session up its starters to the nearest pinned one and collects it there,
 * in the order of the list. The walk remembers its answers, so sessions on a shared path are
 * resolved once.
 */
import { createStarterWalk } from "./findAlongStarters.ts"
import type { StartedSession } from "./startedSessions.ts"

/** Files sessions under the pinned one that they came of. A pinned session is filed under no other. */
export function sessionsStartedUnderPins<Session extends StartedSession>(
  pinnedSessions: readonly Pick<Session, "id">[],
  sessions: readonly Session[]
): ReadonlyMap<string, readonly Session[]> {
  const pinnedIds = new Set(pinnedSessions.map(({ id }) => id))
  const unpinned = sessions.filter(({ id }) => !pinnedIds.has(id))
  const byId = new Map(unpinned.map((session) => [session.id, session]))
  const findPinnedStarter = createStarterWalk<Session, string | null>(
    ({ startedBySessionId: starterId }) => {
      // Must come before the lookup in byId, which holds no pinned session. With p and q pinned, c
      // started by q and q by p, c is filed under q.
      if (starterId !== undefined && pinnedIds.has(starterId)) return { answer: starterId }
      const starter = byId.get(starterId ?? "")
      return starter ? { next: starter } : { answer: null }
    },
    () => null
  )
  const filed = new Map<string, Session[]>()
  for (const session of unpinned) {
    const pinnedId = findPinnedStarter(session)
    // The trail ended at a starter that is not listed, or in a circle.
    if (pinnedId === null) continue
    const others = filed.get(pinnedId)
    if (others) others.push(session)
    else filed.set(pinnedId, [session])
  }
  return filed
}
