import { Inflate } from "fflate"
import { continueChecksum } from "./continueChecksum.ts"
import { corruptArchive } from "./corruptArchive.ts"
import type { XlsxArchive, XlsxArchiveEntry } from "./XlsxArchive.ts"

/** Even packed as well as can be, one step gives no more than 17 MB. */
const STEP = 16_384

/**
 * The unpacked bytes of an entry, piece by piece. `onCount` gets the number of bytes so far, before they are handed
 * on, and may throw. An entry that isn't what the archive says of it ends in a refusal. Whoever reads waits between
 * the pieces.
 */
export async function* openXlsxEntryStream(
  { bytes }: XlsxArchive,
  entry: XlsxArchiveEntry,
  onCount: (unpackedBytes: number) => void = () => {}
): AsyncGenerator<Uint8Array> {
  let count = 0
  let checksum = 0
  for (const chunk of entry.isDeflated ? inflate(bytes, entry) : slice(bytes, entry)) {
    count += chunk.length
    if (count > entry.uncompressedSize) throw damaged(entry)
    onCount(count)
    checksum = continueChecksum(checksum, chunk)
    yield chunk
  }
  if (count !== entry.uncompressedSize || checksum !== entry.checksum) throw damaged(entry)
}

function* slice(
  bytes: Uint8Array,
  { start, compressedSize }: XlsxArchiveEntry
): Generator<Uint8Array> {
  const end = start + compressedSize
  for (let at = start; at < end; at += STEP) yield bytes.subarray(at, Math.min(end, at + STEP))
}

function* inflate(bytes: Uint8Array, entry: XlsxArchiveEntry): Generator<Uint8Array> {
  const chunks: Uint8Array[] = []
  const inflater = new Inflate((chunk) => chunks.push(chunk))
  const end = entry.start + entry.compressedSize
  for (let at = entry.start; at < end; at += STEP) {
    const next = Math.min(end, at + STEP)
    try {
      inflater.push(bytes.subarray(at, next), next === end)
    } catch (cause) {
      throw damaged(entry, cause)
    }
    for (const chunk of chunks.splice(0)) if (chunk.length > 0) yield chunk
  }
}

const damaged = ({ path }: XlsxArchiveEntry, cause?: unknown): Error =>
  corruptArchive(`XLSX ZIP entry ${path} is damaged.`, cause)
