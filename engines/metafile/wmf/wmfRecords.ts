import { META } from "./wmfRecordTypes.ts"

export interface WmfRecord {
  readonly type: number
  /** Where its parameters begin and the record ends. */
  readonly dataOff: number
  readonly recEnd: number
}

/** The records of a WMF, up to its end or the first that does not fit. */
export function* wmfRecords(view: DataView, start: number): Generator<WmfRecord> {
  for (let at = start; at + 6 <= view.byteLength;) {
    const size = view.getUint32(at, true) * 2
    const type = view.getUint16(at + 4, true)
    if (size < 6 || at + size > view.byteLength || type === META.eof) return
    yield { type, dataOff: at + 6, recEnd: at + size }
    at += size
  }
}
