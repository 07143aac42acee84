import type { FileHandle } from "node:fs/promises"
import type { FileMetadata } from "../DiskFolder.ts"
import { type HandleStat, PERMISSION_BITS, toHandleStat } from "../HandleStat.ts"

const COPY_CHUNK_BYTES = 1024 * 1024

/**
 * Makes a staged file a whole copy of another, ready to take its place. The staged handle is closed in
 * every case.
 */
export async function fillCopy({
  staged,
  source,
  original,
  metadata
}: {
  readonly staged: FileHandle
  readonly source: FileHandle
  /** How the existing file is. */
  readonly original: HandleStat
  /** What shall differ. */
  readonly metadata: FileMetadata
}): Promise<HandleStat> {
  try {
    await copyBytes({ source, target: staged, size: original.size })
    const { atimeMs, mtimeMs } = metadata.times ?? original.times
    await staged.chmod(metadata.mode ?? original.mode & PERMISSION_BITS)
    await staged.utimes(atimeMs / 1000, mtimeMs / 1000)
    return toHandleStat(await staged.stat({ bigint: true }))
  } finally {
    await staged.close()
  }
}

/** From the source's beginning to where the target stands. A source that shrinks meanwhile ends the copy. */
export async function copyBytes({
  source,
  target,
  size
}: {
  readonly source: FileHandle
  readonly target: FileHandle
  readonly size: number
}): Promise<void> {
  const buffer = Buffer.allocUnsafe(Math.min(COPY_CHUNK_BYTES, Math.max(size, 1)))
  let position = 0
  while (position < size) {
    const length = Math.min(buffer.length, size - position)
    const { bytesRead } = await source.read(buffer, 0, length, position)
    if (bytesRead === 0) return
    // The disk may take a part only, as when it is nearly full.
    for (let written = 0; written < bytesRead;) {
      written += (await target.write(buffer, written, bytesRead - written)).bytesWritten
    }
    position += bytesRead
  }
}
