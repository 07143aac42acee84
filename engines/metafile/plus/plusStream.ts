import { EMR } from "../replay/emfRecordTypes.ts"

const SIGNATURE = 0x2b464d45 // "EMF+"
const DATA_OFFSET = 16
const HEADER_SIZE = 12

/** Where EMF+ records lie in a comment record, or null for a comment about something else. */
export function plusPayload(
  record: DataView
): { readonly start: number; readonly length: number } | null {
  if (record.byteLength < DATA_OFFSET || record.getUint32(0, true) !== EMR.comment) return null
  const dataSize = record.getUint32(8, true)
  if (dataSize <= 4 || record.getUint32(12, true) !== SIGNATURE) return null
  return { start: DATA_OFFSET, length: Math.min(dataSize - 4, record.byteLength - DATA_OFFSET) }
}

export interface PlusRecord {
  readonly type: number
  readonly flags: number
  readonly dataOff: number
  readonly dataSize: number
}

/** The EMF+ records of a payload, up to the first that does not fit. */
export function* plusRecords(view: DataView, start: number, length: number): Generator<PlusRecord> {
  const end = start + length
  for (let at = start; at + HEADER_SIZE <= end;) {
    const size = view.getUint32(at + 4, true)
    if (size < HEADER_SIZE || at + size > end) return
    yield {
      type: view.getUint16(at, true),
      flags: view.getUint16(at + 2, true),
      dataOff: at + HEADER_SIZE,
      dataSize: Math.min(view.getUint32(at + 8, true), size - HEADER_SIZE)
    }
    at += size
  }
}
