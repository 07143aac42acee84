/*
 * Clears an apply's records away, along with the numbered copies that its undo may have left in
 * people's folders. The journal is the only guide to those folders, so the copies go first and the
 * journal with the other records after them. Clearing copies is best effort, but a record that
 * can't be removed fails the call.
 */
import { rm } from "node:fs/promises"
import { basename, join } from "node:path"
import {
  type AppliedChangeSet,
  APPLY_RECORD_NAMES,
  type ApplyJournalRecord
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { safeDisk } from "../disk-access/index.ts"
import { rulesOf, toDiskPath } from "../mount-paths/index.ts"
import { readApplyJournal } from "./readApplyJournal.ts"

/** The change set stays, with the last word of its undo. */
export async function removeRecords({
  recordsFolder,
  changeSet
}: {
  readonly recordsFolder: string
  readonly changeSet: AppliedChangeSet
}): Promise<void> {
  await clearStagedCopies(recordsFolder, changeSet.mountedRoot)
  for (const name of Object.values(APPLY_RECORD_NAMES)) {
    if (name === APPLY_RECORD_NAMES.changeSet) continue
    // With force a name that is already gone is no error, so a removal that was cut off can be run
    // again.
    await rm(join(recordsFolder, name), { force: true, recursive: true })
  }
}

/** What an undo calls its copies beside the files that they will replace; a number follows. */
export function toStagePrefix(recordsFolder: string): string {
  return `Oska undo ${basename(recordsFolder)}-`
}

/** Removes what undos have left beside people's files. */
export async function clearStagedCopies(
  recordsFolder: string,
  mountedRoot: MountedRoot
): Promise<void> {
  let records: readonly ApplyJournalRecord[]
  try {
    records = (await readApplyJournal(recordsFolder)).records
  } catch {
    // Without a readable journal nobody knows where to look, and the records are still removed.
    return
  }
  const prefix = toStagePrefix(recordsFolder)
  for (const folder of readDiskFolders(records, mountedRoot)) {
    await clearFolder(folder, prefix).catch(() => {})
  }
}

function readDiskFolders(
  records: readonly ApplyJournalRecord[],
  mountedRoot: MountedRoot
): ReadonlySet<string> {
  const paths = records.flatMap(({ entry, temporary }) => [
    entry.path,
    ...("from" in entry ? [entry.from] : []),
    ...(temporary === undefined ? [] : [temporary])
  ])
  // A move from /a/x to /b/y gives the disk folders of /a and /b, each listed once however many
  // records name it.
  return new Set(
    paths.flatMap((path) => {
      const diskPath = toDiskPath(path, mountedRoot)
      return diskPath === null ? [] : [rulesOf(diskPath).dirname(diskPath)]
    })
  )
}

async function clearFolder(folder: string, prefix: string): Promise<void> {
  for (const name of await safeDisk.list(folder)) {
    // After the prefix only digits may follow: "3" matches, "3 copy" or nothing at all doesn't.
    if (!name.startsWith(prefix) || !/^\d+$/.test(name.slice(prefix.length))) continue
    const path = rulesOf(folder).join(folder, name)
    if ((await safeDisk.lstat(path))?.isFile === true) await safeDisk.removeFile(path)
  }
}
