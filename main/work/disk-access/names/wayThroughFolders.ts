/*
 * Looks for links on the way to an entry and tells whether one disk path lies within another. Both
 * walks go from the top down, one name at a time, with lstat, so that a link shows as itself and
 * not as what it leads to. One walk returns the first link, the other throws at it.
 */
import { lstat } from "node:fs/promises"
import { posix, sep } from "node:path"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { isCanonicalPathAtOrUnder, isWindowsDiskPath } from "../../mount-paths/index.ts"
import { readErrorCode } from "../diskErrors.ts"
import { type HandleStat, toHandleStat } from "../HandleStat.ts"
import type { SafeDisk } from "../SafeDisk.ts"

/** The first link on the way to a folder path, the path itself included. Null when there is none. */
export async function findSymbolicLink(
  folder: Pick<SafeDisk, "lstat">,
  folderPath: string
): Promise<string | null> {
  let path = "/"
  for (const name of folderPath.split("/").filter((part) => part !== "")) {
    path = posix.join(path, name)
    const stat = await folder.lstat(path)
    if (stat === null) return null
    if (stat.isSymbolicLink) return path
  }
  return null
}

/** Before a program copies an entry: it would follow links. Null when the entry is missing. */
export async function lstatInFolders({
  diskPath,
  folderPath
}: {
  readonly diskPath: string
  /** For the messages. */
  readonly folderPath: string
}): Promise<HandleStat | null> {
  // The entry's own name is left out, as it may be a link or missing. On POSIX, /a/b/c gives an
  // empty name, a and b, so /a and then /a/b are checked.
  const names = diskPath.split(sep).slice(0, -1)
  for (const index of names.keys()) {
    if (index === 0) continue
    const stat = await lstatForCopy(names.slice(0, index + 1).join(sep), folderPath)
    if (stat.isSymbolicLink) throw copyError("ELOOP", "a symbolic link is not followed", folderPath)
    if (!stat.isDirectory) throw copyError("ENOTDIR", "not a directory", folderPath)
  }
  try {
    return await lstatForCopy(diskPath, folderPath)
  } catch (error) {
    // Only the entry itself may be missing: a missing folder above it has already thrown ENOENT
    // from the loop.
    if (readErrorCode(error) === "ENOENT") return null
    throw error
  }
}

async function lstatForCopy(path: string, folderPath: string): Promise<HandleStat> {
  try {
    return toHandleStat(await lstat(path, { bigint: true }))
  } catch (error) {
    // Keeps the code, by which the caller tells a missing entry from other failures.
    throw copyError(readErrorCode(error) ?? "EIO", "the entry can't be read", folderPath)
  }
}

function copyError(code: string, reason: string, folderPath: string): Error {
  return Object.assign(new Error(`${code}: ${reason}, cp '${folderPath}'`), { code })
}

export function isAtOrUnderOnDisk(diskPath: string, folder: string): boolean {
  // One Windows path of the two is enough for the canonical comparison.
  return isWindowsDiskPath(diskPath) || isWindowsDiskPath(folder)
    ? isCanonicalPathAtOrUnder(diskPath, folder)
    : isInsideFolder(folder, diskPath)
}
