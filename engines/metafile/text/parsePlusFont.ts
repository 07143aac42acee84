/*
 * Reads two EMF+ objects, a font and a string format, from little-endian bytes into plain records.
 * Both give null when their fixed fields do not fit.
 */
import type { PlusFont, PlusStringFormat } from "../plus-objects/PlusFont.ts"

/** For fonts that leave it to the device. */
const DEFAULT_SIZE = 12
const LONGEST_NAME = 256

/** The font object of some bytes, or null. */
export function parseEmfPlusFontObject(
  view: DataView,
  dataOff: number,
  recDataSize: number
): PlusFont | null {
  if (recDataSize < 28) return null
  const given = view.getUint32(dataOff + 20, true)
  // The name starts 24 bytes in, so 40 bytes of data leave room for 8 units. A count beyond the
  // room becomes 0 and the family falls back to sans-serif, while a long name that fits is cut.
  const length = given <= (recDataSize - 24) >> 1 ? Math.min(given, LONGEST_NAME) : 0
  const codes = Array.from({ length }, (_, index) => view.getUint16(dataOff + 24 + index * 2, true))
  return {
    kind: "plus-font",
    emSize: view.getFloat32(dataOff + 4, true) || DEFAULT_SIZE,
    unit: view.getUint32(dataOff + 8, true),
    flags: view.getUint32(dataOff + 12, true),
    family: String.fromCharCode(...codes) || "sans-serif"
  }
}

export function parsePlusStringFormat(
  view: DataView,
  off: number,
  end: number
): PlusStringFormat | null {
  if (off + 60 > end) return null
  return {
    kind: "plus-string-format",
    flags: view.getUint32(off + 4, true),
    alignment: view.getUint32(off + 12, true),
    lineAlignment: view.getUint32(off + 16, true),
    leadingMargin: view.getFloat32(off + 36, true),
    trailingMargin: view.getFloat32(off + 40, true),
    trimming: view.getUint32(off + 48, true)
  }
}
