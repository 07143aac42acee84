/** A large object comes in several records. Here are the parts so far, and the number of the next object. */
export interface ContinuationAccumulator {
  bytes: Uint8Array<ArrayBuffer> | null
  filled: number
  next: number
  /** Bytes of the whole picture: no object in it is larger. */
  readonly limit: number
}

export interface AssembledObject {
  readonly view: DataView
  /** The object's type in the high byte, its id in the low one. */
  readonly flags: number
  readonly start: number
  readonly end: number
  /** Counts the objects of a picture. */
  readonly cacheKey: number
}

const CONTINUES = 0x8000

export function createContinuationAccumulator(limit: number): ContinuationAccumulator {
  return { bytes: null, filled: 0, next: 0, limit }
}

/** Takes the data of one object record and hands out the object when it is whole. */
export function feedEmfPlusObjectRecord(
  acc: ContinuationAccumulator,
  view: DataView,
  flags: number,
  dataOff: number,
  dataSize: number,
  visit: (object: AssembledObject) => void
): void {
  const id = flags & 0x7fff
  if (flags & CONTINUES) {
    if (dataSize < 4) return
    const total = view.getUint32(dataOff, true)
    if (!acc.bytes && total <= acc.limit) {
      acc.bytes = new Uint8Array(total)
      acc.filled = 0
    }
  } else if (!acc.bytes) {
    const end = dataOff + dataSize
    visit({ view, flags: id, start: dataOff, end, cacheKey: acc.next++ })
    return
  }
  // The last part has no mark of its own.
  append(acc, view, dataOff, dataSize)
  const { bytes } = acc
  if (!bytes || acc.filled < bytes.length) return
  acc.bytes = null
  const whole = new DataView(bytes.buffer)
  visit({ view: whole, flags: id, start: 0, end: bytes.length, cacheKey: acc.next++ })
}

/** Any part may begin with the size of the whole, which is no part of it. */
function append(
  acc: ContinuationAccumulator,
  view: DataView,
  dataOff: number,
  dataSize: number
): void {
  if (!acc.bytes) return
  const hasTotal = dataSize >= 4 && view.getUint32(dataOff, true) === acc.bytes.length
  const skipped = hasTotal ? 4 : 0
  const fits = Math.min(dataSize - skipped, acc.bytes.length - acc.filled)
  const start = view.byteOffset + dataOff + skipped
  acc.bytes.set(new Uint8Array(view.buffer, start, fits), acc.filled)
  acc.filled += fits
}
