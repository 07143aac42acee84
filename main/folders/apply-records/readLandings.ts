import { posix } from "node:path"
import type {
  ApplyJournalRecord,
  Landing,
  LeftEntry
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { CHANGE_SET_ENTRY_TYPES } from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { type HandleStat, kindOf, safeDisk, toSeenEntry } from "../disk-access/index.ts"
import { toDiskPath } from "../mount-paths/index.ts"

/** How a finished step has left what it changed. */
export async function readLandings({
  record: { entry, temporary },
  isFromTemporary,
  mountedRoot,
  left
}: {
  readonly record: ApplyJournalRecord
  /** The entry waited under a name of the apply's own, and a copy is moved on from there. */
  readonly isFromTemporary: boolean
  readonly mountedRoot: MountedRoot
  /** A file as the step itself knows it. */
  readonly left?: HandleStat | undefined
}): Promise<readonly Landing[]> {
  // The Trash is not ours to look into, and its place is free for anybody.
  if (entry.type === CHANGE_SET_ENTRY_TYPES.trashed) return []
  if (traitsOf(entry).isRemoval) return [{ path: entry.path, entry: null }]
  const path = temporary ?? entry.path
  if (left !== undefined) return [{ path, entry: toLeftEntry(left) }]
  if (entry.type === CHANGE_SET_ENTRY_TYPES.copied && !isFromTemporary) {
    return readTree(path, mountedRoot)
  }
  const landing = { path, entry: await readLanding(path, mountedRoot) }
  if ("from" in entry) return [{ ...landing, from: entry.from }]
  const isMade = entry.type === CHANGE_SET_ENTRY_TYPES.folderCreated
  return [isMade ? { ...landing, isMade } : landing]
}

/** Null when nothing stands there, or the path has no place on the disk. */
export async function readLanding(
  path: string,
  mountedRoot: MountedRoot
): Promise<LeftEntry | null> {
  const diskPath = toDiskPath(path, mountedRoot)
  const stat = diskPath === null ? null : await safeDisk.lstat(diskPath)
  return stat === null ? null : toLeftEntry(stat)
}

function toLeftEntry(stat: HandleStat): LeftEntry {
  return { ...toSeenEntry(stat), kind: kindOf(stat), changedNs: String(stat.changedNs) }
}

/** All that a copied folder holds: whatever is there later and not here is somebody else's. */
async function readTree(top: string, mountedRoot: MountedRoot): Promise<readonly Landing[]> {
  const landings: Landing[] = []
  const paths = [top]
  for (const path of paths) {
    const entry = await readLanding(path, mountedRoot)
    const diskPath = toDiskPath(path, mountedRoot)
    const isFolder = entry?.kind === "folder"
    landings.push(isFolder ? { path, entry, isMade: true } : { path, entry })
    if (!isFolder || diskPath === null) continue
    for (const name of await safeDisk.list(diskPath)) paths.push(posix.join(path, name))
  }
  return landings
}
