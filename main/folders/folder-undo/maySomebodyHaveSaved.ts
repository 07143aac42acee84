import { constants } from "node:fs"
import type { FileHandle } from "node:fs/promises"
import { join } from "node:path"
import { NEW_BYTES_PIECE, type NewBytes } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { digestPiece } from "../apply-records/index.ts"
import {
  type HandleStat,
  isMissing,
  readChunk,
  readErrorCode,
  safeDisk
} from "../disk-access/index.ts"
import { rulesOf } from "../mount-paths/index.ts"
import { isAsCutLeft } from "./isAsCutLeft.ts"
import type { UndoContext, UndoStep } from "./UndoContext.ts"

/**
 * Whether somebody may have saved what a cut step was writing. At the end of an apply the times don't tell: it may
 * have written a moment longer than it was known to be at work. What tells are the bytes, as far as they are those
 * of the step, or the ones from before.
 */
export async function maySomebodyHaveSaved(
  context: UndoContext,
  step: UndoStep,
  diskPath: string,
  found: HandleStat,
  /** Where a copy has its bytes from. */
  source = readSource(context, step)
): Promise<boolean> {
  const isToldByTime =
    !step.isCut ||
    found.changedNs <= context.aliveAtNs ||
    isAsCutLeft(context, found, diskPath, false)
  if (found.isFile) {
    return !isToldByTime && !(await holdsOnlyKnownBytes(context, step, diskPath, source))
  }
  if (!found.isDirectory || !step.isCut) return false
  const rules = rulesOf(diskPath)
  for (const name of await safeDisk.list(diskPath)) {
    const inner = rules.join(diskPath, name)
    const innerSource = source && rules.join(source, name)
    const stat = await safeDisk.lstat(inner)
    if (stat && (await maySomebodyHaveSaved(context, step, inner, stat, innerSource))) return true
  }
  return false
}

function readSource({ toDisk }: UndoContext, { record: { entry } }: UndoStep): string | undefined {
  return "from" in entry ? toDisk(entry.from) : undefined
}

/** A file may be new up to some place, and old behind it. */
async function holdsOnlyKnownBytes(
  { versionsFolder }: UndoContext,
  { record: { previousVersion, newBytes } }: UndoStep,
  diskPath: string,
  source: string | undefined
): Promise<boolean> {
  const version = previousVersion === undefined ? undefined : join(versionsFolder, previousVersion)
  const file = await openToCompare(diskPath)
  if (file === null) return false
  const others: FileHandle[] = []
  try {
    for (const path of [version, source]) {
      const other = path === undefined ? null : await openToCompare(path)
      if (other !== null) others.push(other)
    }
    const piece = Buffer.allocUnsafe(NEW_BYTES_PIECE)
    for (let position = 0; ;) {
      const length = toPieceLength(position, newBytes)
      const found = piece.subarray(0, await readChunk(file, piece.subarray(0, length), position))
      if (found.length === 0) return true
      const isKnown =
        isOfStep(found, position, newBytes) || (await isInOneOf(others, found, position))
      if (!isKnown) return false
      position += found.length
    }
  } finally {
    for (const handle of [file, ...others]) await handle.close()
  }
}

/** What was appended has pieces of its own. */
function toPieceLength(position: number, newBytes: NewBytes | undefined): number {
  const from = newBytes?.from ?? 0
  return position < from ? Math.min(from - position, NEW_BYTES_PIECE) : NEW_BYTES_PIECE
}

function isOfStep(found: Buffer, position: number, newBytes: NewBytes | undefined): boolean {
  const index = newBytes === undefined ? -1 : (position - newBytes.from) / NEW_BYTES_PIECE
  const digest = newBytes?.digests[index]
  if (digest === undefined) return false
  // Behind a whole piece of the step comes the part of one that it was cut off in.
  return digestPiece(found) === digest || (index > 0 && found.length < NEW_BYTES_PIECE)
}

async function isInOneOf(
  others: readonly FileHandle[],
  found: Buffer,
  position: number
): Promise<boolean> {
  const piece = Buffer.allocUnsafe(found.length)
  for (const other of others) {
    if ((await readChunk(other, piece, position)) === found.length && piece.equals(found)) {
      return true
    }
  }
  return false
}

/** Null for what is gone, and for what nobody may read: it tells nothing. */
async function openToCompare(diskPath: string): Promise<FileHandle | null> {
  try {
    return await safeDisk.open(diskPath, constants.O_RDONLY)
  } catch (error) {
    if (isMissing(error) || readErrorCode(error) === "EACCES") return null
    throw error
  }
}
