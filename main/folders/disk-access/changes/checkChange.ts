import { constants } from "node:fs"
import { posix } from "node:path"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { requireFolderDiskPath } from "../../mount-paths/index.ts"
import { diskError } from "../diskErrors.ts"
import { type HandleStat, toHandleStat } from "../HandleStat.ts"
import { safeDisk } from "../SafeDisk.ts"
import { refuseChange, toChangeError } from "./changeErrors.ts"

/** A file with other names is not changed in place but copied, so it can't be of any size. */
const MAX_COPIED_FILE_BYTES = 4 * 1024 ** 3

interface AskedChange {
  readonly diskRoot: MountedRoot
  /** A folder path. */
  readonly filePath: string
  /** What is about to be done, such as "write" or "rm". */
  readonly syscall: string
}

/** Tells before a call's changes are collected what the disk would refuse at the end. */
export async function checkChange(change: AskedChange): Promise<void> {
  const filePath = posix.resolve("/", change.filePath)
  const asked = { ...change, filePath }
  const parent = { ...asked, filePath: posix.dirname(filePath) }
  if (change.syscall !== "rm") {
    const isOfMetadata = change.syscall === "chmod" || change.syscall === "utimes"
    const stat = await (isOfMetadata ? checkOwner(asked) : checkFileWritable(asked))
    if (!stat.isFile || stat.linkCount <= 1) return
    if (change.syscall !== "write") checkCopySize(stat, filePath)
  }
  await checkFolderWritable(parent)
}

async function checkFileWritable({
  diskRoot,
  filePath,
  syscall
}: AskedChange): Promise<HandleStat> {
  const diskPath = requireFolderDiskPath(filePath, diskRoot)
  try {
    const handle = await safeDisk.open(diskPath, constants.O_WRONLY)
    try {
      return toHandleStat(await handle.stat({ bigint: true }))
    } finally {
      await handle.close()
    }
  } catch (error) {
    throw toChangeError({ error, filePath, syscall })
  }
}

/** Only an entry's owner may change its permissions and set its times. */
async function checkOwner({ diskRoot, filePath, syscall }: AskedChange): Promise<HandleStat> {
  const diskPath = requireFolderDiskPath(filePath, diskRoot)
  const stat = await safeDisk.lstat(diskPath).catch((error: unknown) => {
    throw toChangeError({ error, filePath, syscall })
  })
  if (stat === null) throw diskError("ENOENT", `no such file or directory, ${syscall}`, filePath)
  // Windows has no numbers for users.
  const user = process.geteuid?.()
  if (user !== undefined && user !== 0 && user !== stat.ownerId) throw refuseChange(filePath)
  return stat
}

async function checkFolderWritable({ diskRoot, filePath, syscall }: AskedChange): Promise<void> {
  try {
    await safeDisk.checkNamesWritable(requireFolderDiskPath(filePath, diskRoot))
  } catch (error) {
    throw toChangeError({ error, filePath, syscall })
  }
}

function checkCopySize({ size }: HandleStat, filePath: string): void {
  if (size <= MAX_COPIED_FILE_BYTES) return
  throw diskError(
    "EFBIG",
    "the file has other names and is too large to be copied for a change",
    filePath
  )
}
