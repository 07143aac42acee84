/*
 * Collects the protected files that a change set touches, turning mount paths into disk paths and
 * those into text for the prompt. At most six are shown and the rest are counted.
 */
import type { ProtectedFiles } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { toDiskPath } from "../../mount-paths/index.ts"
import { toShownPath } from "./shownText.ts"

const MAX_PROTECTED_PATHS = 6

/** Null when a change set leaves them all alone. */
export function toProtectedFiles({
  entries,
  mountedRoot,
  homeRealPath
}: {
  readonly entries: readonly ChangeSetEntry[]
  readonly mountedRoot: MountedRoot
  readonly homeRealPath: string
}): ProtectedFiles | null {
  // A file touched by several entries counts once. Paths without a disk path are dropped before
  // anything is counted.
  const diskPaths = new Set(
    entries
      .flatMap(readProtectedPaths)
      .map((path) => toDiskPath(path, mountedRoot))
      .filter((path) => path !== null)
  )
  if (diskPaths.size === 0) return null
  const shown = Array.from(diskPaths).slice(0, MAX_PROTECTED_PATHS)
  return {
    displayPaths: shown.map((path) => toShownPath(path, homeRealPath)),
    otherCount: diskPaths.size - shown.length
  }
}

/** Mount paths. */
export function readProtectedPaths(entry: ChangeSetEntry): readonly string[] {
  if (entry.isProtected !== true) return []
  if (!("from" in entry)) return [entry.path]
  // An entry with two paths reports the protected side, and its new path when protectedSide is
  // neither "source" nor "both".
  if (entry.protectedSide === "source") return [entry.from]
  return entry.protectedSide === "both" ? [entry.from, entry.path] : [entry.path]
}
