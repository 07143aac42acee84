const CORE_HEADER = 12
const INFO_HEADER = 16

/** The pixels that the header of a device-independent bitmap declares; 0 when it runs past the end. */
export function dibPixels(view: DataView, at: number): number {
  if (at < 0 || at + CORE_HEADER > view.byteLength) return 0
  if (view.getUint32(at, true) === CORE_HEADER) {
    return view.getUint16(at + 4, true) * view.getUint16(at + 6, true)
  }
  if (at + INFO_HEADER > view.byteLength) return 0
  return Math.abs(view.getInt32(at + 4, true) * view.getInt32(at + 8, true))
}
