import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { isLocalMountPath, toDiskPath } from "../../mount-paths/index.ts"

export interface ChangedPath {
  /** Null when it lies on no mounted disk. */
  readonly diskPath: string | null
  /** The place that a move leaves. */
  readonly isSource: boolean
  /** The folder that holds it stays as it is. */
  readonly isInPlace: boolean
}

/** The source of a copy is read, and not changed. */
export function listChangedPaths(
  entry: ChangeSetEntry,
  mountedRoot: MountedRoot
): readonly ChangedPath[] {
  const { isInPlace } = traitsOf(entry)
  const own = { diskPath: toDiskPath(entry.path, mountedRoot), isSource: false, isInPlace }
  const source = entry.type === "moved" ? toSourcePath(entry.from, mountedRoot) : null
  return source === null ? [own] : [own, { diskPath: source, isSource: true, isInPlace }]
}

/** All disk paths that an entry changes or reads. */
export function readTouchedPaths(
  entry: ChangeSetEntry,
  mountedRoot: MountedRoot
): readonly string[] {
  const copied = entry.type === "copied" ? toSourcePath(entry.from, mountedRoot) : null
  return [...listChangedPaths(entry, mountedRoot).map(({ diskPath }) => diskPath), copied].filter(
    (path) => path !== null
  )
}

/** The apply makes names of its own there, and removes them again. */
export function toStagingEntries(stagingFolders: readonly string[]): readonly ChangeSetEntry[] {
  return stagingFolders.map((path) => ({ type: "metadata_changed", kind: "folder", path }))
}

function toSourcePath(from: string, mountedRoot: MountedRoot): string | null {
  return isLocalMountPath(from) ? toDiskPath(from, mountedRoot) : null
}
