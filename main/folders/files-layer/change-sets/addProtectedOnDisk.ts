import { posix } from "node:path"
import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { isLocalMountPath } from "../../mount-paths/index.ts"
import type { ProtectedEntries, ProtectedSide } from "../calls/ProtectedEntries.ts"

/** Marks the entries that touch protected paths, beside those that were marked before. */
export function addProtectedOnDisk({
  changeSet,
  protectedEntries = new Map(),
  protectedPaths
}: {
  readonly changeSet: ChangeSet
  readonly protectedEntries?: ProtectedEntries
  /** Mount paths. */
  readonly protectedPaths: ReadonlySet<string>
}): ProtectedEntries {
  const completed = new Map(protectedEntries)
  if (protectedPaths.size === 0) return completed
  const isRemovedWithFolder = createRemovedWithFolder(changeSet)
  for (const entry of changeSet.entries) {
    const named = protectedEntries.get(entry)
    const { path, source } = readEntrySides(entry)
    const isProtected = (side: string | null) => side !== null && protectedPaths.has(side)
    const side = toSide(
      isProtected(path) || named === "path" || named === "both",
      isProtected(source) || named === "source" || named === "both"
    )
    // The folder says it for all that it holds.
    if (side !== null && (named !== undefined || !isRemovedWithFolder(entry))) {
      completed.set(entry, side)
    }
  }
  return completed
}

function toSide(isPath: boolean, isSource: boolean): ProtectedSide | null {
  if (isPath) return isSource ? "both" : "path"
  return isSource ? "source" : null
}

/** Each only when it lies under the mount. */
function readEntrySides(entry: ChangeSetEntry): {
  readonly path: string | null
  readonly source: string | null
} {
  return { path: onMount(entry.path), source: "from" in entry ? onMount(entry.from) : null }
}

function onMount(path: string): string | null {
  return isLocalMountPath(path) ? path : null
}

/** Tells of a removal whether the change set removes the folder around it, too. */
function createRemovedWithFolder(changeSet: ChangeSet): (entry: ChangeSetEntry) => boolean {
  const removedFolders = new Set(
    changeSet.entries.flatMap(({ type, path }) => (type === "folder_removed" ? [path] : []))
  )
  return ({ type, path }) => {
    if (type !== "file_deleted" && type !== "folder_removed" && type !== "entry_removed")
      return false
    for (let folder = posix.dirname(path); folder !== "/"; folder = posix.dirname(folder)) {
      if (removedFolders.has(folder)) return true
    }
    return false
  }
}
