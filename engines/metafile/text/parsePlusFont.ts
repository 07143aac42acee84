import type { PlusFont, PlusStringFormat } from "./PlusFont.ts"

/** The font object of some bytes, or null. */
export function parseEmfPlusFontObject(
  view: DataView,
  dataOff: number,
  recDataSize: number
): PlusFont | null {
  if (recDataSize < 28) return null
  const length = Math.min(view.getUint32(dataOff + 20, true), (recDataSize - 24) >> 1, 256)
  const codes = Array.from({ length }, (_, index) => view.getUint16(dataOff + 24 + index * 2, true))
  return {
    kind: "plus-font",
    emSize: view.getFloat32(dataOff + 4, true),
    unit: view.getUint32(dataOff + 8, true),
    flags: view.getUint32(dataOff + 12, true),
    family: String.fromCharCode(...codes)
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
