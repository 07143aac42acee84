import type { FileHandle } from "node:fs/promises"

/** Less than a whole chunk only at the file's end: some volumes give less than was asked for. */
export async function readChunk(
  file: FileHandle,
  chunk: Buffer,
  position: number
): Promise<number> {
  let length = 0
  while (length < chunk.length) {
    const { bytesRead } = await file.read(chunk, length, chunk.length - length, position + length)
    if (bytesRead === 0) break
    length += bytesRead
  }
  return length
}
