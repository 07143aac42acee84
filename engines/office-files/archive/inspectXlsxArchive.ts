import { toPartPath } from "../base/toPartPath.ts"
import { corruptArchive } from "./corruptArchive.ts"
import { findDirectory } from "./findDirectory.ts"
import { readExtraFields } from "./readExtraFields.ts"
import {
  type ArchiveLimits,
  type XlsxArchive,
  type XlsxArchiveEntry,
  XlsxArchiveLimitError
} from "./XlsxArchive.ts"

const ENTRY_SIGNATURE = 0x02014b50
const ENTRY_SIZE = 46
const LOCAL_SIGNATURE = 0x04034b50
const LOCAL_SIZE = 30
const IS_UTF8 = 2048
/** Encrypted, a patch for another file, or with masked headers. */
const UNREADABLE = 1 | 32 | 8192
/** The local header was written before the sizes were known; they follow the data. */
const HAS_SIZES_BEHIND = 8
const STORED = 0
const DEFLATED = 8
/** What the packing method can make of one byte at best. */
const MOST_PER_PACKED_BYTE = 1032

const strictUtf8 = new TextDecoder("utf-8", { fatal: true, ignoreBOM: true })

/**
 * Reads the directory of an archive and unpacks nothing. Throws an `XlsxRefusalError` for one that is damaged, or
 * that two readers could understand differently, and an `XlsxArchiveLimitError` for one above the limits.
 */
export function inspectXlsxArchive(bytes: Uint8Array, limits: ArchiveLimits = {}): XlsxArchive {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const directory = findDirectory(view, limits.trailingBytes ?? 0)
  const entries: XlsxArchiveEntry[] = []
  const packed: Extent[] = []
  const names = new Set<string>()
  let uncompressedBytes = 0
  let at = directory.start
  for (let index = 0; index < directory.entryCount; index++) {
    if (at + ENTRY_SIZE > directory.end || view.getUint32(at, true) !== ENTRY_SIGNATURE) {
      throw damagedDirectory()
    }
    const { entry, extent, next } = readEntry(bytes, view, at, directory.start)
    if (next > directory.end) throw damagedDirectory()
    const name = comparableName(entry.path)
    if (names.has(name)) throw corruptArchive(`XLSX archive has two parts named ${entry.path}.`)
    names.add(name)
    entries.push(entry)
    packed.push(extent)
    uncompressedBytes += entry.uncompressedSize
    at = next
  }
  // An entry more than the count says would be there for some readers only.
  if (at !== directory.end) throw damagedDirectory()
  checkOverlaps(packed)
  checkLimits(entries.length, uncompressedBytes, limits)
  return { bytes, entries, uncompressedBytes }
}

interface Extent {
  readonly path: string
  /** Of the header before the packed bytes. */
  readonly start: number
  readonly end: number
}

function readEntry(
  bytes: Uint8Array,
  view: DataView,
  at: number,
  directoryStart: number
): { readonly entry: XlsxArchiveEntry; readonly extent: Extent; readonly next: number } {
  const nameEnd = at + ENTRY_SIZE + view.getUint16(at + 28, true)
  const extraEnd = nameEnd + view.getUint16(at + 30, true)
  if (extraEnd > bytes.length) throw damagedDirectory()
  const flags = view.getUint16(at + 8, true)
  const name = bytes.subarray(at + ENTRY_SIZE, nameEnd)
  const path = decodeName(name, flags)
  const [uncompressedSize, compressedSize, header] = readExtraFields(
    viewOf(bytes, nameEnd, extraEnd),
    path,
    [view.getUint32(at + 24, true), view.getUint32(at + 20, true), view.getUint32(at + 42, true)]
  ) as readonly [number, number, number]
  const method = view.getUint16(at + 10, true)
  if (flags & UNREADABLE || (method !== STORED && method !== DEFLATED)) {
    throw corruptArchive(`XLSX ZIP entry ${path} is packed in a way that can't be read.`)
  }
  const isPossible =
    method === STORED
      ? uncompressedSize === compressedSize
      : uncompressedSize <= compressedSize * MOST_PER_PACKED_BYTE
  if (!isPossible) throw corruptArchive(`XLSX ZIP entry ${path} has an impossible size.`)

  const local = { name, path, method, uncompressedSize, compressedSize }
  const start = readLocalHeader(bytes, view, header, directoryStart, local)
  const end = start + compressedSize
  if (end > directoryStart) throw corruptArchive(`XLSX ZIP entry ${path} is cut off.`)
  return {
    entry: {
      path,
      uncompressedSize,
      compressedSize,
      isDeflated: method === DEFLATED,
      checksum: view.getUint32(at + 16, true),
      start
    },
    extent: { path, start: header, end },
    next: extraEnd + view.getUint16(at + 32, true)
  }
}

