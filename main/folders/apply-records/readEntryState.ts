import type { EntryTimes } from "#shared/desktop/files-layer/ChangeSet.ts"
import { diskError, type HandleStat, PERMISSION_BITS, safeDisk } from "../disk-access/index.ts"

/** What a journal record keeps of an entry that has no previous version. */
export interface EntryState {
  readonly mode: number
  readonly times: EntryTimes
  /** Where a link leads. */
  readonly linkTarget?: string
}

export async function readEntryState({
  diskPath,
  stat
}: {
  readonly diskPath: string
  /** The entry as the folder's reader saw it. */
  readonly stat: Pick<HandleStat, "isSymbolicLink">
}): Promise<EntryState> {
  const found = await safeDisk.lstat(diskPath)
  if (found === null) throw diskError("ENOENT", "no such file or directory, lstat", diskPath)
  const state = { mode: found.mode & PERMISSION_BITS, times: found.times }
  return stat.isSymbolicLink ? { ...state, linkTarget: await safeDisk.readLink(diskPath) } : state
}
