import type { StorageSnapshot } from "#shared/desktop/local-code-storage/rpc.ts"
import { worktreeIdsOf } from "./sessionRows.ts"
import { indexStorage, type MeasuredSession, type MeasuredWorktree } from "./storageIndex.ts"

/** What would be free afterwards. */
export interface Estimate {
  readonly bytes: number
  /** It can become more. */
  readonly isLowerBound: boolean
}

/** Archiving keeps the histories. It frees the worktrees that nobody needs then. */
export function estimateArchive(
  selectedIds: Iterable<string>,
  snapshot: StorageSnapshot
): Estimate {
  const selected = new Set(selectedIds)
  const { sessions, unverifiedWorktreeIds } = indexStorage(snapshot)
  const isUnneeded = (id: string) => selected.has(id) || sessions.get(id)?.archived === true
  return sumUp(
    snapshot.worktrees.filter(
      ({ id, leftover, sessionIds }) =>
        !leftover &&
        !unverifiedWorktreeIds.has(id) &&
        sessionIds.some((sessionId) => selected.has(sessionId)) &&
        sessionIds.every(isUnneeded)
    )
  )
}

/** Null for a session that was not measured. */
export function estimateDelete(sessionId: string, snapshot: StorageSnapshot): Estimate | null {
  const { sessions, worktrees, unverifiedWorktreeIds } = indexStorage(snapshot)
  const session = sessions.get(sessionId)
  if (!session) return null
  const isUnneeded = (id: string) => id === sessionId || sessions.get(id)?.archived === true
  const freed = worktreeIdsOf(session)
    .flatMap((id) => worktrees.get(id) ?? [])
    .filter(
      ({ id, leftover, sessionIds }) =>
        !leftover && !unverifiedWorktreeIds.has(id) && sessionIds.every(isUnneeded)
    )
  const { bytes, isLowerBound } = sumUp(freed)
  return { bytes: session.historyBytes + bytes, isLowerBound }
}

/** Null when nothing is known of any of them. */
export function estimateDeleteSelection(
  selectedIds: Iterable<string>,
  snapshot: StorageSnapshot
): Estimate | null {
  const selected = new Set(selectedIds)
  const { sessionIds, reclaimableBytes, reclaimableAtLeast } = snapshot.deleteSuggestion
  const isSuggestion =
    sessionIds.length > 0 &&
    sessionIds.length === selected.size &&
    sessionIds.every((id) => selected.has(id))
  if (isSuggestion) return { bytes: reclaimableBytes, isLowerBound: reclaimableAtLeast }
  const known = [...selected].flatMap((id) => estimateDelete(id, snapshot) ?? [])
  if (known.length === 0) return null
  return {
    bytes: known.reduce((sum, { bytes }) => sum + bytes, 0),
    // Those that share a worktree free it together, and each alone does not.
    isLowerBound:
      selected.size > 1 ||
      known.length < selected.size ||
      known.some(({ isLowerBound }) => isLowerBound)
  }
}

/**
 * Sessions that go along when these are archived, for one of these has started them. One that is pinned or
 * at work stays, with all that came of it.
 */
export function findArchivedAlong(
  selectedIds: Iterable<string>,
  snapshot: StorageSnapshot
): readonly MeasuredSession[] {
  const { startedBy } = indexStorage(snapshot)
  const seen = new Set(selectedIds)
  const along: MeasuredSession[] = []
  // A set tells also of what is added meanwhile.
  for (const id of seen) {
    for (const session of startedBy.get(id) ?? []) {
      const stays = session.archived || session.pinned || session.isWorking
      if (stays || seen.has(session.sessionId)) continue
      seen.add(session.sessionId)
      along.push(session)
    }
  }
  return along
}

const sumUp = (worktrees: readonly MeasuredWorktree[]): Estimate => ({
  bytes: worktrees.reduce((sum, { bytes }) => sum + (bytes ?? 0), 0),
  isLowerBound: worktrees.some(({ bytes }) => bytes === null)
})
