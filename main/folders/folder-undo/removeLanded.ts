/*
 * Takes what an apply has created off the disk again. True means that the step is dealt with,
 * false that an entry stays because it no longer passes as the apply's work. Files and copied
 * trees are checked, set aside, checked again and only then deleted with all they hold. A created
 * folder goes only when nobody else's entries are in it, so what the apply put there has to be
 * taken back before.
 */
import { type HandleStat, PERMISSION_BITS, readErrorCode, safeDisk } from "../disk-access/index.ts"
import { rulesOf } from "../mount-paths/index.ts"
import { hasNoSymlinkOnTheWay, isOlderThanApply, isTreeAsCutLeft } from "./isAsCutLeft.ts"
import { isOfFileManager } from "./isOfFileManager.ts"
import { maySomebodyHaveSaved } from "./maySomebodyHaveSaved.ts"
import { putBeside } from "./putBeside.ts"
import { swapped } from "./swapped.ts"
import { OWNER_ACCESS } from "./takeBackFolders.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"
import { withEntryAside } from "./withEntryAside.ts"

/** A file or folder that the step has made, with all that it holds. */
export async function removeLanded(
  context: UndoContext,
  step: UndoStep,
  diskPath: string
): Promise<boolean> {
  const found = await safeDisk.lstat(diskPath)
  if (found === null) return true
  // What is older than the apply can't come from a step that was cut off, so the step has made
  // nothing here and the entry stays.
  if (step.isCut && isOlderThanApply(context, found)) return true
  if (!(await isTreeAsCutLeft(context, diskPath, step.isCut))) return false
  if (!(await hasNoSymlinkOnTheWay(diskPath))) return false
  if (await maySomebodyHaveSaved(context, step, diskPath, found)) {
    await putBeside(diskPath)
    await context.note(diskPath)
    return true
  }
  const asidePath = context.toAsidePath(diskPath, step)
  await withEntryAside({ diskPath, asidePath, checked: found }, async () => {
    // Somebody may have been at it since the last look.
    const isOurs =
      !found.isDirectory || (await isTreeAsCutLeft(context, diskPath, step.isCut, asidePath))
    // The error passes through reverseRecord to reverseApply, which counts the step as failed and
    // not as kept.
    if (!isOurs) throw swapped(diskPath)
    await removeOwnTree(asidePath, found)
  })
  await context.note(diskPath)
  return true
}

/** A copied folder may be closed even for its owner. */
export async function removeOwnTree(path: string, found: HandleStat): Promise<void> {
  // A symlink is no directory to lstat, so the link itself goes and not what it points to.
  if (!found.isDirectory) return safeDisk.removeFile(path)
  if ((found.mode & OWNER_ACCESS) !== OWNER_ACCESS) {
    await safeDisk.setMode(path, (found.mode & PERMISSION_BITS) | OWNER_ACCESS)
  }
  for (const name of await safeDisk.list(path)) {
    const inner = rulesOf(path).join(path, name)
    const stat = await safeDisk.lstat(inner)
    if (stat !== null) await removeOwnTree(inner, stat)
  }
  return safeDisk.removeFolder(path)
}

export async function removeCreatedFolder(
  context: UndoContext,
  step: UndoStep,
  diskPath: string
): Promise<boolean> {
  const found = await safeDisk.lstat(diskPath)
  if (found === null) return true
  if (step.isCut && isOlderThanApply(context, found)) return true
  if (!found.isDirectory || !(await hasNoSymlinkOnTheWay(diskPath))) return false
  const names = await safeDisk.list(diskPath)
  // An empty list passes too. With a single name that isn't the file manager's, nothing is deleted
  // here, and removeFolder fails below with ENOTEMPTY, which gives false.
  if (names.every(isOfFileManager)) {
    for (const name of names) await safeDisk.removeFile(rulesOf(diskPath).join(diskPath, name))
  }
  try {
    await safeDisk.removeFolder(diskPath)
  } catch (error) {
    const code = readErrorCode(error)
    // Somebody has put something into it.
    if (code === "ENOTEMPTY" || code === "EEXIST") return false
    throw error
  }
  await context.note(diskPath)
  return true
}
