/*
 * Reads an undo folder and sorts the record folders in it by whether their change set can be read,
 * is absent or is damaged. Each folder with a fitting name lands in one of three lists, unless an
 * unexpected error ends the whole read.
 */
import { readdir } from "node:fs/promises"
import { join } from "node:path"
import {
  type AppliedChangeSet,
  APPLY_RECORDS_NAME_PATTERN
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { ApplyRecordsDamaged, isLandedWithoutChangeSet, readChangeSet } from "./changeSetFile.ts"

export interface FiledApply {
  readonly recordsFolder: string
  readonly changeSet: AppliedChangeSet
}

export interface UnfiledApply {
  readonly recordsFolder: string
  /** In milliseconds. */
  readonly preparedAt: number
}

export interface UndoFolderContent {
  /** The oldest first. */
  readonly filed: readonly FiledApply[]
  /** Under way, cut off, or on their way back. */
  readonly unfiled: readonly UnfiledApply[]
  /** Done and approved, with a change set that can't be read: nothing can be taken back, so all stays. */
  readonly damaged: readonly UnfiledApply[]
}

export async function readUndoFolder(undoFolder: string): Promise<UndoFolderContent> {
  const filed: FiledApply[] = []
  const unfiled: UnfiledApply[] = []
  const damaged: UnfiledApply[] = []
  for (const name of await listNames(undoFolder)) {
    if (!APPLY_RECORDS_NAME_PATTERN.test(name)) continue
    const recordsFolder = join(undoFolder, name)
    // parseInt reads the leading digits and stops at the first other character: "1700-x" gives
    // 1700.
    const apply = { recordsFolder, preparedAt: Number.parseInt(name, 10) }
    try {
      const changeSet = await readChangeSet(recordsFolder)
      // A missing change set does not yet say how far the apply got, so a second look decides
      // between damaged and unfiled.
      if (changeSet !== null) filed.push({ recordsFolder, changeSet })
      else if (await isLandedWithoutChangeSet(recordsFolder)) damaged.push(apply)
      else unfiled.push(apply)
    } catch (error) {
      // Only damage counts as a finding. Any other error is passed on, as a folder would otherwise
      // be missing from the lists without a sign.
      if (!(error instanceof ApplyRecordsDamaged)) throw error
      damaged.push(apply)
    }
  }
  // readdir promises no order, so the sorting is done here. The other two lists stay as they were
  // read.
  const byTime = filed.toSorted((one, other) => one.changeSet.appliedAt - other.changeSet.appliedAt)
  return { filed: byTime, unfiled, damaged }
}

async function listNames(undoFolder: string): Promise<readonly string[]> {
  try {
    return await readdir(undoFolder)
  } catch (error) {
    // A folder that does not exist counts as empty; other failures reach the caller.
    if (readErrorCode(error) === "ENOENT") return []
    throw error
  }
}
