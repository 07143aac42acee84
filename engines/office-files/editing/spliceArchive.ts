import { deflateSync } from "fflate"
import { continueChecksum } from "../archive/continueChecksum.ts"
import { toPartPath } from "../base/toPartPath.ts"
import { PackageError } from "../package/PackageError.ts"
import type { PartPath } from "../package/PackageGraph.ts"

const END_SIGNATURE = 0x06054b50
const ENTRY_SIGNATURE = 0x02014b50
const END_SIZE = 22
const ENTRY_SIZE = 46
const LONGEST_COMMENT = 65_535
/** Stands where the real number is in a record of 64 bits. */
const ELSEWHERE = 0xffff_ffff

/** One packed part, with both of its headers. */
interface PackedEntry {
  readonly name: PartPath
  readonly record: Uint8Array
  readonly packed: Uint8Array
}

export interface ArchiveChange {
  /** Parts that are new or have changed, by their paths. */
  readonly changed: ReadonlyMap<PartPath, Uint8Array>
  readonly removed: ReadonlySet<PartPath>
}

/**
 * The archive with some of its parts changed. All others are copied as they are packed, which takes a tenth of
 * the time of packing them anew. A changed part keeps its place: some readers want the content types first.
 */
export function spliceArchive(
  archive: Uint8Array,
  { changed, removed }: ArchiveChange
): Uint8Array<ArrayBuffer> {
  const fresh = new Map(Array.from(changed, ([path, bytes]) => [path, pack(path, bytes)]))
  const entries: PackedEntry[] = []
  for (const entry of readEntries(archive)) {
    if (removed.has(entry.name)) continue
    const changedEntry = fresh.get(entry.name)
    entries.push(changedEntry ?? entry)
    if (changedEntry) fresh.delete(entry.name)
  }
  return joinEntries([...entries, ...fresh.values()])
}

/** Pictures and films are packed as far as they go. */
const PACKED_ALREADY = /\.(?:png|jpe?g|gif|mp[34]|m4[av]|mov|wmv|zip|xlsx|docx|pptx)$/i

/** From here on a part is packed less tightly: it becomes a tenth larger, in less than half the time. */
const LARGE_PART = 1 << 20

const LOCAL_SIGNATURE = 0x04034b50
const LOCAL_SIZE = 30
const STORED = 0
/** By its number, and the version of readers that know it. */
const DEFLATED = 8
const VERSION = 20
/** The first day that the format knows. */
const NO_DATE = 0x21
const UTF8_NAME = 0x800

function pack(name: PartPath, bytes: Uint8Array): PackedEntry {
  const isStored = PACKED_ALREADY.test(name)
  const packed = isStored ? bytes : deflateSync(bytes, { level: bytes.length < LARGE_PART ? 6 : 2 })
  const path = new TextEncoder().encode(name)
  const local = new Uint8Array(LOCAL_SIZE + path.length + packed.length)
  const record = new Uint8Array(ENTRY_SIZE + path.length)
  const checksum = continueChecksum(0, bytes)
  /** Both headers have this in common, each from another place on. */
  const describe = (header: Uint8Array, start: number): void => {
    const view = new DataView(header.buffer)
    view.setUint16(start, VERSION, true)
    view.setUint16(start + 2, UTF8_NAME, true)
    view.setUint16(start + 4, isStored ? STORED : DEFLATED, true)
    view.setUint16(start + 8, NO_DATE, true)
    view.setUint32(start + 10, checksum, true)
    view.setUint32(start + 14, packed.length, true)
    view.setUint32(start + 18, bytes.length, true)
    view.setUint16(start + 22, path.length, true)
  }
  new DataView(local.buffer).setUint32(0, LOCAL_SIGNATURE, true)
  describe(local, 4)
  local.set(path, LOCAL_SIZE)
  local.set(packed, LOCAL_SIZE + path.length)
  new DataView(record.buffer).setUint32(0, ENTRY_SIGNATURE, true)
  new DataView(record.buffer).setUint16(4, VERSION, true)
  describe(record, 6)
  record.set(path, ENTRY_SIZE)
  return { name, record, packed: local }
}

function readEntries(archive: Uint8Array): PackedEntry[] {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.byteLength)
  const end = findEnd(view)
  const start = view.getUint32(end + 16, true)
  const count = view.getUint16(end + 10, true)
  if (start === ELSEWHERE || count === 0xffff) throw unknownForm()
  const records: { readonly name: PartPath; readonly record: Uint8Array; readonly from: number }[] =
    []
  let at = start
  for (let index = 0; index < count; index += 1) {
    if (at + ENTRY_SIZE > end || view.getUint32(at, true) !== ENTRY_SIGNATURE) throw unknownForm()
    const nameLength = view.getUint16(at + 28, true)
    const length =
      ENTRY_SIZE + nameLength + view.getUint16(at + 30, true) + view.getUint16(at + 32, true)
    const from = view.getUint32(at + 42, true)
    if (from >= start) throw unknownForm()
    const name = new TextDecoder().decode(
      archive.subarray(at + ENTRY_SIZE, at + ENTRY_SIZE + nameLength)
    )
    const record = archive.slice(at, at + length)
    records.push({ name: toPartPath(name), record, from })
    at += length
  }
  // What belongs to an entry ends where the next one begins.
  const starts = [...records.map(({ from }) => from), start].toSorted((one, other) => one - other)
  const ends = new Map(starts.map((from, place) => [from, starts[place + 1]!]))
  return records.map(({ name, record, from }) => ({
    name,
    record,
    packed: archive.subarray(from, ends.get(from))
  }))
}

function findEnd(view: DataView): number {
  const last = view.byteLength - END_SIZE
  for (let at = last; at >= Math.max(0, last - LONGEST_COMMENT); at -= 1) {
    if (view.getUint32(at, true) === END_SIGNATURE) return at
  }
  throw unknownForm()
}

const unknownForm = (): PackageError =>
  new PackageError("The archive has a form that can't be changed in place.")

function joinEntries(entries: readonly PackedEntry[]): Uint8Array<ArrayBuffer> {
  const packedSize = sizeOf(entries.map(({ packed }) => packed))
  const recordSize = sizeOf(entries.map(({ record }) => record))
  const archive = new Uint8Array(packedSize + recordSize + END_SIZE)
  const view = new DataView(archive.buffer)
  let at = 0
  let record = packedSize
  for (const entry of entries) {
    archive.set(entry.packed, at)
    archive.set(entry.record, record)
    view.setUint32(record + 42, at, true)
    at += entry.packed.length
    record += entry.record.length
  }
  view.setUint32(record, END_SIGNATURE, true)
  view.setUint16(record + 8, entries.length, true)
  view.setUint16(record + 10, entries.length, true)
  view.setUint32(record + 12, recordSize, true)
  view.setUint32(record + 16, packedSize, true)
  return archive
}

const sizeOf = (pieces: readonly Uint8Array[]): number =>
  pieces.reduce((sum, { length }) => sum + length, 0)
