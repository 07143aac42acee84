import { TEMPORARY_NAME_PATTERN } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { CHANGE_SET_ENTRY_TYPES } from "#shared/desktop/files-layer/ChangeSet.ts"
import { type HandleStat, safeDisk } from "../disk-access/index.ts"
import { rulesOf } from "../mount-paths/index.ts"
import { isSameEntry } from "./isAsCutLeft.ts"
import { removeIfThere } from "./putVersion.ts"
import { removeOwnTree } from "./removeLanded.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"

/** What these steps make beside an entry is a new file. Others put the entry itself aside. */
const MAKES_COPIES: ReadonlySet<string> = new Set([
  CHANGE_SET_ENTRY_TYPES.fileModified,
  CHANGE_SET_ENTRY_TYPES.metadataChanged,
  CHANGE_SET_ENTRY_TYPES.copied
])

/**
 * What a cut step has left beside an entry, under a name made of the entry's own. False when it can't go back,
 * because somebody has put another entry there.
 */
export async function clearLeftovers(
  context: UndoContext,
  step: UndoStep,
  diskPath: string
): Promise<boolean> {
  const rules = rulesOf(diskPath)
  const folder = rules.dirname(diskPath)
  if ((await safeDisk.lstat(folder))?.isDirectory !== true) return true
  for (const name of await safeDisk.list(folder)) {
    if (!isLeftoverOf(name, rules.basename(diskPath))) continue
    const leftover = rules.join(folder, name)
    // Steps of their own lead there and back.
    if (context.isTemporary(leftover)) continue
    const found = await safeDisk.lstat(leftover)
    if (found === null) continue
    const standing = await safeDisk.lstat(diskPath)
    if (standing === null) {
      await safeDisk.moveToFree(leftover, diskPath)
      continue
    }
    const isCopy =
      standing.identity === found.identity ||
      (MAKES_COPIES.has(step.record.entry.type) && found.changedNs <= context.cutAtNs)
    if (!isCopy) return false
    await removeOwnTree(leftover, found)
  }
  return true
}

/** The same for an undo that was stopped: its own names are known. */
export async function returnFromAside(
  context: UndoContext,
  step: UndoStep,
  diskPath: string
): Promise<void> {
  await removeIfThere(context.toStagePath(diskPath, step))
  const aside = context.toAsidePath(diskPath, step)
  const found = await safeDisk.lstat(aside)
  if (found === null) return
  const isOurs = isOurWork(context, step, diskPath, found)
  if ((await safeDisk.lstat(diskPath)) === null) {
    await safeDisk.moveToFree(aside, diskPath)
    // Its names have changed, and with them its time.
    if (isOurs) await context.note(diskPath)
  } else if (isOurs) {
    await removeOwnTree(aside, found)
  }
}

function isOurWork(
  context: UndoContext,
  step: UndoStep,
  diskPath: string,
  found: HandleStat
): boolean {
  const left = context.leftAt(diskPath)
  if (left && isSameEntry(found, left)) return true
  return step.isCut && found.modifiedNs <= context.cutAtNs
}

function isLeftoverOf(name: string, entryName: string): boolean {
  const token = TEMPORARY_NAME_PATTERN.exec(name)
  if (token === null) return false
  const [stem = "", end = ""] = name.split(token[0])
  if (stem !== "") return stem + end === entryName || `${stem}.${end}` === entryName
  // There was no room for a name this long.
  return Buffer.byteLength(entryName) > LONG_NAME_BYTES && entryName.endsWith(end)
}

/** With the mark and its token behind it, a longer one is too long for common volumes. */
const LONG_NAME_BYTES = 226
