import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { toFolderPath, toMountPath } from "../../mount-paths/index.ts"
import { readEntryPaths } from "./captureChangeIdentities.ts"
import type { ApprovedProtectedFiles } from "./createApprovedProtectedFiles.ts"
import type { EntryLocation, ExcludedPaths } from "./createExcludedPaths.ts"
import { refuseExcludedPath } from "./ExcludedPathError.ts"
import type { Exclusion } from "./Exclusion.ts"
import { refuseLeavingProtectedPlace } from "./refuseLeavingProtectedPlace.ts"

/** A last look at a whole change set, before anybody rules on it. By folder paths. */
export interface ChangeAdmission {
  /** Throws for a path that nobody can allow to change. What is protected is noted for the ruling. */
  readonly admitByNames: (filePath: string) => void
  /** For each entry that a copy takes along. */
  readonly assertCopySource: (
    sourceRoot: string,
    filePath: string,
    facts: EntryLocation["metadata"],
    destinationPath: string
  ) => void
  /** Mount paths. */
  readonly protectedPaths: ReadonlySet<string>
}

interface AdmissionInputs {
  readonly changeSet: ChangeSet
  readonly excludedPaths: ExcludedPaths
  readonly approvedFiles: Pick<ApprovedProtectedFiles, "isApproved">
  /** Windows compares the entry with the one that was seen first. */
  readonly checkCopySource?: ChangeAdmission["assertCopySource"]
}

export function createChangeAdmission({
  changeSet,
  excludedPaths,
  approvedFiles,
  checkCopySource
}: AdmissionInputs): ChangeAdmission {
  const publicPaths = new Set(changeSet.entries.filter(isOfFolder).flatMap(readFolderPaths))
  const protectedPaths = new Set<string>()

  /** Whether the exclusion still stands. The user is asked about protected paths. */
  function admit(filePath: string, exclusion: Exclusion | null): exclusion is Exclusion {
    if (exclusion?.kind === "protected") protectedPaths.add(toMountPath(filePath))
    return exclusion?.kind === "blocked"
  }

  return {
    protectedPaths,
    admitByNames(filePath) {
      const exclusion = publicPaths.has(filePath)
        ? excludedPaths.directoryExclusion(filePath)
        : excludedPaths.fileExclusion(filePath)
      if (admit(filePath, exclusion)) refuseChange(filePath, exclusion)
    },
    assertCopySource(sourceRoot, filePath, facts, destinationPath) {
      checkCopySource?.(sourceRoot, filePath, facts, destinationPath)
      const location = { path: filePath, metadata: facts }
      const exclusion = excludedPaths.windowsCopyExclusion(location, destinationPath)
      if (exclusion === null) return
      // The user approved the file, and not a folder that happens to hold it.
      const isApprovedAlone = filePath === sourceRoot && approvedFiles.isApproved(filePath)
      if (exclusion.kind === "blocked" || !isApprovedAlone) refuseChange(filePath, exclusion)
    }
  }
}

/** Throws for a change set that nobody can allow. Gives the mount paths in it that the user has to rule on. */
export function admitChangeSet(inputs: AdmissionInputs): ReadonlySet<string> {
  const { changeSet, approvedFiles } = inputs
  const { admitByNames, protectedPaths } = createChangeAdmission(inputs)
  for (const path of new Set(changeSet.entries.flatMap(readFolderPaths))) admitByNames(path)

  const targets = new Set(changeSet.entries.map(({ path }) => path))
  const keptInPlace = [...protectedPaths]
    .filter((path) => targets.has(path) || !approvedFiles.isApproved(toFolderPath(path)))
    .map(toFolderPath)
  refuseLeavingProtectedPlace({ changeSet, protectedPaths: new Set(keptInPlace) })
  return protectedPaths
}

function readFolderPaths(entry: ChangeSetEntry): readonly string[] {
  return readEntryPaths(entry).map(toFolderPath)
}

function isOfFolder(entry: ChangeSetEntry): boolean {
  return "kind" in entry
    ? entry.kind === "folder"
    : entry.type === "folder_created" || entry.type === "folder_removed"
}

function refuseChange(folderPath: string, exclusion: Exclusion): never {
  return refuseExcludedPath({ mountPath: toMountPath(folderPath), exclusion, access: "change" })
}
