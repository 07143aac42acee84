import { HEADER_BYTES, RECORD_BYTES, viewOf, writeTag } from "./fontTables.ts"

export interface TableContent {
  readonly tag: string
  readonly bytes: Uint8Array
  readonly checkSum: number
}

/** A font file with these tables, one after the other in the order of their tags. */
export function writeFontFile(
  version: number,
  tables: readonly TableContent[]
): Uint8Array<ArrayBuffer> {
  let at = HEADER_BYTES + tables.length * RECORD_BYTES
  const font = new Uint8Array(tables.reduce((sum, { bytes }) => sum + padded(bytes.length), at))
  const view = viewOf(font)
  const power = Math.floor(Math.log2(Math.max(1, tables.length)))
  view.setUint32(0, version)
  view.setUint16(4, tables.length)
  view.setUint16(6, 2 ** power * RECORD_BYTES)
  view.setUint16(8, power)
  view.setUint16(10, (tables.length - 2 ** power) * RECORD_BYTES)
  for (const [i, { tag, bytes, checkSum }] of tables.entries()) {
    const record = HEADER_BYTES + i * RECORD_BYTES
    writeTag(view, record, tag)
    view.setUint32(record + 4, checkSum)
    view.setUint32(record + 8, at)
    view.setUint32(record + 12, bytes.length)
    font.set(bytes, at)
    at += padded(bytes.length)
  }
  return font
}

/** Each table starts at a whole 32-bit word. */
export function padded(length: number): number {
  return Math.ceil(length / 4) * 4
}
