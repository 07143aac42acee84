import type { StorageSnapshot } from "#shared/desktop/local-code-storage/rpc.ts"
import { indexStorage } from "./storageIndex.ts"

/** A worktree that no session uses any more, or a folder that stands among them. */
export interface LeftoverItem {
  readonly id: string
  readonly kind: "worktree" | "folder"
  readonly label: string
  readonly path: string
  /** Null when it was not measured. */
  readonly bytes: number | null
  /** Somebody has made it themselves. */
  readonly unmanaged: boolean
  /** Work could be lost with it. */
  readonly unverified: boolean
  /** Its repository has gone. */
  readonly broken: boolean
}

export function leftoverItems(snapshot: StorageSnapshot): readonly LeftoverItem[] {
  const { worktreeIds, brokenWorktreeIds, unknownFolders } = snapshot.leftoverCleanup
  const { worktrees, unverifiedWorktreeIds } = indexStorage(snapshot)
  const describe = (id: string, broken: boolean): readonly LeftoverItem[] => {
    const worktree = worktrees.get(id)
    if (!worktree) return []
    const { path, bytes, branch, managed } = worktree
    const unverified = !broken && unverifiedWorktreeIds.has(id)
    const label = branch || id
    return [{ id, kind: "worktree", label, path, bytes, unmanaged: !managed, unverified, broken }]
  }
  return [
    ...worktreeIds.flatMap((id) => describe(id, false)),
    ...brokenWorktreeIds.flatMap((id) => describe(id, true)),
    ...unknownFolders.map(({ id, path, bytes, unverified }) => ({
      id,
      kind: "folder" as const,
      label: id.slice(id.indexOf("/") + 1),
      path,
      bytes,
      unmanaged: false,
      unverified,
      broken: false
    }))
  ]
}

/** What was too large to be removed. */
export interface TooLargeNotice {
  /** Of the first one. */
  readonly name: string
  /** How many others there are. */
  readonly more: number
  readonly revealId: string
  readonly hasWorktree: boolean
}

export function tooLargeNotice(
  tooLarge: readonly string[],
  items: readonly LeftoverItem[]
): TooLargeNotice | null {
  const [first] = tooLarge
  if (first === undefined) return null
  const worktreeIds = new Set(items.flatMap(({ id, kind }) => (kind === "worktree" ? [id] : [])))
  return {
    name: first.slice(first.lastIndexOf("/") + 1),
    more: tooLarge.length - 1,
    revealId: `${worktreeIds.has(first) ? "worktree" : "folder"}:${first}`,
    hasWorktree: tooLarge.some((id) => worktreeIds.has(id))
  }
}
