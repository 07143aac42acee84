import { join } from "node:path"
import type { SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { type HandleStat, PERMISSION_BITS, safeDisk } from "../disk-access/index.ts"
import { holdsBytesOf } from "../files-layer/index.ts"
import {
  hasNoSymlinkOnTheWay,
  isAsCutLeft,
  isOtherNewFile,
  isSameTime,
  isUnchangedByCutStep
} from "./isAsCutLeft.ts"
import { maySomebodyHaveSaved } from "./maySomebodyHaveSaved.ts"
import { putBeside } from "./putBeside.ts"
import { moveEntry, type VersionTarget, writeVersionInPlace } from "./putVersion.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"

/** A file that the step has changed. `was` is the file before. */
export async function putVersionBack(
  context: UndoContext,
  step: UndoStep,
  versionName: string,
  diskPath: string,
  was: SeenEntry | undefined
): Promise<boolean> {
  const versionPath = join(context.versionsFolder, versionName)
  const version = await safeDisk.lstat(versionPath)
  if (version === null) return isVersionUsed(step)
  let found = await safeDisk.lstat(diskPath)
  if (found !== null) {
    if (!found.isFile) return false
    if (found.identity === version.identity) return true
    if (isUnchangedByCutStep(context, step, found, was)) {
      await restoreRights(context, diskPath, { found, version })
      return true
    }
    const isSavedAnew =
      step.isCut && version.linkCount === 1 && isOtherNewFile(context, found, diskPath, was)
    const isOurs =
      isAsCutLeft(context, found, diskPath, step.isCut && !isSavedAnew) ||
      // Cut off in the middle of writing it back.
      (step.isResumed && (await holdsBytesOf(diskPath, versionPath, false)))
    if (!isOurs) return false
  }
  if (!(await hasNoSymlinkOnTheWay(diskPath))) return false
  if (found !== null && (await maySomebodyHaveSaved(context, step, diskPath, found))) {
    await putBeside(diskPath)
    found = null
  }
  const target = toTarget(context, step, diskPath)
  // A version with other names is the file itself, which was moved away. And a file that has got other names
  // since may have them where nothing is to change.
  const hasOtherNames = version.linkCount > 1 || (found !== null && found.linkCount > 1)
  if (context.isUndo && found !== null && !hasOtherNames) {
    await writeVersionInPlace(versionPath, { ...target, checked: found })
    context.unsynced.add(diskPath)
  } else {
    await moveEntry(versionPath, { ...target, checked: found })
  }
  await context.note(diskPath)
  return true
}

export async function restoreDeleted(
  context: UndoContext,
  step: UndoStep,
  versionName: string,
  diskPath: string,
  was: SeenEntry | undefined
): Promise<boolean> {
  const versionPath = join(context.versionsFolder, versionName)
  const version = await safeDisk.lstat(versionPath)
  if (version === null) return isVersionUsed(step)
  const found = await safeDisk.lstat(diskPath)
  if (found !== null) {
    const isBack =
      found.identity === version.identity ||
      isUnchangedByCutStep(context, step, found, was) ||
      (step.isResumed &&
        found.isFile &&
        isSameTime(found.modifiedNs, version.modifiedNs) &&
        (await holdsBytesOf(diskPath, versionPath, true)))
    if (isBack) await context.note(diskPath)
    return isBack
  }
  if (!(await hasNoSymlinkOnTheWay(diskPath))) return false
  await moveEntry(versionPath, { ...toTarget(context, step, diskPath), checked: null })
  await context.note(diskPath)
  return true
}

/** A step may have made a file writable, and come no further. */
async function restoreRights(
  context: UndoContext,
  diskPath: string,
  { found, version }: { readonly found: HandleStat; readonly version: HandleStat }
): Promise<void> {
  const lost = (found.mode ^ version.mode) & EVERYBODYS_RIGHTS
  if (lost === 0) return
  await safeDisk.setMode(diskPath, (found.mode ^ lost) & PERMISSION_BITS)
  context.unsynced.add(diskPath)
  await context.note(diskPath)
}
const EVERYBODYS_RIGHTS = 0o777

/** Moved back before the last stop, or not kept yet when the apply ended. Otherwise it is lost. */
function isVersionUsed({ isCut, isResumed }: UndoStep): boolean {
  return isCut || isResumed
}

export function toTarget(
  context: UndoContext,
  step: UndoStep,
  diskPath: string
): Omit<VersionTarget, "checked"> {
  return {
    diskPath,
    stagePath: context.toStagePath(diskPath, step),
    asidePath: context.toAsidePath(diskPath, step)
  }
}
