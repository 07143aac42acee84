import { createHash } from "node:crypto"
import { constants, type BigIntStats } from "node:fs"
import { copyFile, open, rename, rm, stat, type FileHandle } from "node:fs/promises"
import { basename, dirname, join } from "node:path"

const UNFINISHED = ".oska-saving-"

/** Whether a file is one that is being saved, or was when the app was killed. */
export const isUnfinished = (name: string): boolean => name.startsWith(UNFINISHED)

/**
 * Puts new bytes in the place of a file at once: whenever the app is killed, the file is the old one or the new
 * one. Impossible where the new one would not have the same owner, rights and names.
 */
export async function replaceFile(
  path: string,
  before: BigIntStats,
  bytes: Buffer
): Promise<"replaced" | "changed" | "impossible"> {
  if (before.nlink !== 1n) return "impossible"
  // The next saving finds what a killed one has left.
  const id = createHash("sha256").update(basename(path)).digest("hex").slice(0, 12)
  const unfinished = join(dirname(path), UNFINISHED + id)
  try {
    await rm(unfinished, { force: true })
    // A copy has also those rights that can't be named here.
    await copyFile(path, unfinished, constants.COPYFILE_EXCL | constants.COPYFILE_FICLONE)
    await writeLike(before, unfinished, bytes)
    if (!isSame(before, await stat(path, { bigint: true }))) {
      await rm(unfinished, { force: true })
      return "changed"
    }
    await rename(unfinished, path)
    return "replaced"
  } catch {
    await rm(unfinished, { force: true }).catch(() => {})
    return "impossible"
  }
}

async function writeLike(
  { uid, gid, mode }: BigIntStats,
  path: string,
  bytes: Buffer
): Promise<void> {
  await using file = await open(path, constants.O_WRONLY | constants.O_NOFOLLOW)
  await writeBytes(file, bytes)
  const made = await file.stat({ bigint: true })
  if (made.uid !== uid || made.gid !== gid) await file.chown(Number(uid), Number(gid))
  await file.chmod(Number(mode) & 0o7777)
  await file.sync()
}

const isSame = (one: BigIntStats, other: BigIntStats): boolean =>
  one.ino === other.ino && one.size === other.size && one.mtimeNs === other.mtimeNs

export async function writeBytes(file: FileHandle, bytes: Buffer): Promise<void> {
  for (let from = 0; from < bytes.length;) {
    const { bytesWritten } = await file.write(bytes, from, bytes.length - from, from)
    from += bytesWritten
  }
  await file.truncate(bytes.length)
}
