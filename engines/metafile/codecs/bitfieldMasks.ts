/**
 * Tells where red, green and blue lie in a pixel, so that a reader can mask, shift and scale each
 * to 0..255. Compression 3 reads the masks from the file and other 16-bit pixels get 5-5-5; the
 * rest get zeros, which readTrueColor takes as plain bytes.
 */
const BI_BITFIELDS = 3

/** Where the channels of a pixel lie, and their largest value, never 0. */
export interface BitfieldMasks {
  readonly rMask: number
  readonly gMask: number
  readonly bMask: number
  readonly rShift: number
  readonly gShift: number
  readonly bShift: number
  readonly rMax: number
  readonly gMax: number
  readonly bMax: number
}

/** Null when the masks do not fit in the view. */
export function parseBitfieldMasks(
  view: DataView,
  bmiOffset: number,
  headerSize: number,
  compression: number,
  bitCount: number
): BitfieldMasks | null {
  if (compression === BI_BITFIELDS) {
    const at = bmiOffset + headerSize
    if (at + 12 > view.byteLength) return null
    return masksOf(
      view.getUint32(at, true),
      view.getUint32(at + 4, true),
      view.getUint32(at + 8, true)
    )
  }
  return bitCount === 16 ? masksOf(0x7c00, 0x03e0, 0x001f) : masksOf(0, 0, 0)
}

function masksOf(rMask: number, gMask: number, bMask: number): BitfieldMasks {
  const rShift = countTrailingZeros(rMask)
  const gShift = countTrailingZeros(gMask)
  const bShift = countTrailingZeros(bMask)
  return {
    rMask,
    gMask,
    bMask,
    rShift,
    gShift,
    bShift,
    rMax: rMask >>> rShift || 1,
    gMax: gMask >>> gShift || 1,
    bMax: bMask >>> bShift || 1
  }
}

function countTrailingZeros(mask: number): number {
  // `mask & -mask` keeps the lowest set bit: 0x03e0 leaves 0x20, whose clz32 is 26, so the shift
  // is 5.
  return mask === 0 ? 0 : 31 - Math.clz32(mask & -mask)
}
