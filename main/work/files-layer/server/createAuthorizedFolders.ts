import { posix } from "node:path"
import type { MountedRoot, NameFolding } from "#shared/desktop/files-layer/MountedRoot.ts"
import { type FoldingsAlong, toFolderDiskPath } from "../../mount-paths/index.ts"

/** The folders that the user has opened, and how those on the way to them compare names. */
export interface AuthorizedFolders extends FoldingsAlong {
  /** Real paths of the disk. */
  readonly folders: readonly string[]
}

export function createAuthorizedFolders(
  diskRoot: MountedRoot,
  folders: readonly string[]
): AuthorizedFolders {
  return {
    folders,
    async foldingsAlong(folderPaths, probeFoldingIn) {
      const foldings = new Map<string, NameFolding>()
      const seen = new Set<string>()
      for (const path of folderPaths) {
        // Each name is compared by the folder that holds it.
        for (let folder = posix.dirname(path); !seen.has(folder); folder = posix.dirname(folder)) {
          seen.add(folder)
          const diskFolder = toFolderDiskPath(folder, diskRoot)
          const folding = diskFolder === null ? undefined : probeFoldingIn(diskFolder)
          if (diskFolder !== null && folding !== undefined) foldings.set(diskFolder, folding)
        }
      }
      return foldings
    }
  }
}
