import { dirname } from "node:path"
import type { SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { diskError, isAsSeen, readErrorCode, safeDisk, toSeenEntry } from "../disk-access/index.ts"

export interface KeptFile {
  readonly diskPath: string
  /** How the change set saw it. A file that is another by now stays where it is. */
  readonly seen?: SeenEntry
}

/**
 * Keeps a file as it is before its step. A deleted one is moved away where the volume allows it, so nothing
 * stands there afterwards; any other is copied. False when it was moved and could not be synced.
 */
export async function keepPreviousVersion({
  file,
  versionPath,
  isDeleted
}: {
  readonly file: KeptFile
  readonly versionPath: string
  readonly isDeleted: boolean
}): Promise<boolean> {
  if (isDeleted && (await moveAside(file, versionPath))) {
    return syncEntry(dirname(versionPath)).then(
      () => true,
      () => false
    )
  }
  await copyVersion(file, versionPath)
  return true
}

/** Until here the entry survives a power cut: a file's bytes, or the names in a folder. */
export function syncEntry(diskPath: string): Promise<void> {
  return safeDisk.sync(diskPath)
}

/** False when the versions lie on another volume. */
async function moveAside(file: KeptFile, versionPath: string): Promise<boolean> {
  const seen = file.seen ?? toSeenEntry(await readFileToKeep(file))
  try {
    const isTaken = await safeDisk.takeAside({ path: file.diskPath, aside: versionPath, seen })
    if (!isTaken) throw replaced(file.diskPath)
    return true
  } catch (error) {
    if (readErrorCode(error) === "EXDEV") return false
    throw error
  }
}

async function copyVersion(file: KeptFile, versionPath: string): Promise<void> {
  const before = await readFileToKeep(file)
  // Whoever changes such a file gives its name to a new one, and the undo brings the old one back.
  if (before.linkCount > 1 && (await addName(file.diskPath, versionPath))) return
  await safeDisk.copyFile(file.diskPath, versionPath)
  await safeDisk.setTimes(versionPath, before.times)
  await syncEntry(versionPath)
  // Saved in the middle, the copy is neither the old file nor the new one.
  if (!isAsSeen(await safeDisk.lstat(file.diskPath), toSeenEntry(before))) {
    throw replaced(file.diskPath)
  }
}

async function addName(diskPath: string, versionPath: string): Promise<boolean> {
  return safeDisk.link(diskPath, versionPath).then(
    () => true,
    () => false
  )
}

async function readFileToKeep({ diskPath, seen }: KeptFile) {
  const found = await safeDisk.lstat(diskPath)
  if (found === null) throw diskError("ENOENT", "no such file or directory, copyfile", diskPath)
  if (seen !== undefined && !isAsSeen(found, seen)) throw replaced(diskPath)
  return found
}

function replaced(diskPath: string): Error {
  return Object.assign(new Error("it was replaced while these changes were applied"), {
    path: diskPath
  })
}
