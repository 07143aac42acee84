import type { NamedFile, ReadPart } from "./LargeFiles.ts"

const NEWLINE = 10
/** Short enough that a search in one lets others have their turn. */
const PIECE_BYTES = 2 * 1024 * 1024

/** The bytes of a file, cut between its lines. */
export async function* readLinePieces(
  { path, size }: NamedFile,
  readPart: ReadPart
): AsyncGenerator<Uint8Array> {
  let length = PIECE_BYTES
  for (let start = 0; start < size;) {
    const piece = await readPart(path, { start, end: start + length })
    if (piece.length === 0) return
    const isLast = start + piece.length >= size
    const end = isLast ? piece.length : piece.lastIndexOf(NEWLINE) + 1
    if (end > 0) {
      yield piece.subarray(0, end)
      start += end
      length = PIECE_BYTES
    } else {
      // The files refuse what is too much.
      length *= 2
    }
  }
}
