/*
 * Compares two files on disk in step, one chunk of each at a time, so that neither has to fit into
 * memory.
 */
import { constants } from "node:fs"
import type { FileHandle } from "node:fs/promises"
import { readChunk, safeDisk } from "../../disk-access/index.ts"

const CHUNK_BYTES = 1024 * 1024

/** Whether the other file begins with this one's bytes or, as a whole, has no others. */
export async function holdsBytesOf(
  path: string,
  other: string,
  isWhole: boolean
): Promise<boolean> {
  const file = await safeDisk.open(path, constants.O_RDONLY)
  try {
    const otherFile = await safeDisk.open(other, constants.O_RDONLY)
    try {
      // Files of different sizes can't be equal, so nothing is read. With equal sizes, a match up
      // to this file's end covers the other one too.
      if (isWhole && (await file.stat()).size !== (await otherFile.stat()).size) return false
      return await beginsWith(otherFile, file)
    } finally {
      await otherFile.close()
    }
  } finally {
    await file.close()
  }
}

async function beginsWith(file: FileHandle, beginning: FileHandle): Promise<boolean> {
  const chunk = Buffer.allocUnsafe(CHUNK_BYTES)
  const otherChunk = Buffer.allocUnsafe(CHUNK_BYTES)
  for (let position = 0; ;) {
    const length = await readChunk(beginning, chunk, position)
    // The beginning has run out without a difference. An empty one matches at once.
    if (length === 0) return true
    const expected = chunk.subarray(0, length)
    // Asks for no more than the beginning gave. If the other file ends sooner, this part is
    // shorter and equals fails.
    const found = otherChunk.subarray(
      0,
      await readChunk(file, otherChunk.subarray(0, length), position)
    )
    if (!expected.equals(found)) return false
    position += length
  }
}
