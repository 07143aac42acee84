import type { LeftEntry } from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { type HandleStat, isAsSeen, kindOf, safeDisk } from "../disk-access/index.ts"
import { rulesOf } from "../mount-paths/index.ts"
import { isOfFileManager } from "./isOfFileManager.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"

/** Whether nobody but the apply, and this undo, has changed the entry. */
export function isAsCutLeft(
  context: UndoContext,
  found: HandleStat,
  diskPath: string,
  isCut: boolean
): boolean {
  const left = context.leftAt(diskPath)
  if (left && isSameEntry(found, left)) return true
  if (left && !context.isUndo && isSameFile(found.identity, left.identity)) {
    // A power cut takes the last bytes of what had landed. Whoever came later has left a later time, or more bytes
    // within the same tick of the clock.
    const isLonger = left.size !== undefined && found.size > left.size
    if (!isLonger && found.changedNs <= BigInt(left.changedNs)) return true
  }
  return isCut && found.changedNs <= context.cutAtNs
}

/** The same for all that a folder holds. */
export async function isTreeAsCutLeft(
  context: UndoContext,
  diskPath: string,
  isCut: boolean,
  /** Where it waits for this look, under a name of our own. */
  place = diskPath
): Promise<boolean> {
  const waiting = [{ diskPath, place }]
  for (const { diskPath, place } of waiting) {
    const found = await safeDisk.lstat(place)
    if (found === null) continue
    // Its new name has changed its time.
    const isTop = place === waiting[0]?.place && place !== diskPath
    if (!isTop && !isAsCutLeft(context, found, diskPath, isCut)) return false
    // Somebody has moved it into the half-made folder.
    const isUntold = context.leftAt(diskPath) === undefined
    if (isCut && isUntold && isOlderThanApply(context, found)) return false
    if (!found.isDirectory) continue
    const rules = rulesOf(diskPath)
    for (const name of await safeDisk.list(place)) {
      if (isOfFileManager(name)) continue
      waiting.push({ diskPath: rules.join(diskPath, name), place: rules.join(place, name) })
    }
  }
  return true
}

/**
 * A file that came back from an earlier undo may be another one on disk. Its size and its time to the
 * microsecond still tell it, unless the time is a round one that many files share.
 */
export function isSameEntry(found: HandleStat, left: LeftEntry): boolean {
  if (kindOf(found) !== left.kind) return false
  if (left.kind === "folder") return true
  if (left.kind !== "file") return isSameFile(found.identity, left.identity)
  const modifiedNs = BigInt(left.modifiedNs ?? 0)
  return (
    found.size === left.size &&
    isSameTime(found.modifiedNs, modifiedNs) &&
    (isSameFile(found.identity, left.identity) || modifiedNs % 1_000_000_000n !== 0n)
  )
}

/** Whether an entry is as it was when it was written down, perhaps before the last restart. */
export function isAsKept(found: HandleStat, seen: SeenEntry | undefined): boolean {
  return (
    seen !== undefined &&
    isAsSeen({ ...found, identity: seen.identity }, seen) &&
    isSameFile(found.identity, seen.identity)
  )
}

/** With each start of the machine a volume may get another number. */
export function isSameFile(one: string, other: string): boolean {
  return toFileNumber(one) === toFileNumber(other)
}

export function toFileNumber(identity: string): string {
  return identity.replace(/^real:\d+:/, "")
}

/** Times that were set come back a little rounded: to set them, they pass through a number. */
export function isSameTime(one: bigint, other: bigint): boolean {
  const difference = one - other
  return difference < 1000n && difference > -1000n
}

/** Whether a cut step had not come to the entry yet. `was` is how the call saw it. */
export function isUnchangedByCutStep(
  context: UndoContext,
  step: UndoStep,
  found: HandleStat,
  was: SeenEntry | undefined
): boolean {
  if (!step.isCut) return false
  return found.changedNs < context.startedAtNs || isAsKept(found, was)
}

/** Whether a cut step has not made anything yet: what stands there is older. */
export function isOlderThanApply(context: UndoContext, found: HandleStat): boolean {
  return (isMadeTimeTold(found) ? found.madeNs : found.changedNs) < context.startedAtNs
}

/**
 * Whether somebody has saved a new file over the one that a step was writing into. The number alone does not
 * tell: some volumes give new ones each time that they are plugged in.
 */
export function isOtherNewFile(
  context: UndoContext,
  found: HandleStat,
  diskPath: string,
  was: SeenEntry | undefined
): boolean {
  const before = context.leftAt(diskPath) ?? was
  return (
    before !== undefined &&
    !isSameFile(found.identity, before.identity) &&
    isMadeTimeTold(found) &&
    found.madeNs >= context.startedAtNs
  )
}

/** On macOS a file that gets an old time seems to be as old. */
function isMadeTimeTold(found: HandleStat): boolean {
  return found.madeNs > 0n && process.platform !== "darwin"
}

/** Every folder down to the entry is there, and is no link. */
export async function hasNoSymlinkOnTheWay(diskPath: string): Promise<boolean> {
  try {
    return (await safeDisk.lstat(rulesOf(diskPath).dirname(diskPath)))?.isDirectory === true
  } catch {
    return false
  }
}
