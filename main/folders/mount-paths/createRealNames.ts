import { realpathSync } from "node:fs"
import {
  type MountedRoot,
  type NameFolding,
  NO_FOLDING
} from "#shared/desktop/files-layer/MountedRoot.ts"
import { isWindowsDiskPath } from "./diskPaths.ts"
import type { SessionVolumes } from "./sessionVolumes.ts"

/** The name under which an entry is stored, whatever it was asked by. */
export interface ResolvedName {
  readonly name: string
  readonly isFolder: boolean
}

/** Null when there is no such entry. */
export type DiskResolver = (folder: string, name: string) => ResolvedName | null

/** What a session of the files layer knows about the names of its folders. */
export interface RealNames {
  readonly root: MountedRoot
  readonly resolve: DiskResolver
  /** Until it is known, every spelling is a name of its own. */
  readonly foldingIn: (diskFolder: string) => NameFolding
}

export function createRealNames({
  folderPath,
  resolve,
  volumes
}: {
  readonly folderPath: MountedRoot
  readonly resolve: DiskResolver
  readonly volumes: SessionVolumes
}): RealNames {
  return {
    // Read once: a folder that is swapped for a link later does not take the session along.
    root:
      typeof folderPath === "string" && !isWindowsDiskPath(folderPath)
        ? realpathSync(folderPath)
        : folderPath,
    resolve,
    foldingIn: (diskFolder) => volumes.probeFoldingIn(diskFolder) ?? NO_FOLDING
  }
}
