/** Where a table lies, in bytes from the start of the file. */
export interface FontTable {
  /** Of its entry in the table directory. */
  readonly record: number
  readonly offset: number
  readonly length: number
}

export const HEADER_BYTES = 12
export const RECORD_BYTES = 16

export function viewOf(bytes: Uint8Array): DataView {
  return new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
}

/** Real fonts have some 30. */
const MOST_TABLES = 128

/** Whether all tables that the font names lie within the data. */
export function isWhole(view: DataView, start: number): boolean {
  const tables = readFontTables(view, start)
  return tables.size > 0 && tables.size === view.getUint16(start + 4)
}

/** The tables of the font that starts at `start`. Those that don't lie within the data are left out. */
export function readFontTables(view: DataView, start = 0): ReadonlyMap<string, FontTable> {
  const tables = new Map<string, FontTable>()
  if (start + HEADER_BYTES > view.byteLength) return tables
  const count = Math.min(view.getUint16(start + 4), MOST_TABLES)
  for (let i = 0; i < count; i++) {
    const record = start + HEADER_BYTES + i * RECORD_BYTES
    if (record + RECORD_BYTES > view.byteLength) break
    const offset = view.getUint32(record + 8)
    const length = view.getUint32(record + 12)
    const tag = readTag(view, record)
    if (offset + length <= view.byteLength && !tables.has(tag)) {
      tables.set(tag, { record, offset, length })
    }
  }
  return tables
}

export function readTag(view: DataView, at: number): string {
  const tag = view.getUint32(at)
  return String.fromCharCode(tag >>> 24, (tag >> 16) & 255, (tag >> 8) & 255, tag & 255)
}

export function writeTag(view: DataView, at: number, tag: string): void {
  for (let i = 0; i < 4; i++) view.setUint8(at + i, tag.charCodeAt(i))
}
