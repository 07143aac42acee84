/*
 * Reads the 16-bit indexes in a bitmap's colour table and resolves each through the palette, by
 * adding the high byte that marks a palette reference.
 */
import { readDibHeader } from "../codecs/decodeDib.ts"
import type { GdiPalette } from "../replay/GdiObject.ts"
import { resolveColorRefRgb } from "./colorRefs.ts"

/** The colours of a bitmap whose table holds indexes of the palette instead. */
export function paletteColors(
  view: DataView,
  bmiOffset: number,
  palette: GdiPalette | undefined
): readonly number[] | null {
  const header = readDibHeader(view, bmiOffset)
  if (!header || header.bitCount > 8) return null
  // Counts only whole two-byte entries; a table that starts past the end makes this negative,
  // which then gives an empty list.
  const count = Math.min(header.colors, (view.byteLength - header.colorsOffset) >> 1)
  return Array.from({ length: Math.max(0, count) }, (_, index) =>
    resolveColorRefRgb(
      0x01000000 | view.getUint16(header.colorsOffset + index * 2, true),
      palette?.entries
    )
  )
}
