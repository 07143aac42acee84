/*
 * Removes entries from the disk, or hands them to the trash, as long as they are still what the
 * change set saw. Each removal looks its entry up first: a missing one ends the work quietly,
 * while a changed one or one of another kind throws. What is found decides the way out: a folder
 * by rmdir, a file through takeFile if that is given, anything else by unlink. A set of removals
 * is put in order separately, before they run one by one.
 */
import type {
  ChangeSetEntry,
  ChangeSetEntryOf,
  DiskEntryKind,
  SeenEntry
} from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  codedError,
  type DiskFolder,
  type HandleStat,
  isAsSeen,
  kindOf,
  readErrorCode,
  toSeenEntry
} from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { TRASH_MESSAGES } from "../pending/layerErrors.ts"
import { changedMeanwhile, isChangedMeanwhile } from "./changedMeanwhile.ts"
import { removeName } from "./moveOnDisk.ts"
import { depthOf } from "./upwards.ts"

export type RemovalEntry = ChangeSetEntryOf<"file_deleted" | "folder_removed" | "entry_removed">

/** Removes the very entry that the change set has seen. One that is gone already is as good. */
export async function removeEntry({
  folder,
  entry,
  begin = () => {},
  takeFile
}: {
  readonly folder: DiskFolder
  readonly entry: RemovalEntry
  /** Called right before each change. */
  readonly begin?: () => void
  /** Takes a file away, to keep it. */
  readonly takeFile?: (file: HandleStat) => Promise<void>
}): Promise<void> {
  const folderPath = toFolderPath(entry.path)
  const stat = await findToRemove(folder, entry, kindOfRemoval(entry))
  if (stat === null) return
  // Stands after the look, so an entry that is already gone is never announced as a change.
  begin()
  if (stat.isDirectory) await removeOnDisk({ folder, folderPath, syscall: "rmdir" })
  else if (stat.isFile && takeFile !== undefined) await takeFile(stat)
  else await removeOnDisk({ folder, folderPath, syscall: "unlink", seen: toSeenEntry(stat) })
}

export async function trashEntry({
  folder,
  entry,
  moveToTrash
}: {
  readonly folder: DiskFolder
  readonly entry: ChangeSetEntryOf<"trashed">
  /** Takes a mount path. */
  readonly moveToTrash?: (path: string) => Promise<void>
}): Promise<void> {
  // Thrown before the disk is looked at, so it fails even for an entry that is already gone.
  if (moveToTrash === undefined) throw new Error(TRASH_MESSAGES.unavailable)
  if ((await findToRemove(folder, entry, entry.kind)) !== null) await moveToTrash(entry.path)
}

function kindOfRemoval(entry: RemovalEntry): DiskEntryKind {
  // An entry whose traits name no kind is expected to be a file; a folder in its place then counts
  // as replaced.
  return traitsOf(entry).expectedKind(entry) ?? "file"
}

/** An empty folder, or an entry that is none and still the one that was seen. */
async function removeOnDisk({
  folder,
  folderPath,
  ...removal
}: { readonly folder: DiskFolder; readonly folderPath: string } & (
  | { readonly syscall: "rmdir" }
  | { readonly syscall: "unlink"; readonly seen: SeenEntry }
)): Promise<void> {
  const { syscall } = removal
  try {
    if (removal.syscall === "rmdir") await folder.removeFolder(folderPath)
    else if (!(await removeName({ folder, path: folderPath, seen: removal.seen }))) {
      throw changedMeanwhile("it was replaced")
    }
  } catch (error) {
    // Passed on unwrapped, because callers recognize this error and codedError below would turn it
    // into a disk error.
    if (isChangedMeanwhile(error)) throw error
    // It says where an entry was left that could not be brought back.
    if (error instanceof Error && error.name === "WindowsMoveRecoveryError") throw error
    const code = readErrorCode(error) ?? "EIO"
    // Gone between the look and the removal is as good as removed, just like an entry missing from
    // the start.
    if (code === "ENOENT") return
    // The message is built with the path below the mount, not the one on the disk.
    throw codedError(code, `${syscall} '${LOCAL_MOUNT_PATH}${folderPath}'`, error)
  }
}

/** Files leave a folder before it goes, and inner folders go before outer ones. */
export function orderRemovals<Entry extends ChangeSetEntry>(
  removals: readonly Entry[]
): readonly Entry[] {
  const isFolder = (entry: Entry) => entry.type === "folder_removed"
  const deepestFirst = (entries: readonly Entry[]) =>
    entries
      .map((entry) => ({ entry, depth: depthOf(entry.path) }))
      .toSorted((left, right) => right.depth - left.depth)
      .map(({ entry }) => entry)
  // With the file /m/a/x and the folders /m/a and /m/a/b, the file goes first, then /m/a/b with
  // depth 4, then /m/a with depth 3. Files come first whatever their depth.
  return [
    ...deepestFirst(removals.filter((entry) => !isFolder(entry))),
    ...deepestFirst(removals.filter(isFolder))
  ]
}

async function findToRemove(
  folder: DiskFolder,
  entry: RemovalEntry | ChangeSetEntryOf<"trashed">,
  kind: DiskEntryKind
): Promise<HandleStat | null> {
  const folderPath = toFolderPath(entry.path)
  // The root of the mount is refused before any look at the disk, whatever the entry says.
  if (folderPath === "/") {
    throw codedError("EBUSY", `mount point, cannot remove '${entry.path}'`)
  }
  const stat = await folder.lstat(folderPath)
  if (stat === null) return null
  // An entry without `was` is checked by its kind alone.
  const isSeen = entry.was === undefined || isAsSeen(stat, entry.was)
  if (kindOf(stat) !== kind || !isSeen) throw changedMeanwhile("it was replaced")
  return stat
}
