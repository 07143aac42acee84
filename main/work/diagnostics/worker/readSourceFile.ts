import { constants } from "node:fs"
import { open, type FileHandle } from "node:fs/promises"
import { DiagnosticFileError } from "./DiagnosticFileError.ts"
import { inflateCompressedJson, MAX_INFLATED_BYTES } from "./inflateCompressedJson.ts"
import { readWholeLines } from "./readWholeLines.ts"
import { scrubLines } from "./scrubLines.ts"

export interface SourceFile {
  /** Inside the archive. */
  readonly path: string
  /** On the disk. */
  readonly file: string
  readonly plainSiblingExists: boolean
}

export interface ReadFile {
  readonly path: string
  /** Without its secrets, piece by piece. It fails with a `DiagnosticFileError`. */
  readonly content: AsyncIterable<string>
}

const CHUNK_BYTES = 32 * 1024
/** Neither follows a link nor waits for somebody to write into a pipe. Windows has none of the two. */
const OPEN_FLAGS = constants.O_RDONLY | (constants.O_NOFOLLOW ?? 0) | (constants.O_NONBLOCK ?? 0)

/** `leaveOut` hears of each part that does not get into the archive. */
export async function readSourceFile(
  { path, file, plainSiblingExists }: SourceFile,
  leaveOut: (what: string) => void
): Promise<ReadFile> {
  if (!path.endsWith(".gz")) {
    return { path, content: scrubLines(readWholeLines(readChunks(path, file), leaveOut), leaveOut) }
  }
  const chunks: Buffer[] = []
  // One that is larger as it is cannot become smaller.
  const most = plainSiblingExists ? 0 : MAX_INFLATED_BYTES
  for await (const chunk of readChunks(path, file, most)) chunks.push(chunk)
  const content = Buffer.concat(chunks)
  const inflated = await inflateCompressedJson({ path, content, plainSiblingExists })
  if ("skipped" in inflated) throw new DiagnosticFileError({ path, message: inflated.skipped })
  const lines = readWholeLines([inflated.content], leaveOut)
  return { path: inflated.path, content: scrubLines(lines, leaveOut) }
}

/** As long as the file is at this moment: a log may grow faster than it is read. */
async function* readChunks(path: string, file: string, most = Infinity): AsyncGenerator<Buffer> {
  let handle: FileHandle | undefined
  try {
    handle = await open(file, OPEN_FLAGS)
    const stats = await handle.stat()
    if (!stats.isFile()) throw new Error("Not a file")
    const end = Math.min(stats.size, most)
    for (let place = 0; place < end;) {
      const chunk = Buffer.allocUnsafe(Math.min(CHUNK_BYTES, end - place))
      const { bytesRead } = await handle.read(chunk, 0, chunk.length, place)
      if (bytesRead === 0) return
      place += bytesRead
      yield chunk.subarray(0, bytesRead)
    }
  } catch (cause) {
    throw new DiagnosticFileError({ path, message: "The file cannot be read", cause })
  } finally {
    await handle?.close()
  }
}
