import { join } from "node:path"
import type { ChangeSetEntryOf, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { FULL_FOLDING } from "#shared/desktop/files-layer/MountedRoot.ts"
import { type HandleStat, safeDisk } from "../disk-access/index.ts"
import { isSameName, rulesOf } from "../mount-paths/index.ts"
import {
  hasNoSymlinkOnTheWay,
  isAsCutLeft,
  isAsKept,
  isOlderThanApply,
  isSameFile,
  isSameTime
} from "./isAsCutLeft.ts"
import { moveEntry } from "./putVersion.ts"
import { removeLanded } from "./removeLanded.ts"
import { putVersionBack, toTarget } from "./takeBackFiles.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"
import { withEntryAside } from "./withEntryAside.ts"

/** A move or a copy. One that went through a temporary name has two steps, the second of them a move. */
export async function reverseReference(context: UndoContext, step: UndoStep): Promise<boolean> {
  const { entry, temporary, previousVersion } = step.record
  if (!("from" in entry)) return false
  const landing = context.toDisk(temporary ?? entry.path)
  if (entry.type === "moved" || context.temporaries.has(entry.from)) {
    return reverseMove(context, step, entry, landing)
  }
  return previousVersion === undefined
    ? removeLanded(context, step, landing)
    : putVersionBack(context, step, previousVersion, landing, entry.replaced)
}

async function reverseMove(
  context: UndoContext,
  step: UndoStep,
  entry: ChangeSetEntryOf<"moved" | "copied">,
  landing: string
): Promise<boolean> {
  const source = context.toDisk(entry.from)
  const { previousVersion } = step.record
  const versionPath =
    previousVersion === undefined ? null : join(context.versionsFolder, previousVersion)
  const version = versionPath === null ? null : await safeDisk.lstat(versionPath)
  if (versionPath !== null && version === null && !step.isCut && !step.isResumed) return false

  const landed = await safeDisk.lstat(landing)
  const standing = await safeDisk.lstat(source)
  const isRespelled = landed !== null && (await isOnlyRespelled(landing, source))
  // Some drivers number an entry anew for each spelling.
  const back = standing && isRespelled ? { ...standing, identity: landed.identity } : standing
  const isMoved = landed !== null && !isMoveOpen(context, step, entry, { landed, back, version })
  if (isMoved) {
    if (!(await moveBack(context, step, { entry, landing, landed, source, back }))) return false
  } else if (landed !== null && back !== null && step.isCut && entry.kind === "file") {
    // On its way to another volume, half a copy may stand there.
    const isReplaced = isAsKept(landed, entry.replaced)
    if (!isReplaced && !(await removeLanded(context, step, landing))) return false
  }
  if (versionPath === null || version === null) return true
  // Somebody was faster, and the replaced file has no place to go back to.
  if ((await safeDisk.lstat(landing)) !== null) return !isMoved
  await moveEntry(versionPath, { ...toTarget(context, step, landing), checked: null })
  await context.note(landing)
  return true
}

interface MovedEntry {
  readonly entry: ChangeSetEntryOf<"moved" | "copied">
  readonly landing: string
  readonly landed: HandleStat
  readonly source: string
  readonly back: HandleStat | null
}

async function moveBack(context: UndoContext, step: UndoStep, moved: MovedEntry): Promise<boolean> {
  const { entry, landing, landed, source, back } = moved
  if (back !== null) {
    if (back.identity !== landed.identity) return false
    // A move gives a file its new name before it takes the old one.
    if (await hasBothNames(landing, source, landed)) await safeDisk.removeFile(landing)
    else await safeDisk.rename(landing, source)
    await context.note(source, { from: landing })
    return true
  }
  const isOurs = isAsKept(landed, entry.was) || isAsCutLeft(context, landed, landing, step.isCut)
  if (!isOurs || !(await hasNoSymlinkOnTheWay(source))) return false
  const asidePath = context.toAsidePath(landing, step)
  await withEntryAside({ diskPath: landing, asidePath, checked: landed }, async () => {
    const target = { ...toTarget(context, step, source), checked: null }
    if (landed.isFile) await moveEntry(asidePath, target)
    else await safeDisk.moveToFree(asidePath, source)
  })
  await context.note(source, { from: landing })
  return true
}

/** The move was not made yet, or is taken back already: another entry stands at its end. */
function isMoveOpen(
  context: UndoContext,
  { isCut, isResumed }: UndoStep,
  { was }: MovedEntry["entry"],
  {
    landed,
    back,
    version
  }: {
    readonly landed: HandleStat
    readonly back: HandleStat | null
    readonly version: HandleStat | null
  }
): boolean {
  if (back?.identity === landed.identity) return false
  if (isResumed && back !== null && (version === null || version.identity === landed.identity)) {
    return true
  }
  if (!isCut) return false
  const hasNotLeft = back !== null && (was === undefined || isSameFile(back.identity, was.identity))
  return hasNotLeft || !isMovedEntry(context, landed, was)
}

/** On another volume it is a new file with the same bytes and time. */
function isMovedEntry(
  context: UndoContext,
  found: HandleStat,
  was: SeenEntry | undefined
): boolean {
  // A new name changes an entry's last time.
  if (was === undefined) return found.changedNs >= context.startedAtNs
  if (isSameFile(found.identity, was.identity)) return true
  return (
    found.isFile &&
    !isOlderThanApply(context, found) &&
    found.size === was.size &&
    isSameTime(found.modifiedNs, BigInt(was.modifiedNs ?? 0))
  )
}

async function hasBothNames(one: string, other: string, stat: HandleStat): Promise<boolean> {
  return !stat.isDirectory && stat.linkCount > 1 && !(await isOnlyRespelled(one, other))
}

/** Whether both paths are one name in two spellings, on a volume that takes them for the same. */
async function isOnlyRespelled(one: string, other: string): Promise<boolean> {
  const rules = rulesOf(one)
  const folder = rules.dirname(one)
  const names = [one, other].map((path) => rules.basename(path)) as [string, string]
  if (folder !== rules.dirname(other) || !isSameName(...names, FULL_FOLDING)) return false
  const listed = await safeDisk.list(folder)
  return !names.every((name) => listed.includes(name))
}
