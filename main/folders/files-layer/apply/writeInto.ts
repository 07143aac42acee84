import { constants, fstatSync, ftruncateSync, writeSync } from "node:fs"
import type { FileHandle } from "node:fs/promises"
import { posix } from "node:path"
import type { SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  type DiskFolder,
  type HandleStat,
  isAsSeen,
  PERMISSION_BITS,
  toHandleStat
} from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import { pickTemporaryName } from "./pickTemporaryName.ts"

/** Large enough to keep a disk busy, and the rest of the process waits for no more than one. */
const PIECE_BYTES = 1024 * 1024

interface NewBytes {
  readonly folder: DiskFolder
  readonly path: string
  readonly seen: SeenEntry
  readonly pieces: AsyncIterable<Uint8Array>
  readonly isAppended: boolean
  /** Called right before each change. */
  readonly begin: () => void
}

/**
 * Writes into a file that stands, which stays the same file for all who have it open. One that has other
 * names gets a file of its own: they may lie where nobody has allowed a change. Gives the file as it was left,
 * unless it is a new one.
 */
export async function writeInto(bytes: NewBytes): Promise<HandleStat | undefined> {
  const { folder, path, isAppended } = bytes
  const file = await folder.open(path, constants.O_WRONLY | (isAppended ? constants.O_APPEND : 0))
  let left: HandleStat
  try {
    const stat = readStat(file)
    if (stat.linkCount > 1) {
      await writeOwnFile(bytes, stat)
      return undefined
    }
    const size = await write(file, bytes, bytes.seen)
    left = { ...readStat(file), size }
  } finally {
    await file.close()
  }
  const standing = await readLeftFile(folder, path, left)
  // Saved by a rename meanwhile, the name leads to another file, and ours has none.
  if (standing === null) throw changedMeanwhile("it was replaced")
  return standing
}

/**
 * A file as it was written: whoever has saved it since has most likely changed its size. Its time is told anew, as
 * some servers set it when the file is closed. Null when another stands there.
 */
export async function readLeftFile(
  folder: DiskFolder,
  path: string,
  left: HandleStat
): Promise<HandleStat | null> {
  const standing = await folder.lstat(path)
  if (standing?.identity !== left.identity) return null
  return standing.size === left.size ? standing : left
}

export async function* inPieces(bytes: Uint8Array): AsyncGenerator<Uint8Array> {
  for (let start = 0; start < bytes.length; start += PIECE_BYTES) {
    yield bytes.subarray(start, start + PIECE_BYTES)
  }
}

/** A file of any size needs no more memory than one piece. */
export async function* readPieces(file: FileHandle): AsyncGenerator<Uint8Array> {
  const buffer = new Uint8Array(PIECE_BYTES)
  for (let position = 0; ;) {
    const { bytesRead } = await file.read(buffer, 0, buffer.length, position)
    if (bytesRead === 0) return
    position += bytesRead
    yield buffer.subarray(0, bytesRead)
  }
}

/** For a file with other names, which keep the old one. */
export async function replaceByOwnFile({
  folder,
  path,
  seen,
  fill
}: {
  readonly folder: DiskFolder
  readonly path: string
  readonly seen: SeenEntry
  /** Makes the new file. */
  readonly fill: (path: string) => Promise<void>
}): Promise<void> {
  const temporary = await pickTemporaryName({
    folder,
    inFolder: posix.join(LOCAL_MOUNT_PATH, posix.dirname(path)),
    name: posix.basename(path)
  })
  const own = toFolderPath(temporary)
  try {
    await fill(own)
    if (!isAsSeen(await folder.lstat(path), seen)) throw changedMeanwhile("it was replaced")
    await folder.rename(own, path)
  } catch (error) {
    await folder.removeFile(own).catch(() => {})
    throw error
  }
}

async function writeOwnFile(bytes: NewBytes, stat: HandleStat): Promise<void> {
  const { folder, path, seen, pieces, isAppended, begin } = bytes
  begin()
  await replaceByOwnFile({
    folder,
    path,
    seen,
    async fill(own) {
      if (isAppended) {
        await folder.copyFile(path, own)
        await folder.setMode(own, 0o600)
      } else {
        await (await folder.createFile(own, 0o600)).close()
      }
      const file = await folder.open(own, constants.O_WRONLY)
      try {
        await write(file, { pieces, isAppended, begin: () => {} }, null)
        await file.chmod(stat.mode & PERMISSION_BITS)
      } finally {
        await file.close()
      }
    }
  })
}

/** Gives the size of what it has written. Programs that watch the file may have added to it already. */
async function write(
  file: FileHandle,
  { pieces, isAppended, begin }: Pick<NewBytes, "pieces" | "isAppended" | "begin">,
  seen: SeenEntry | null
): Promise<number> {
  const waiting = pieces[Symbol.asyncIterator]()
  const first = await waiting.next()
  begin()
  // From the look to the first bytes in one breath: who saves in between would lose it.
  const stat = readStat(file)
  if (seen !== null && !isAsSeen(stat, seen)) throw changedMeanwhile("it was replaced")
  let position = isAppended ? stat.size : 0
  if (first.done !== true) {
    for (let rest = first.value; rest.length > 0;) {
      const written = writeSync(file.fd, rest, 0, rest.length, position)
      position += written
      rest = rest.subarray(written)
    }
  }
  if (position < stat.size) ftruncateSync(file.fd, position)
  if (first.done === true) return position
  for (let piece = await waiting.next(); piece.done !== true; piece = await waiting.next()) {
    for (let rest = piece.value; rest.length > 0;) {
      const { bytesWritten } = await file.write(rest, 0, rest.length, position)
      position += bytesWritten
      rest = rest.subarray(bytesWritten)
    }
  }
  return position
}

function readStat(file: FileHandle): HandleStat {
  return toHandleStat(fstatSync(file.fd, { bigint: true }))
}
