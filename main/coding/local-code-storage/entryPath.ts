import type { StorageSnapshot } from "./StorageSnapshot.ts"

/**
 * Where an entry of the storage page lies on the disk. Its id is a kind and a key, "worktree:abc"; the
 * page names no path itself.
 */
export function entryPath(snapshot: StorageSnapshot | null, entryId: string): string | null {
  const colon = entryId.indexOf(":")
  if (!snapshot || colon < 0) return null
  const key = entryId.slice(colon + 1)
  switch (entryId.slice(0, colon)) {
    case "history":
      return snapshot.sessions.find(({ sessionId }) => sessionId === key)?.historyPath ?? null
    case "worktree":
      return snapshot.worktrees.find(({ id }) => id === key)?.path ?? null
    case "folder":
      return snapshot.leftoverCleanup.unknownFolders.find(({ id }) => id === key)?.path ?? null
    case "other":
      return snapshot.other.find(({ kind }) => kind === key)?.path ?? null
    default:
      return null
  }
}
