import type { StorageSnapshot } from "#shared/desktop/local-code-storage/rpc.ts"
import { indexStorage, type MeasuredSession, type MeasuredWorktree } from "./storageIndex.ts"

export interface SessionRow {
  readonly session: MeasuredSession
  readonly worktrees: readonly MeasuredWorktree[]
  readonly worktree: MeasuredWorktree | null
  /** Its history and its worktrees, also those that others use, too. */
  readonly totalBytes: number
}

export function buildSessionRows(snapshot: StorageSnapshot): readonly SessionRow[] {
  const known = indexStorage(snapshot).worktrees
  return snapshot.sessions.map((session) => {
    const worktrees = worktreeIdsOf(session).flatMap((id) => known.get(id) ?? [])
    return {
      session,
      worktrees,
      worktree: worktrees[0] ?? null,
      totalBytes: worktrees.reduce((sum, { bytes }) => sum + (bytes ?? 0), session.historyBytes)
    }
  })
}

export function worktreeIdsOf({ worktreeIds, worktreeId }: MeasuredSession): readonly string[] {
  if (worktreeIds.length > 0) return worktreeIds
  return worktreeId ? [worktreeId] : []
}

/** Nobody has come back to it for so long. */
const INACTIVE_MS = 14 * 24 * 60 * 60 * 1000

/** What could be archived without anybody missing it. */
export const findInactiveRows = (
  rows: readonly SessionRow[],
  nowMs: number
): readonly SessionRow[] =>
  rows.filter(
    ({ session: { archived, pinned, isWorking, lastActivityAt } }) =>
      !archived && !pinned && !isWorking && nowMs - lastActivityAt > INACTIVE_MS
  )
