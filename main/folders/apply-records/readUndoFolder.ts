/*
 * Sorts the applies recorded in an undo folder by whether their change set can be read. The
 * folder's names are filtered by pattern and read batch by batch; each read ends in a change set,
 * null or "damaged", and that result picks the list. A missing undo folder gives three empty
 * lists, while a disk error that isn't a damaged record fails the whole read.
 */
import { readdir } from "node:fs/promises"
import { join } from "node:path"
import {
  type AppliedChangeSet,
  APPLY_RECORDS_NAME_PATTERN
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { inBatches, readErrorCode } from "../disk-access/index.ts"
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
  const names = await listNames(undoFolder)
  const ours = names.filter((name) => APPLY_RECORDS_NAME_PATTERN.test(name))
  const filed: FiledApply[] = []
  const unfiled: UnfiledApply[] = []
  const damaged: UnfiledApply[] = []
  // Every call that ever changed something has left one.
  for (const some of inBatches(ours)) {
    const found = await Promise.all(some.map((name) => readApply(undoFolder, name)))
    for (const { changeSet, ...apply } of found) {
      if (changeSet === "damaged") damaged.push(apply)
      else if (changeSet === null) unfiled.push(apply)
      else filed.push({ recordsFolder: apply.recordsFolder, changeSet })
    }
  }
  // Only the filed ones are sorted, by the time in their change set and not by the one in their
  // name.
  const byTime = filed.toSorted((one, other) => one.changeSet.appliedAt - other.changeSet.appliedAt)
  return { filed: byTime, unfiled, damaged }
}

async function readApply(
  undoFolder: string,
  name: string
): Promise<UnfiledApply & { readonly changeSet: AppliedChangeSet | "damaged" | null }> {
  const recordsFolder = join(undoFolder, name)
  // Parsing stops at the hyphen, so "1700000000000-9f3c" gives 1700000000000.
  const apply = { recordsFolder, preparedAt: Number.parseInt(name, 10) }
  try {
    const changeSet = await readChangeSet(recordsFolder)
    // Null alone would count as unfiled, so a second look tells an apply that has landed from one
    // that hasn't. It is taken only when there is no change set.
    const isDamaged = changeSet === null && (await isLandedWithoutChangeSet(recordsFolder))
    return { ...apply, changeSet: isDamaged ? "damaged" : changeSet }
  } catch (error) {
    if (!(error instanceof ApplyRecordsDamaged)) throw error
    return { ...apply, changeSet: "damaged" }
  }
}

async function listNames(undoFolder: string): Promise<readonly string[]> {
  try {
    return await readdir(undoFolder)
  } catch (error) {
    if (readErrorCode(error) === "ENOENT") return []
    throw error
  }
}
