import type { SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { EntryState } from "../apply-records/index.ts"
import { PERMISSION_BITS, safeDisk } from "../disk-access/index.ts"
import { rulesOf } from "../mount-paths/index.ts"
import {
  hasNoSymlinkOnTheWay,
  isAsCutLeft,
  isSameTime,
  isUnchangedByCutStep
} from "./isAsCutLeft.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"

/** What the owner needs to put something into a folder. */
export const OWNER_ACCESS = 0o700

export async function recreateFolder(
  context: UndoContext,
  step: UndoStep,
  diskPath: string,
  state: EntryState,
  was: SeenEntry | undefined
): Promise<boolean> {
  const found = await safeDisk.lstat(diskPath)
  if (found !== null && !found.isDirectory) return false
  if (found !== null && isUnchangedByCutStep(context, step, found, was)) return true
  if (found !== null && !step.isResumed) return false
  if (!(await hasNoSymlinkOnTheWay(diskPath))) return false
  const open = state.mode | OWNER_ACCESS
  if (found === null) await safeDisk.createFolder(diskPath, open)
  // The process may take bits away from what it makes.
  await safeDisk.setMode(diskPath, open)
  await context.note(diskPath, { later: { mode: state.mode, times: state.times } })
  return true
}

export async function recreateSymlink(
  context: UndoContext,
  step: UndoStep,
  diskPath: string,
  state: EntryState,
  was: SeenEntry | undefined
): Promise<boolean> {
  const found = await safeDisk.lstat(diskPath)
  if (found !== null) {
    if (isUnchangedByCutStep(context, step, found, was)) return true
    const isBack =
      found.isSymbolicLink &&
      step.isResumed &&
      (await safeDisk.readLink(diskPath)) === state.linkTarget
    if (!isBack) return false
  } else {
    if (state.linkTarget === undefined || !(await hasNoSymlinkOnTheWay(diskPath))) return false
    await safeDisk.createSymlink(diskPath, state.linkTarget)
  }
  await safeDisk.setTimes(diskPath, state.times)
  await context.note(diskPath)
  return true
}

export async function restoreMetadata(
  context: UndoContext,
  step: UndoStep,
  diskPath: string,
  state: EntryState
): Promise<boolean> {
  const found = await safeDisk.lstat(diskPath)
  if (found === null || found.isSymbolicLink) return false
  if (isUnchangedByCutStep(context, step, found, undefined)) return true
  const isBack =
    step.isResumed && isSameTime(found.modifiedNs, BigInt(Math.round(state.times.mtimeMs * 1e6)))
  if (!isBack && !isAsCutLeft(context, found, diskPath, step.isCut)) return false
  if (!(await hasNoSymlinkOnTheWay(diskPath))) return false
  const { mode, times } = state
  if (found.isDirectory) {
    // What the apply has put into it has to come out first.
    await safeDisk.setMode(diskPath, mode | OWNER_ACCESS)
    await context.note(diskPath, { later: { mode, times } })
    return true
  }
  await safeDisk.setMode(diskPath, mode)
  await safeDisk.setTimes(diskPath, times)
  context.unsynced.add(diskPath)
  await context.note(diskPath)
  return true
}

/**
 * Opens the folder of an entry that the apply has closed for its owner, too. False when the apply had nothing to do
 * with it. It may be open: another record is on its way back from there.
 */
export async function openHolder(context: UndoContext, diskPath: string): Promise<boolean> {
  const holder = rulesOf(diskPath).dirname(diskPath)
  const found = await safeDisk.lstat(holder)
  if (found?.isDirectory !== true || !context.leftAt(holder)) return false
  if ((found.mode & OWNER_ACCESS) === OWNER_ACCESS) return true
  const mode = found.mode & PERMISSION_BITS
  await safeDisk.setMode(holder, mode | OWNER_ACCESS)
  await context.note(holder, {
    later: context.folderStates.get(found.identity) ?? { mode, times: found.times }
  })
  return true
}

/** When all is back: whatever comes into a folder changes its time, and a closed one takes nothing. */
export async function restoreFolderStates(context: UndoContext): Promise<void> {
  if (context.folderStates.size === 0) return
  const folders = context.standings.all().flatMap(({ path, entry }) => {
    const state = entry?.kind === "folder" ? context.folderStates.get(entry.identity) : undefined
    return state === undefined ? [] : [{ path, depth: path.split("/").length, state }]
  })
  for (const { path, state } of folders.toSorted((one, other) => other.depth - one.depth)) {
    const diskPath = context.toDisk(path)
    if ((await safeDisk.lstat(diskPath))?.isDirectory !== true) continue
    await safeDisk.setMode(diskPath, state.mode)
    await safeDisk.setTimes(diskPath, state.times)
  }
}
