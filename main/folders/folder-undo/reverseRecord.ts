/*
 * Takes one record of the journal back. What a stopped run has left aside is returned first, then
 * the leftovers of a cut step are cleared, and only then does the type of the entry choose the
 * function that does the work. When access is denied, the folders that hold the paths are opened
 * and the reversal runs once more.
 */
import type { ApplyJournalRecord } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { CHANGE_SET_ENTRY_TYPES } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { EntryState } from "../apply-records/index.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { clearLeftovers, returnFromAside } from "./clearLeftovers.ts"
import { removeCreatedFolder, removeLanded } from "./removeLanded.ts"
import { reverseReference } from "./reverseReference.ts"
import { putVersionBack, restoreDeleted } from "./takeBackFiles.ts"
import { openHolder, recreateFolder, recreateSymlink, restoreMetadata } from "./takeBackFolders.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"

/** True when nothing of the step is left; false when somebody has changed it since, and it stays. */
export async function reverseRecord(context: UndoContext, step: UndoStep): Promise<boolean> {
  const paths = readDiskPaths(context, step.record)
  try {
    if (step.isResumed) for (const path of paths) await returnFromAside(context, step, path)
    if (step.isCut) {
      for (const path of paths) if (!(await clearLeftovers(context, step, path))) return false
    }
    // Awaited here, or a rejection would get past the catch below.
    return await reverse(context, step)
  } catch (error) {
    const code = readErrorCode(error)
    // Where a folder was, a link leads elsewhere by now.
    if (code === "ELOOP" || code === "ENOTDIR") return false
    if (code !== "EACCES" && code !== "EPERM") throw error
    let isOpened = false
    // openHolder stands on the left of the ||, so that it runs for both paths of a move even when
    // the first one has opened something.
    for (const path of paths) isOpened = (await openHolder(context, path)) || isOpened
    if (!isOpened) throw error
    return reverse(context, step)
  }
}

/** Where the entry stands, or stood, because of the step. */
export function readDiskPaths(
  context: Pick<UndoContext, "toDisk" | "temporaries">,
  { entry, temporary }: ApplyJournalRecord
): readonly string[] {
  // A move from a.txt to b.txt gives [b.txt, a.txt], a plain copy just [b.txt], as its source is
  // not where the step landed. A temporary name takes the place of b.txt. The first path is the
  // one that reverseApply reports.
  const isMove = "from" in entry && (entry.type === "moved" || context.temporaries.has(entry.from))
  return [temporary ?? entry.path, ...(isMove ? [entry.from] : [])].map(context.toDisk)
}

async function reverse(context: UndoContext, step: UndoStep): Promise<boolean> {
  const { entry, previousVersion } = step.record
  if ("from" in entry) return reverseReference(context, step)
  const diskPath = context.toDisk(entry.path)
  const state = readState(step.record)
  switch (entry.type) {
    case CHANGE_SET_ENTRY_TYPES.fileCreated:
      return removeLanded(context, step, diskPath)
    case CHANGE_SET_ENTRY_TYPES.fileModified:
      // No old version was recorded. A cut step counts as reversed all the same; after a finished
      // one the old bytes are missing, and false reports the file as kept.
      if (previousVersion === undefined) return step.isCut
      return putVersionBack(context, step, previousVersion, diskPath, entry.was)
    case CHANGE_SET_ENTRY_TYPES.fileDeleted:
      if (previousVersion === undefined) return step.isCut
      return restoreDeleted(context, step, previousVersion, diskPath, entry.was)
    case CHANGE_SET_ENTRY_TYPES.folderCreated:
      return removeCreatedFolder(context, step, diskPath)
    case CHANGE_SET_ENTRY_TYPES.folderRemoved:
      return state === null || recreateFolder(context, step, diskPath, state, entry.was)
    case CHANGE_SET_ENTRY_TYPES.entryRemoved:
      if (previousVersion !== undefined) {
        return restoreDeleted(context, step, previousVersion, diskPath, entry.was)
      }
      // A pipe or a socket can't be made again, and nothing was in it.
      if (entry.kind === "special") return true
      return state === null || recreateSymlink(context, step, diskPath, state, entry.was)
    case CHANGE_SET_ENTRY_TYPES.metadataChanged:
      return state === null || restoreMetadata(context, step, diskPath, state)
    // In a roll-back this ends in false, so the record counts as kept and rollBack leaves the
    // records folder standing.
    case CHANGE_SET_ENTRY_TYPES.trashed:
  }
  // It lies in the Trash, from where only the user takes it back.
  return context.isUndo
}

function readState({ mode, times, linkTarget }: ApplyJournalRecord): EntryState | null {
  if (mode === undefined || times === undefined) return null
  return { mode, times, ...(linkTarget !== undefined && { linkTarget }) }
}
