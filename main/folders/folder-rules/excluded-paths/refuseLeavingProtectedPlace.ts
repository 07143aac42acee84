import type { ChangeSet } from "#shared/desktop/files-layer/ChangeSet.ts"
import { isLocalMountPath, toFolderPath } from "../../mount-paths/index.ts"
import { refuseExcludedPath } from "./ExcludedPathError.ts"
import { PROTECTED } from "./Exclusion.ts"

/** What holds credentials is not moved or copied to where nothing is protected. */
export function refuseLeavingProtectedPlace({
  changeSet,
  protectedPaths
}: {
  readonly changeSet: ChangeSet
  /** Folder paths. */
  readonly protectedPaths: ReadonlySet<string>
}): void {
  for (const entry of changeSet.entries) {
    if (!("from" in entry) || !isLocalMountPath(entry.from)) continue
    const isLeaving =
      protectedPaths.has(toFolderPath(entry.from)) && !protectedPaths.has(toFolderPath(entry.path))
    if (isLeaving) {
      refuseExcludedPath({ mountPath: entry.from, exclusion: PROTECTED, access: "change" })
    }
  }
}
