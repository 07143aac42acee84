/*
 * Makes bold, slanted and enlarged glyphs from finished bitmaps. Rows lie one after the other
 * without padding, and changed pixels go to a new array, so the bitmap passed in keeps its own.
 */
import type { GlyphBitmap } from "./scan/scanGlyph.ts"

/** A column wider to the right, as if the glyph was printed twice. A pixel may have several values. */
export function embolden(bitmap: GlyphBitmap, full: number, parts = 1): GlyphBitmap {
  const { height, data } = bitmap
  const before = bitmap.width * parts
  const after = before + parts
  const wider = new Uint8Array(after * height)
  for (let row = 0; row < height; row++) {
    for (let x = 0; x < after; x++) {
      const own = x < before ? data[row * before + x]! : 0
      const left = x >= parts ? data[row * before + x - parts]! : 0
      // The larger of a value and the one a whole pixel to its left, at most `full`: the row 1 0
      // becomes 1 1 0.
      wider[row * after + x] = Math.min(full, Math.max(own, left))
    }
  }
  return { ...bitmap, width: bitmap.width + 1, data: wider }
}

/** Leans a glyph to the right, and says how far each row moved. */
export function slantRows(
  bitmap: GlyphBitmap,
  extra: number
): { readonly bitmap: GlyphBitmap; readonly shifts: readonly number[] } {
  const { width, height, data } = bitmap
  const span = height - 1
  const lean = span >> 1
  // The top row moves furthest. With 5 rows and a lean of 2 it moves by floor((4 * 2 * 2 + 4) / 8)
  // = 2. A single row has a span of 0, which must not become the divisor.
  const shifts = Array.from({ length: height }, (_, row) =>
    span === 0 ? extra : extra + Math.floor(((span - row) * lean * 2 + span) / (2 * span))
  )
  const wide = width + lean + extra
  const slanted = new Uint8Array(wide * height)
  for (const [row, shift] of shifts.entries()) {
    slanted.set(data.subarray(row * width, (row + 1) * width), row * wide + shift)
  }
  return { bitmap: { ...bitmap, width: wide, data: slanted }, shifts }
}

/** Each pixel becomes a block. */
export function growPixels(bitmap: GlyphBitmap, scaleX: number, scale: number): GlyphBitmap {
  if (scaleX === 1 && scale === 1) return bitmap
  const width = bitmap.width * scaleX
  const height = bitmap.height * scale
  const data = new Uint8Array(width * height)
  for (let y = 0; y < height; y++) {
    // Each new pixel looks up its source: at scale 2, row 5 copies row 2.
    const row = Math.floor(y / scale) * bitmap.width
    for (let x = 0; x < width; x++) {
      data[y * width + x] = bitmap.data[row + Math.floor(x / scaleX)]!
    }
  }
  // The offsets grow too, so the glyph keeps its place relative to its origin.
  return { width, height, left: bitmap.left * scaleX, top: bitmap.top * scale, data }
}
