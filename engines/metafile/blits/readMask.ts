/*
 * Unpacks the one-bit bitmap of a record into one byte of 0 or 1 for each pixel, top row first,
 * and returns null before it allocates anything when the bitmap can't be used.
 */
import type { MonoBits } from "../codecs/decodeMonoBits.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

const LARGEST_SIDE = 16_384

/** A mask of one bit a pixel, or null. Offsets count from `offset`, where the record begins. */
export function readMask(
  { view, budget }: ReplayContext,
  offset: number,
  offBmi: number,
  cbBmi: number,
  offBits: number,
  cbBits: number
): MonoBits | null {
  const bmi = offset + offBmi
  if (!offBmi || !cbBmi || !offBits || !cbBits || bmi + 16 > view.byteLength) return null
  const width = view.getInt32(bmi + 4, true)
  const tall = view.getInt32(bmi + 8, true)
  const height = Math.abs(tall)
  if (view.getUint16(bmi + 14, true) !== 1) return null
  if (width < 1 || width > LARGEST_SIDE || height < 1 || height > LARGEST_SIDE) return null
  // Rows fill whole 32-bit words: a width of 33 gives (64 >> 5) * 4 = 8 bytes.
  const stride = ((width + 31) >> 5) * 4
  const start = offset + offBits
  // The bounds come first, so a truncated bitmap takes nothing from the budget.
  if (start + stride * height > view.byteLength || !budget.takePixels(width * height)) return null
  const bits = new Uint8Array(width * height)
  for (let y = 0; y < height; y++) {
    // A positive height means that the bottom row is stored first.
    const row = start + stride * (tall > 0 ? height - 1 - y : y)
    for (let x = 0; x < width; x++) {
      bits[y * width + x] = (view.getUint8(row + (x >> 3)) >> (7 - (x & 7))) & 1
    }
  }
  return { width, height, bits }
}
