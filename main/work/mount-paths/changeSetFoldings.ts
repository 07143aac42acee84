import { posix } from "node:path"
import type { ChangeSet } from "#shared/desktop/files-layer/ChangeSet.ts"
import type {
  FolderNameFolding,
  MountedRoot,
  NameFolding
} from "#shared/desktop/files-layer/MountedRoot.ts"
import { isLocalMountPath, toDiskPath, toFolderPath, toLocalMountPath } from "./mountPaths.ts"
import type { FoldingIn } from "./nameFolding.ts"

/** Walks the folders that lead to paths, and finds out how each compares names. */
export interface FoldingsAlong {
  readonly foldingsAlong: (
    folderPaths: readonly string[],
    probeFoldingIn: FoldingIn
  ) => Promise<ReadonlyMap<string, NameFolding>>
}

/** How the folders of a change set compare names: the main process can't ask the disk as it was. */
export async function readNameFoldings({
  changeSet,
  authorized,
  diskRoot,
  probeFoldingIn
}: {
  readonly changeSet: ChangeSet
  readonly authorized: FoldingsAlong
  readonly diskRoot: MountedRoot
  readonly probeFoldingIn: FoldingIn
}): Promise<readonly FolderNameFolding[]> {
  const byParent = new Map<string, string>()
  for (const entry of changeSet.entries) {
    const paths =
      entry.type === "moved" && isLocalMountPath(entry.from)
        ? [entry.path, entry.from]
        : [entry.path]
    for (const path of paths.map(toFolderPath)) byParent.set(posix.dirname(path), path)
  }
  const foldings = await authorized.foldingsAlong([...byParent.values()], probeFoldingIn)
  return [...foldings].flatMap(([diskFolder, nameFolding]) => {
    const path = toLocalMountPath(diskFolder, diskRoot)
    return path === null ? [] : [{ path, nameFolding }]
  })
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
