/** A pattern of one byte a pixel, 0 or 1, top row first. */
export interface MonoBits {
  readonly width: number
  readonly height: number
  readonly bits: Uint8Array
}

const LARGEST_SIDE = 256

/** A 1-bit bitmap as a pattern; null for any other, and for one too large to be a pattern. */
export function decodeMonoBits(
  view: DataView,
  bmiOffset: number,
  bitsOffset: number
): MonoBits | null {
  if (bmiOffset < 0 || bmiOffset + 16 > view.byteLength) return null
  const width = view.getInt32(bmiOffset + 4, true)
  const signedHeight = view.getInt32(bmiOffset + 8, true)
  const height = Math.abs(signedHeight)
  if (view.getUint16(bmiOffset + 14, true) !== 1) return null
  if (width < 1 || width > LARGEST_SIDE || height < 1 || height > LARGEST_SIDE) return null
  const stride = ((width + 31) >> 5) * 4
  if (bitsOffset < 0 || bitsOffset + stride * height > view.byteLength) return null
  const bits = new Uint8Array(width * height)
  for (let y = 0; y < height; y++) {
    const row = bitsOffset + stride * (signedHeight > 0 ? height - 1 - y : y)
    for (let x = 0; x < width; x++) {
      bits[y * width + x] = (view.getUint8(row + (x >> 3)) >> (7 - (x & 7))) & 1
    }
  }
  return { width, height, bits }
}
