import type { ChangeSetEntryOf } from "#shared/desktop/files-layer/ChangeSet.ts"
import {
  type DiskFolder,
  type FileMetadata,
  type HandleStat,
  isAsSeen,
  OWNER_WRITE_BIT,
  toSeenEntry
} from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import { readLostRights } from "./folderModes.ts"
import { inPieces, writeInto } from "./writeInto.ts"

/** Gives a file its new bytes, unless somebody has saved it since the call has read it. Gives it as `writeInto`. */
export async function modifyFile({
  folder,
  entry,
  bytes,
  metadata = {},
  begin = () => {}
}: {
  readonly folder: DiskFolder
  readonly entry: ChangeSetEntryOf<"file_modified">
  readonly bytes: Uint8Array
  /** What the change set gives the file beside its bytes. */
  readonly metadata?: FileMetadata
  /** Called right before each change. */
  readonly begin?: () => void
}): Promise<HandleStat | undefined> {
  const path = toFolderPath(entry.path)
  const isAppended = entry.appendedBytes !== undefined
  if (folder.nativeFileChanges !== null) {
    begin()
    await folder.nativeFileChanges.modifyFile(path, bytes, isAppended, metadata)
    return undefined
  }
  const stat = await folder.lstat(path)
  if (stat === null) throw changedMeanwhile("it was removed")
  const seen = entry.was ?? toSeenEntry(stat)
  if (!stat.isFile || !isAsSeen(stat, seen)) throw changedMeanwhile("it was replaced")
  const { mode } = metadata
  if (mode !== undefined && hasToChangeFirst(stat.mode, mode)) {
    begin()
    await folder.setMode(path, mode | OWNER_WRITE_BIT)
  }
  return writeInto({ folder, path, seen, pieces: inPieces(bytes), isAppended, begin })
}

/** The file can't be written yet, or others could read new bytes that are not meant for them. */
function hasToChangeFirst(current: number, wanted: number): boolean {
  return (current & OWNER_WRITE_BIT) === 0 || readLostRights(current, wanted) !== 0
}
