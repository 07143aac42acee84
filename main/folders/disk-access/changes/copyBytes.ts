import type { FileHandle } from "node:fs/promises"

const COPY_CHUNK_BYTES = 1024 * 1024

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
