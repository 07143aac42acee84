import type {
  ChangeSet,
  ChangeSetEntry,
  ChangeSetEntryOf,
  SeenEntry
} from "#shared/desktop/files-layer/ChangeSet.ts"
import {
  type ApplyRecords,
  type JournaledStep,
  keepPreviousVersion
} from "../../apply-records/index.ts"
import type { DiskFolder, HandleStat } from "../../disk-access/index.ts"
import type { ApplyStep } from "./ApplyStep.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import type { PathMap } from "./createPathMap.ts"
import type { EntryPlace } from "./locateEntries.ts"
import { removeName } from "./moveOnDisk.ts"

/** What the steps of one apply share. */
export interface ApplyContext {
  readonly folder: DiskFolder
  readonly changeSet: ChangeSet
  readonly paths: PathMap
  readonly places: ReadonlyMap<ChangeSetEntry, EntryPlace>
  /** The places of before that the change set leaves to others, or to nothing. */
  readonly emptied: ReadonlySet<string>
  /** What files get in the end, by their paths. */
  readonly fileMetadata: ReadonlyMap<string, ChangeSetEntryOf<"metadata_changed">>
  /** Folders that this apply has made, and not found. */
  readonly madeFolders: Map<ChangeSetEntry, JournaledStep>
  /** Files with new bytes as their steps have left them, by path. */
  readonly written: Map<string, HandleStat>
  /** The temporary names of the entries that go through one. */
  readonly staged: Map<ChangeSetEntry, string>
  readonly readPendingBytes: (entry: ChangeSetEntry) => Uint8Array
  readonly makeToken: () => string
  readonly signal: AbortSignal
  readonly versions: PreviousVersions
  readonly moveToTrash?: (path: string) => Promise<void>
}

/** What the order of the steps has to know of an entry's place. */
export function toStepPlace(
  { places }: Pick<ApplyContext, "places">,
  entry: ChangeSetEntry
): Pick<ApplyStep, "changes" | "inside"> {
  const { before, inside } = places.get(entry) ?? {}
  return {
    ...(before === undefined ? {} : { changes: before }),
    ...(inside === undefined ? {} : { inside })
  }
}

export type Version = ReturnType<ApplyRecords["newVersion"]>

/** Files as they were before the apply. Without records none are kept. */
export interface PreviousVersions {
  readonly next: () => Version | null
  /** The file stays where it is. */
  readonly keepCopy: (folderPath: string, seen: SeenEntry, version: Version) => Promise<void>
  /** The file is gone from its place. */
  readonly takeAway: (folderPath: string, seen: SeenEntry, version: Version | null) => Promise<void>
  readonly unsyncedCount: () => number
}

export function createPreviousVersions(
  folder: DiskFolder,
  records: ApplyRecords | null
): PreviousVersions {
  let unsyncedCount = 0
  return {
    next: () => records?.newVersion() ?? null,
    async keepCopy(folderPath, seen, { path }) {
      const file = { diskPath: folder.toDisk(folderPath), seen }
      await keepPreviousVersion({ file, versionPath: path, isDeleted: false })
    },
    async takeAway(folderPath, seen, version) {
      if (version !== null) {
        const file = { diskPath: folder.toDisk(folderPath), seen }
        const isSynced = await keepPreviousVersion({
          file,
          versionPath: version.path,
          isDeleted: true
        })
        if (!isSynced) unsyncedCount++
        // From another volume it was only copied.
        const standing = await folder.lstat(folderPath)
        if (standing?.identity !== seen.identity) return
      }
      if (!(await removeName({ folder, path: folderPath, seen }))) {
        throw changedMeanwhile("it was replaced")
      }
    },
    unsyncedCount: () => unsyncedCount
  }
}
