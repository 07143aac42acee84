/*
 * Blends glyph bitmaps from a device font into the surface, with a weight of its own for each
 * colour channel. Each placed glyph is rounded to whole pixels and boxed, and writePixels asks the
 * callback for the mixed colour of each pixel, given the one beneath.
 */
import { cssHexToRgb } from "../colour/cssColors.ts"
import type { DeviceFont } from "../fonts/DeviceFont.ts"
import type { RotatedSize } from "../fonts/rotationMatrix.ts"
import { writePixels } from "../pixels/writePixels.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { PlacedGlyph } from "./drawGdiTextCall.ts"

/** Mixes the text colour into the surface, apart for the red, green and blue parts of each pixel. */
export function paintSubpixels(
  rCtx: ReplayContext,
  font: DeviceFont,
  placed: readonly PlacedGlyph[],
  turn: RotatedSize | null
): void {
  const text = cssHexToRgb(rCtx.state.textColor)
  for (const { glyph, x, y } of placed) {
    const bitmap = font.subpixels(glyph, turn)
    if (!bitmap) continue
    const left = Math.round(x) + bitmap.left
    const top = Math.round(y) - bitmap.top
    const box = { x: left, y: top, w: bitmap.width, h: bitmap.height }
    writePixels(rCtx, box, (px, py, under) => {
      // Three bytes a pixel, row by row: in a bitmap 10 wide, column 2 of row 1 starts at 36.
      const at = ((py - top) * bitmap.width + px - left) * 3
      const mix = (channel: 0 | 1 | 2) => {
        const shift = 16 - channel * 8
        const below = (under >> shift) & 255
        const above = (text >> shift) & 255
        // Weight 0 keeps what is below and 255 gives the text colour; black over white at 51 gives
        // 204.
        return Math.round(below + ((above - below) * bitmap.data[at + channel]!) / 255) << shift
      }
      return mix(0) | mix(1) | mix(2)
    })
  }
}
