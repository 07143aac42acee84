/*
 * Builds example storage data in which everything is empty or zero until the caller says
 * otherwise. Sessions and worktrees go into a snapshot, and the snapshot into a usage, each a
 * fresh object. Overrides are spread last and replace whole fields, so changing `totals` means
 * giving all of it.
 */
import type { StorageSnapshot, StorageUsage } from "#shared/desktop/local-code-storage/rpc.ts"
import type { MeasuredSession, MeasuredWorktree } from "../storageIndex.ts"

export const aSession = (
  sessionId: string,
  changes: Partial<MeasuredSession> = {}
): MeasuredSession => ({
  sessionId,
  title: sessionId,
  archived: false,
  lastActivityAt: 0,
  worktreeIds: [],
  historyBytes: 0,
  ...changes
})

/**
 * `leftover` follows from an empty `sessionIds`, but nothing enters `leftoverCleanup` by itself: a
 * snapshot has to list the id there, too.
 */
export const aWorktree = (
  id: string,
  sessionIds: readonly string[],
  bytes: number | null
): MeasuredWorktree => ({
  id,
  path: `/worktrees/${id}`,
  bytes,
  sessionIds,
  leftover: sessionIds.length === 0,
  managed: true,
  repoName: "harbour"
})

export const aSnapshot = (changes: Partial<StorageSnapshot> = {}): StorageSnapshot => ({
  sessions: [],
  worktrees: [],
  totals: {
    activeSessionsBytes: 0,
    archivedSessionsBytes: 0,
    leftoverWorktreesBytes: 0,
    otherOskaDataBytes: 0
  },
  deleteSuggestion: { sessionIds: [], reclaimableBytes: 0, reclaimableAtLeast: false },
  leftoverCleanup: {
    worktreeIds: [],
    unverifiedWorktreeIds: [],
    brokenWorktreeIds: [],
    unknownFolders: []
  },
  measuredAt: Date.now(),
  skippedEntryCount: 0,
  notMeasuredCount: 0,
  ...changes
})

export const aUsage = (
  snapshot: StorageSnapshot | null,
  changes: Partial<StorageUsage> = {}
): StorageUsage => ({
  status: "idle",
  snapshot,
  disk: { freeBytes: 67e9, totalBytes: 252e9 },
  stale: false,
  ...changes
})
