import type { StorageSnapshot } from "#shared/desktop/local-code-storage/rpc.ts"

export type MeasuredSession = StorageSnapshot["sessions"][number]
export type MeasuredWorktree = StorageSnapshot["worktrees"][number]

export interface StorageIndex {
  readonly sessions: ReadonlyMap<string, MeasuredSession>
  readonly worktrees: ReadonlyMap<string, MeasuredWorktree>
  /** By who has started them. */
  readonly startedBy: ReadonlyMap<string, readonly MeasuredSession[]>
  /** They stay when their sessions go: work could be lost with them. */
  readonly unverifiedWorktreeIds: ReadonlySet<string>
}

const indexes = new WeakMap<StorageSnapshot, StorageIndex>()

/** Made once for each measurement: each tick in a long list asks it. */
export function indexStorage(snapshot: StorageSnapshot): StorageIndex {
  const known = indexes.get(snapshot)
  if (known) return known
  const startedBy = new Map<string, MeasuredSession[]>()
  for (const session of snapshot.sessions) {
    const starterId = session.startedBySessionId
    if (!starterId) continue
    const others = startedBy.get(starterId)
    if (others) others.push(session)
    else startedBy.set(starterId, [session])
  }
  const index = {
    sessions: new Map(snapshot.sessions.map((session) => [session.sessionId, session])),
    worktrees: new Map(snapshot.worktrees.map((worktree) => [worktree.id, worktree])),
    startedBy,
    unverifiedWorktreeIds: new Set(snapshot.leftoverCleanup.unverifiedWorktreeIds)
  }
  indexes.set(snapshot, index)
  return index
}
