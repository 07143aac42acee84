import { constants } from "node:fs"
import type { FileHandle } from "node:fs/promises"
import {
  copyBytes,
  type HandleStat,
  isAsSeen,
  PERMISSION_BITS,
  readErrorCode,
  safeDisk,
  toHandleStat,
  toSeenEntry
} from "../disk-access/index.ts"
import { rulesOf } from "../mount-paths/index.ts"
import { swapped } from "./swapped.ts"
import { insist, withEntryAside } from "./withEntryAside.ts"

/** Where a version goes, and the names beside it that may be needed on the way. */
export interface VersionTarget {
  readonly diskPath: string
  readonly stagePath: string
  readonly asidePath: string
  /** What stood there at the last look. */
  readonly checked: HandleStat | null
}

/** Why a file may not be written into, though it may be replaced. */
const NOT_WRITABLE = new Set(["EACCES", "EPERM", "ETXTBSY"])

/**
 * Writes a version into the file that stands there, which stays the same file for all who hold it. Whoever calls
 * has to sync it.
 */
export async function writeVersionInPlace(
  versionPath: string,
  target: VersionTarget & { readonly checked: HandleStat }
): Promise<void> {
  if (await writeIntoStanding(versionPath, target)) return
  // On a full disk, too: for the version itself there is room.
  await moveEntry(versionPath, { ...target, checked: await safeDisk.lstat(target.diskPath) })
}

/** False when the file does not take the version. */
async function writeIntoStanding(
  versionPath: string,
  { diskPath, checked }: { readonly diskPath: string; readonly checked: HandleStat }
): Promise<boolean> {
  const file = await openForWriting(diskPath)
  if (file === null) return false
  try {
    const opened = toHandleStat(await file.stat({ bigint: true }))
    if (!isAsSeen(opened, toSeenEntry(checked))) throw swapped(diskPath)
    if (!(await tryWriteInto(file, versionPath))) return false
    // Saved by a rename meanwhile, the name leads to another file.
    const standing = await safeDisk.lstat(diskPath)
    if (standing?.identity !== opened.identity) throw swapped(diskPath)
    return true
  } finally {
    await file.close()
  }
}

/**
 * Moves a version to its place, by the same rename by which it went: somebody else's file may be one that nobody
 * here can read. What stood there at the last look goes, and nothing else.
 */
export async function moveEntry(versionPath: string, target: VersionTarget): Promise<void> {
  try {
    await replace(versionPath, target)
  } catch (error) {
    if (readErrorCode(error) !== "EXDEV") throw error
    await moveAcross(versionPath, target)
  }
}

/** From another volume. */
async function moveAcross(versionPath: string, target: VersionTarget): Promise<void> {
  const { diskPath, stagePath } = target
  await removeIfThere(stagePath)
  try {
    await copyToStage(versionPath, stagePath)
    await replace(stagePath, target)
    // Its names have to be on disk before the version goes.
    await safeDisk.sync(rulesOf(diskPath).dirname(diskPath))
  } catch (error) {
    await insist(() => removeIfThere(stagePath))
    throw error
  }
  await safeDisk.removeFile(versionPath)
}

export async function removeIfThere(path: string): Promise<void> {
  try {
    await safeDisk.removeFile(path)
  } catch (error) {
    if (readErrorCode(error) !== "ENOENT") throw error
  }
}

async function openForWriting(diskPath: string): Promise<FileHandle | null> {
  try {
    return await safeDisk.open(diskPath, constants.O_WRONLY)
  } catch (error) {
    if (NOT_WRITABLE.has(readErrorCode(error) ?? "")) return null
    throw error
  }
}

async function tryWriteInto(file: FileHandle, versionPath: string): Promise<boolean> {
  try {
    await writeInto(file, versionPath)
    return true
  } catch {
    return false
  }
}

async function writeInto(target: FileHandle, versionPath: string): Promise<void> {
  const version = await safeDisk.open(versionPath, constants.O_RDONLY)
  try {
    const { mode, times, size } = toHandleStat(await version.stat({ bigint: true }))
    const { mode: currentMode } = toHandleStat(await target.stat({ bigint: true }))
    // A stop in the middle then leaves a beginning of the version, by which it is known again.
    await target.truncate(0)
    await copyBytes({ source: version, target, size })
    if (currentMode !== mode) await target.chmod(mode & PERMISSION_BITS)
    await target.utimes(times.atimeMs / 1000, times.mtimeMs / 1000).catch((error: unknown) => {
      // Who shares a file may write into it, and only its owner sets its times.
      if (readErrorCode(error) !== "EPERM") throw error
    })
  } finally {
    await version.close()
  }
}

async function copyToStage(versionPath: string, stagePath: string): Promise<void> {
  const version = await safeDisk.lstat(versionPath)
  if (version === null) throw swapped(versionPath)
  await safeDisk.copyFile(versionPath, stagePath)
  await safeDisk.setMode(stagePath, version.mode & PERMISSION_BITS)
  await safeDisk.setTimes(stagePath, version.times)
  await safeDisk.sync(stagePath)
}

async function replace(
  path: string,
  { diskPath, asidePath, checked }: VersionTarget
): Promise<void> {
  const land = async () => {
    try {
      await safeDisk.moveToFree(path, diskPath)
    } catch (error) {
      throw readErrorCode(error) === "EEXIST" ? swapped(diskPath) : error
    }
  }
  if (checked === null) {
    await land()
  } else {
    await withEntryAside({ diskPath, asidePath, checked }, land)
    await insist(() => safeDisk.removeFile(asidePath))
  }
}