function decodeName(name: Uint8Array, flags: number): string {
  if (!(flags & IS_UTF8) && name.some((byte) => byte > 127)) {
    throw corruptArchive("XLSX archive contains a non-UTF-8 package part path.")
  }
  try {
    return strictUtf8.decode(name)
  } catch (cause) {
    throw corruptArchive("XLSX archive contains an invalid UTF-8 package part path.", cause)
  }
}

/** Some readers go by the header before the packed bytes, so it must say the same. Gives where those begin. */
function readLocalHeader(
  bytes: Uint8Array,
  view: DataView,
  at: number,
  directoryStart: number,
  entry: {
    readonly name: Uint8Array
    readonly path: string
    readonly method: number
    readonly uncompressedSize: number
    readonly compressedSize: number
  }
): number {
  const { name, path } = entry
  const differs = (): Error =>
    corruptArchive(`XLSX ZIP entry ${path} differs from what the directory says.`)
  const nameEnd = at + LOCAL_SIZE + name.length
  if (nameEnd > directoryStart || view.getUint32(at, true) !== LOCAL_SIGNATURE) throw differs()
  const extraEnd = nameEnd + view.getUint16(at + 28, true)
  if (
    view.getUint16(at + 26, true) !== name.length ||
    view.getUint16(at + 8, true) !== entry.method ||
    extraEnd > directoryStart ||
    name.some((byte, index) => byte !== bytes[at + LOCAL_SIZE + index])
  ) {
    throw differs()
  }
  const [uncompressedSize, compressedSize] = readExtraFields(
    viewOf(bytes, nameEnd, extraEnd),
    path,
    [view.getUint32(at + 22, true), view.getUint32(at + 18, true)]
  )
  const hasSizes = !(view.getUint16(at + 6, true) & HAS_SIZES_BEHIND)
  const isSame =
    uncompressedSize === entry.uncompressedSize && compressedSize === entry.compressedSize
  if (hasSizes && !isSame) throw differs()
  return extraEnd
}

const viewOf = (bytes: Uint8Array, start: number, end: number): DataView =>
  new DataView(bytes.buffer, bytes.byteOffset + start, end - start)

/** The names of parts are the same whatever the case of their letters. */
const comparableName = (path: string): string => toPartPath(path).toLowerCase()

/** A few packed bytes that belong to many entries would unpack to any size. */
function checkOverlaps(packed: readonly Extent[]): void {
  let end = 0
  for (const extent of packed.toSorted((one, other) => one.start - other.start)) {
    if (extent.start < end) {
      throw corruptArchive(`XLSX ZIP entry ${extent.path} shares its bytes with another one.`)
    }
    end = extent.end
  }
}

function checkLimits(
  entryCount: number,
  uncompressedBytes: number,
  { entries = Infinity, unpackedBytes = Infinity }: ArchiveLimits
): void {
  if (entryCount > entries) {
    throw new XlsxArchiveLimitError(
      "entries",
      `The archive has ${entryCount} entries, more than ${entries}.`
    )
  }
  if (uncompressedBytes > unpackedBytes) {
    throw new XlsxArchiveLimitError(
      "unpackedBytes",
      `The archive unpacks to ${uncompressedBytes} bytes, more than ${unpackedBytes}.`
    )
  }
}

const damagedDirectory = (): Error =>
  corruptArchive("XLSX archive has a damaged ZIP central directory.")
