import { posix } from "node:path"
import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type {
  FolderNameFolding,
  MountedRoot,
  NameFolding
} from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  isLocalMountPath,
  toDiskPath,
  toFolderDiskPath,
  toFolderPath,
  toMountPath
} from "./mountPaths.ts"
import type { FoldingIn } from "./nameFolding.ts"

/**
 * How the folders on the way to a change set's entries compare names: the main process can't ask the disk as
 * it was.
 */
export function readNameFoldings({
  changeSet,
  diskRoot,
  probeFoldingIn
}: {
  readonly changeSet: ChangeSet
  readonly diskRoot: MountedRoot
  readonly probeFoldingIn: FoldingIn
}): readonly FolderNameFolding[] {
  const foldings: FolderNameFolding[] = []
  const seen = new Set<string>()
  for (const path of changeSet.entries.flatMap(listPlaces).map(toFolderPath)) {
    // Each name is compared by the folder that holds it.
    for (let folder = posix.dirname(path); !seen.has(folder); folder = posix.dirname(folder)) {
      seen.add(folder)
      const diskFolder = toFolderDiskPath(folder, diskRoot)
      const nameFolding = diskFolder === null ? undefined : probeFoldingIn(diskFolder)
      if (nameFolding !== undefined) foldings.push({ path: toMountPath(folder), nameFolding })
    }
  }
  return foldings
}

/** The mount paths at which an entry changes something. */
function listPlaces(entry: ChangeSetEntry): readonly string[] {
  const hasLeft = entry.type === "moved" && isLocalMountPath(entry.from)
  return hasLeft ? [entry.path, entry.from] : [entry.path]
}

/** The same note on the other side. Undefined for a folder that it does not name. */
export function lookUpNameFoldings({
  nameFoldings,
  mountedRoot
}: {
  readonly nameFoldings: readonly FolderNameFolding[]
  readonly mountedRoot: MountedRoot
}): FoldingIn {
  const byFolder = new Map<string, NameFolding>()
  for (const { path, nameFolding } of nameFoldings) {
    const diskFolder = toDiskPath(path, mountedRoot)
    if (diskFolder !== null) byFolder.set(diskFolder, nameFolding)
  }
  return (diskFolder) => byFolder.get(diskFolder)
}
