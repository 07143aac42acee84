/** Where a table lies, in bytes from the start of the file. */
export interface FontTable {
  readonly offset: number
  readonly length: number
}

type FontTables = ReadonlyMap<string, FontTable>

const TRUE_TYPE = 0x00010000
const TRUE_TYPE_APPLE = 0x74727565

/** The tables of the font that starts at `base`, or null when it has no TrueType outlines. */
export function readTables(view: DataView, base: number): FontTables | null {
  if (base + 12 > view.byteLength) return null
  const version = view.getUint32(base)
  if (version !== TRUE_TYPE && version !== TRUE_TYPE_APPLE) return null
  const tables = new Map<string, FontTable>()
  const count = view.getUint16(base + 4)
  for (let i = 0; i < count; i++) {
    const record = base + 12 + i * 16
    if (record + 16 > view.byteLength) return null
    const offset = view.getUint32(record + 8)
    const length = view.getUint32(record + 12)
    if (offset + length <= view.byteLength) tables.set(readTag(view, record), { offset, length })
  }
  return tables
}

export function readTag(view: DataView, at: number): string {
  return String.fromCharCode(
    view.getUint8(at),
    view.getUint8(at + 1),
    view.getUint8(at + 2),
    view.getUint8(at + 3)
  )
}
