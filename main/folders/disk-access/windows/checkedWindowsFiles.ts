/*
 * Reads and writes files by disk path while making sure that the opened handle, the path and the
 * entry seen beforehand are one and the same file. Callers stat the entry first, open it, and
 * touch its bytes only after the identities have been compared. A write goes straight into a file
 * with a single name, but a file with several names is replaced by a new one assembled under a
 * temporary name. A mismatch ends in EACCES.
 */
import { randomBytes } from "node:crypto"
import { constants } from "node:fs"
import { type FileHandle, lstat, open, rename, unlink } from "node:fs/promises"
import { join } from "node:path"
import { TEMPORARY_NAME_MARK } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { rulesOf } from "../../mount-paths/index.ts"
import { copyBytes } from "../changes/copyBytes.ts"
import { codedError } from "../diskErrors.ts"
import { type HandleStat, PERMISSION_BITS, toHandleStat } from "../HandleStat.ts"

/** Opens the very file that was seen. By paths of the disk. */
export async function openCheckedWindowsFile(
  diskPath: string,
  flags: number,
  expected: Pick<HandleStat, "isFile" | "identity">
): Promise<FileHandle> {
  if (!expected.isFile) throw codedError("EACCES", `cannot open a non-file, '${diskPath}'`)
  const handle = await open(diskPath, flags)
  try {
    await requireSameFile(handle, diskPath, expected.identity)
    return handle
  } catch (error) {
    // The caller never gets this handle, so nobody else could close it.
    await handle.close()
    throw error
  }
}

export async function readWindowsFile(
  diskPath: string,
  { maxFileReadBytes }: { readonly maxFileReadBytes: number }
): Promise<Uint8Array> {
  const expected = await statEntry(diskPath)
  await using handle = await openCheckedWindowsFile(diskPath, constants.O_RDONLY, expected)
  // The size comes from the checked handle, not from the path. A file of exactly the limit is
  // still read.
  const { size } = await handle.stat()
  if (size > maxFileReadBytes) {
    throw codedError("EFBIG", `file too large, read '${diskPath}'`)
  }
  return await handle.readFile()
}

/** Makes the file when there is none. One with other names gets bytes of its own: the others keep theirs. */
export async function writeWindowsFile({
  diskPath,
  bytes,
  append
}: {
  readonly diskPath: string
  readonly bytes: Uint8Array
  readonly append: boolean
}): Promise<void> {
  const expected = await statEntry(diskPath).catch((error: NodeJS.ErrnoException) => {
    if (error.code === "ENOENT") return null
    throw error
  })
  if (expected === null) {
    // "wx" fails when another program has made the file since the look above, instead of writing
    // into it.
    await using created = await open(diskPath, "wx")
    const { identity } = toHandleStat(await created.stat({ bigint: true }))
    await requireSameFile(created, diskPath, identity)
    await created.writeFile(bytes)
    return
  }
  // No O_TRUNC here: it would empty the file during the open, before its identity is checked. The
  // truncation waits until after the check.
  const flags = constants.O_WRONLY | (append ? constants.O_APPEND : 0)
  const handle = await openCheckedWindowsFile(diskPath, flags, expected)
  try {
    if (expected.linkCount <= 1) {
      if (!append) await handle.truncate(0)
      await handle.writeFile(bytes)
      return
    }
  } finally {
    // This also runs before the replacement below, whose rename would otherwise meet a file that
    // is still held open here.
    await handle.close()
  }
  // For an append the old bytes are copied first: 10 bytes kept and 3 added make a new file of 13.
  // Otherwise null, and the new file holds the given bytes alone.
  await replaceFile(diskPath, bytes, append ? expected : null)
}

/** Assembled beside the file, so that it is whole at any moment. */
async function replaceFile(
  diskPath: string,
  bytes: Uint8Array,
  keptBefore: HandleStat | null
): Promise<void> {
  const folder = rulesOf(diskPath).dirname(diskPath)
  const temporary = join(folder, `${TEMPORARY_NAME_MARK} ${randomBytes(8).toString("hex")}`)
  const expected = await statEntry(diskPath)
  try {
    await fill()
    // Filling takes time, and the name may have gone to another file meanwhile. That one must not
    // be replaced.
    const now = await statEntry(diskPath)
    if (now.identity !== expected.identity) throw identityChanged(diskPath)
    await rename(temporary, diskPath)
  } catch (error) {
    // A failure to clean up is swallowed, so that the caller learns the first error.
    await unlink(temporary).catch(() => {})
    throw error
  }

  /** Closed before it takes the name: Windows moves no open file. */
  async function fill() {
    await using staged = await open(temporary, "wx", expected.mode & PERMISSION_BITS)
    if (keptBefore !== null) {
      // Checked against the look taken before the write began, so bytes of a file that has since
      // taken the name are not copied.
      await using source = await openCheckedWindowsFile(diskPath, constants.O_RDONLY, keptBefore)
      await copyBytes({ source, target: staged, size: keptBefore.size })
    }
    await staged.writeFile(bytes)
    // The bytes reach the disk before the rename, or a crash could leave the name on an incomplete
    // file.
    await staged.sync()
  }
}

async function requireSameFile(
  handle: FileHandle,
  diskPath: string,
  identity: string
): Promise<void> {
  const opened = toHandleStat(await handle.stat({ bigint: true }))
  const named = await statEntry(diskPath)
  // Two comparisons are needed: the handle shows what was opened, the path what stands there now.
  // A file swapped before the open fails the first, one swapped after it the second.
  const isSame =
    opened.isFile &&
    !named.isSymbolicLink &&
    opened.identity === identity &&
    named.identity === identity
  if (!isSame) throw identityChanged(diskPath)
}

async function statEntry(diskPath: string): Promise<HandleStat> {
  // lstat shows a link as itself instead of its target. Bigints keep file numbers exact above
  // 2^53, where two different ones could round to the same number.
  return toHandleStat(await lstat(diskPath, { bigint: true }))
}

function identityChanged(diskPath: string): Error {
  return codedError("EACCES", `file identity changed, '${diskPath}'`)
}
