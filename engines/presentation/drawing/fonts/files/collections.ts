import { HEADER_BYTES, isWhole, readFontTables, readTag, viewOf } from "./fontTables.ts"
import { padded, writeFontFile } from "./writeFontFile.ts"

/** The largest real collections have some 40. */
const MOST_MEMBERS = 256
/** Members share tables, and each copy has its own: real collections grow tenfold. */
const MOST_BYTES = 512 * 1024 * 1024

/** The fonts of a TrueType collection as files of their own. Damaged ones are left out. */
export function extractTtcFonts(data: ArrayBuffer | ArrayBufferView): readonly Uint8Array[] {
  const bytes = ArrayBuffer.isView(data)
    ? new Uint8Array(data.buffer, data.byteOffset, data.byteLength)
    : new Uint8Array(data)
  const view = viewOf(bytes)
  const fonts: Uint8Array[] = []
  let room = MOST_BYTES
  for (const offset of memberOffsets(view)) {
    const font = extractSingleFont(view, bytes, offset, room)
    if (!font) continue
    fonts.push(font)
    room -= font.length
  }
  return fonts
}

/** Where the members' table directories lie; none for what is no collection. */
export function memberOffsets(view: DataView): readonly number[] {
  if (view.byteLength < HEADER_BYTES || readTag(view, 0) !== "ttcf") return []
  const count = view.getUint32(8)
  if (HEADER_BYTES + count * 4 > view.byteLength) return []
  return Array.from({ length: Math.min(count, MOST_MEMBERS) }, (_, i) =>
    view.getUint32(HEADER_BYTES + i * 4)
  )
}

/** A member with copies of its tables, or null when one of them is missing or there is no room. */
export function extractSingleFont(
  view: DataView,
  bytes: Uint8Array,
  offset: number,
  room = MOST_BYTES
): Uint8Array<ArrayBuffer> | null {
  if (!isWhole(view, offset)) return null
  const tables = Array.from(readFontTables(view, offset), ([tag, table]) => ({
    tag,
    bytes: bytes.subarray(table.offset, table.offset + table.length),
    checkSum: view.getUint32(table.record + 4)
  }))
  const size = tables.reduce((sum, table) => sum + padded(table.bytes.length), 0)
  return size > room ? null : writeFontFile(view.getUint32(offset), tables)
}
