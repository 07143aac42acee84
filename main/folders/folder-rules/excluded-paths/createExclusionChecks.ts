/*
 * Decides whether the assistant may read, move, copy, change or take away an entry, and throws
 * when it may not. The name rules in the excluded paths give a verdict, and each check turns it
 * into an outcome: null passes, blocked is refused, and protected depends on the operation and on
 * what the user approved. The checks keep no state of their own, though an approved read is
 * recorded for whoever collects reads. With isAgent false, everything passes.
 */
import { posix } from "node:path"
import { toMountPath } from "../../mount-paths/index.ts"
import { recordApprovedRead } from "../read-scope/collectProtectedReads.ts"
import type { ApprovedProtectedFiles } from "./createApprovedProtectedFiles.ts"
import type { EntryLocation, ExcludedPaths } from "./createExcludedPaths.ts"
import { refuseExcludedPath } from "./ExcludedPathError.ts"
import type { ExcludedAccess, Exclusion } from "./Exclusion.ts"

/** Each returns when the access may go on, and throws an `ExcludedPathError` otherwise. By folder paths. */
export interface ExclusionChecks {
  readonly refuseExcludedRead: (location: EntryLocation, isListing: boolean) => void
  readonly checkExcludedTransfer: (transfer: {
    readonly sourcePath: string
    readonly targetPath: string
    readonly isDirectory: boolean
    /** It comes with the folder that holds it. */
    readonly isTakenAlong?: boolean
  }) => void
  readonly checkExcludedChange: (
    filePath: string,
    isDirectory: () => Promise<boolean>
  ) => Promise<void>
  /** Before a folder goes with all that it holds. */
  readonly checkExcludedInside: (
    folderPath: string,
    listNames: (folderPath: string) => Promise<readonly string[]>
  ) => Promise<void>
}

export function createExclusionChecks({
  excludedPaths,
  approvedFiles,
  isAgent
}: {
  readonly excludedPaths: ExcludedPaths
  readonly approvedFiles: Pick<ApprovedProtectedFiles, "isApproved">
  /** The app's own work is never refused. */
  readonly isAgent: boolean
}): ExclusionChecks {
  const { fileExclusion, directoryExclusion, pathExclusion } = excludedPaths

  return {
    refuseExcludedRead(location, isListing) {
      // A protected entry on a drive with short names comes back as blocked here, so an approval
      // of its path can't let it through.
      const exclusion = isAgent ? excludedPaths.windowsEntryExclusion(location) : null
      if (exclusion === null) return
      if (exclusion.kind === "protected") {
        if (isListing) return
        if (approvedFiles.isApproved(location.path)) {
          recordApprovedRead(toMountPath(location.path))
          return
        }
      }
      refuse(location.path, exclusion, "read")
    },

    checkExcludedTransfer({ sourcePath, targetPath, isDirectory, isTakenAlong = false }) {
      if (!isAgent) return
      const exclusionOf = isDirectory ? directoryExclusion : fileExclusion
      const source = exclusionOf(sourcePath)
      if (source?.kind === "blocked") refuse(sourcePath, source, "change")
      const target = pathExclusion(targetPath)
      if (target?.kind === "blocked") refuse(targetPath, target, "change")
      // Past the two refusals, the source is null or protected. A protected one may go where the
      // same kind of entry is protected as well: .netrc to .ssh/netrc passes, while .netrc to
      // notes.txt needs an approval.
      if (source === null || exclusionOf(targetPath) !== null) return
      const isApprovedAlone = !isDirectory && !isTakenAlong && approvedFiles.isApproved(sourcePath)
      if (!isApprovedAlone) refuse(sourcePath, source, "change")
    },

    async checkExcludedChange(filePath, isDirectory) {
      if (!isAgent) return
      const path = posix.resolve("/", filePath)
      const asFile = fileExclusion(path)
      const asFolder = directoryExclusion(path)
      let exclusion = asFile
      // What is blocked is blocked as either kind, by the path alone. The two verdicts differ only
      // for a name that is protected as one kind, as .env is as a file, so the disk is asked just
      // then.
      if ((asFile === null) !== (asFolder === null)) {
        exclusion = (await isDirectory()) ? asFolder : asFile
      }
      // The user is asked about protected ones, when it is known what the whole call would change.
      if (exclusion?.kind === "blocked") refuse(path, exclusion, "change")
    },

    async checkExcludedInside(folderPath, listNames) {
      if (!isAgent) return
      const folders = [posix.resolve("/", folderPath)]
      let firstProtected: { readonly path: string; readonly exclusion: Exclusion } | null = null
      for (let folder = folders.pop(); folder !== undefined; folder = folders.pop()) {
        // The walk goes down only towards configured, startup or system paths, so a tree that
        // leads to none of them is never listed.
        if (!excludedPaths.canHoldExcludedPath(folder)) continue
        for (const name of await listNames(folder)) {
          const path = posix.join(folder, name)
          const exclusion = pathExclusion(path)
          if (exclusion?.kind === "blocked") refuse(path, exclusion, "change")
          // Remembered and thrown after the walk, so that a blocked entry met later is the one
          // that gets reported.
          if (exclusion !== null) firstProtected ??= { path, exclusion }
          folders.push(path)
        }
      }
      if (firstProtected !== null) {
        refuse(firstProtected.path, firstProtected.exclusion, "change")
      }
    }
  }
}

function refuse(folderPath: string, exclusion: Exclusion, access: ExcludedAccess): never {
  return refuseExcludedPath({ mountPath: toMountPath(folderPath), exclusion, access })
}
