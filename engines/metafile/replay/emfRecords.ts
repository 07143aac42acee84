import { EMR } from "./emfRecordTypes.ts"

/** The records of an EMF, each as a view of its own, up to its end or the first that does not fit. */
export function* emfRecords(view: DataView): Generator<DataView> {
  for (let at = 0; at + 8 <= view.byteLength;) {
    const size = view.getUint32(at + 4, true)
    if (size < 8 || at + size > view.byteLength) return
    yield new DataView(view.buffer, view.byteOffset + at, size)
    if (view.getUint32(at, true) === EMR.eof) return
    at += size
  }
}
