import type { StorageSnapshot } from "./StorageSnapshot.ts"

/**
 * The bytes that archiving these sessions has really freed: those of worktrees that nobody else used
 * and that are gone.
 */
export function measuredFreed(
  before: StorageSnapshot,
  after: StorageSnapshot,
  archived: readonly string[]
): number {
  const selected = new Set(archived)
  const previouslyArchived = new Set(
    before.sessions.filter((session) => session.archived).map(({ sessionId }) => sessionId)
  )
  const remaining = new Set(after.worktrees.map(({ id }) => id))
  return before.worktrees
    .filter(
      ({ id, sessionIds }) =>
        !remaining.has(id) &&
        sessionIds.some((session) => selected.has(session)) &&
        sessionIds.every((session) => selected.has(session) || previouslyArchived.has(session))
    )
    .reduce((sum, { bytes }) => sum + (bytes ?? 0), 0)
}
