import { Zip, type ZipInputFile } from "fflate"
import { createReadStream } from "node:fs"
import { open } from "node:fs/promises"
import { join } from "node:path"
import { pipeline } from "node:stream/promises"
import { crc32, createDeflateRaw } from "node:zlib"

/** Puts staged files into one archive, piece by piece: logs may be larger than the memory. */
export async function writeArchive(
  stagingFolder: string,
  paths: readonly string[],
  archive: string
): Promise<void> {
  const file = await open(archive, "wx", 0o600)
  try {
    let pieces: Uint8Array[] = []
    const zip = new Zip((error, piece) => {
      if (error) throw error
      pieces.push(piece)
    })
    const flush = async (): Promise<void> => {
      const written = pieces
      pieces = []
      for (const piece of written) await file.writeFile(piece)
    }
    for (const path of paths) await add(zip, join(stagingFolder, path), path, flush)
    zip.end()
    await flush()
    await file.sync()
  } finally {
    await file.close()
  }
}

async function add(
  zip: Zip,
  file: string,
  path: string,
  flush: () => Promise<void>
): Promise<void> {
  const entry: ZipInputFile = { filename: path, size: 0, crc: 0, compression: 8 }
  zip.add(entry)
  await pipeline(
    createReadStream(file),
    async function* (chunks: AsyncIterable<Buffer>) {
      for await (const chunk of chunks) {
        entry.size += chunk.length
        entry.crc = crc32(chunk, entry.crc)
        yield chunk
      }
    },
    createDeflateRaw(),
    async (pieces: AsyncIterable<Buffer<ArrayBuffer>>) => {
      for await (const piece of pieces) {
        entry.ondata?.(null, piece, false)
        await flush()
      }
    }
  )
  entry.ondata?.(null, new Uint8Array(), true)
  await flush()
}
