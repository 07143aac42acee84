import { findDirectory } from "./findDirectory.ts"
import { XlsxRefusalError } from "./XlsxRefusalError.ts"

export interface ArchiveEntry {
  readonly path: string
  /** As the archive declares it. */
  readonly uncompressedSize: number
}

const ENTRY_SIGNATURE = 0x02014b50
const ENTRY_SIZE = 46
const IS_UTF8 = 2048
const UNICODE_PATH = 0x7075
const LARGE_SIZES = 1
const SIZE_ELSEWHERE = 0xffffffff

const strictUtf8 = new TextDecoder("utf-8", { fatal: true, ignoreBOM: true })
const lenientUtf8 = new TextDecoder("utf-8", { ignoreBOM: true })

/** Reads the directory of an archive and unpacks nothing. Throws an `XlsxRefusalError` when it is damaged. */
export function inspectXlsxArchive(
  bytes: Uint8Array,
  { trailingBytes = 0 }: { readonly trailingBytes?: number } = {}
): {
  readonly entries: readonly ArchiveEntry[]
  readonly uncompressedBytes: number
} {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const { start, entryCount } = findDirectory(view, trailingBytes)
  const entries: ArchiveEntry[] = []
  let uncompressedBytes = 0
  let at = start
  for (let index = 0; index < entryCount; index++) {
    if (at + ENTRY_SIZE > bytes.length || view.getUint32(at, true) !== ENTRY_SIGNATURE) {
      throw corrupt("XLSX archive has a damaged ZIP central directory.")
    }
    const nameEnd = at + ENTRY_SIZE + view.getUint16(at + 28, true)
    const extraEnd = nameEnd + view.getUint16(at + 30, true)
    if (extraEnd > bytes.length) throw corrupt("XLSX archive has a damaged ZIP central directory.")
    const flags = view.getUint16(at + 8, true)
    const path = decodeName(bytes.subarray(at + ENTRY_SIZE, nameEnd), flags)
    const extra = new DataView(bytes.buffer, bytes.byteOffset + nameEnd, extraEnd - nameEnd)
    const declaredSize = view.getUint32(at + 24, true)
    const largeSize = readExtraFields(extra, path)
    const uncompressedSize =
      declaredSize === SIZE_ELSEWHERE ? (largeSize ?? declaredSize) : declaredSize
    entries.push({ path, uncompressedSize })
    uncompressedBytes += uncompressedSize
    at = extraEnd + view.getUint16(at + 32, true)
  }
  return { entries, uncompressedBytes }
}

function decodeName(name: Uint8Array, flags: number): string {
  if (!(flags & IS_UTF8) && name.some((byte) => byte > 127)) {
    throw corrupt("XLSX archive contains a non-UTF-8 package part path.")
  }
  try {
    return strictUtf8.decode(name)
  } catch {
    throw corrupt("XLSX archive contains an invalid UTF-8 package part path.")
  }
}

/** A second name must be the same, or two readers would find different parts. Answers a size too large for its own field. */
function readExtraFields(extra: DataView, path: string): number | undefined {
  let largeSize: number | undefined
  for (let at = 0; at < extra.byteLength;) {
    const end = at + 4 <= extra.byteLength ? at + 4 + extra.getUint16(at + 2, true) : Infinity
    if (end > extra.byteLength) throw corrupt("XLSX ZIP entry has a malformed extra field.")
    const id = extra.getUint16(at, true)
    if (id === LARGE_SIZES && end >= at + 12) largeSize = Number(extra.getBigUint64(at + 4, true))
    if (id === UNICODE_PATH && unicodePath(extra, at, end) !== path) {
      throw corrupt(`XLSX ZIP entry ${path} has a Unicode Path field naming another part.`)
    }
    at = end
  }
  return largeSize
}

/** After the head of the record come a version and a checksum. */
function unicodePath(extra: DataView, at: number, end: number): string | undefined {
  const start = at + 9
  if (start > end) return undefined
  return lenientUtf8.decode(new Uint8Array(extra.buffer, extra.byteOffset + start, end - start))
}

function corrupt(message: string): XlsxRefusalError {
  return new XlsxRefusalError("corrupt_archive", message)
}
