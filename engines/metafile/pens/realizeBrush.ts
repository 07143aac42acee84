/*
 * Turns the brush fields of a device context into what can be painted: nothing, one colour, or a
 * tile of colours stored row by row. Colours are read at the time of the call, so the same hatch
 * or bit pattern gives another tile once the text or background colour has changed.
 */
import { cssHexToRgb } from "../colour/cssColors.ts"
import type { PixelTile } from "../gdi-objects/GdiObject.ts"
import type { DcState } from "../replay/DcState.ts"

export type RealizedBrush =
  | { readonly kind: "none" }
  | { readonly kind: "solid"; readonly rgb: number }
  | ({ readonly kind: "tile" } & PixelTile)

const HOLLOW = 1

/** What the brush of a device context paints with now. */
export function realizeBrush(state: DcState): RealizedBrush {
  const { brushPattern: pattern } = state
  // This comes before the look at the pattern, so a hollow brush paints nothing even where a
  // pattern is set.
  if (state.brushStyle === HOLLOW) return { kind: "none" }
  const color = cssHexToRgb(state.brushColor)
  if (!pattern) return { kind: "solid", rgb: color }
  if (pattern.kind === "bitmap") {
    const { width, height, rgb } = pattern
    return { kind: "tile", width, height, rgb }
  }
  const background = cssHexToRgb(state.bkColor)
  if (pattern.kind === "hatch") {
    // Cell 28 is x = 4, y = 3, where the two lines of hatch 4 cross.
    const rgb = Int32Array.from({ length: 64 }, (_, i) =>
      hatchBit(pattern.hatch, i & 7, i >> 3) ? color : background
    )
    return { kind: "tile", width: 8, height: 8, rgb }
  }
  const text = cssHexToRgb(state.textColor)
  const { width, height, bits } = pattern
  // Set bits take the background colour and clear bits the text colour; the brush colour plays no
  // part.
  return {
    kind: "tile",
    width,
    height,
    rgb: Int32Array.from(bits, (bit) => (bit ? background : text))
  }
}

/** Whether a pixel of the 8 by 8 cell lies on a line of the hatch. */
export function hatchBit(hatch: number, x: number, y: number): boolean {
  const isHorizontal = y === 3
  const isVertical = x === 4
  const isFalling = x === y
  const isRising = x === 7 - y
  switch (hatch) {
    case 0:
      return isHorizontal
    case 1:
      return isVertical
    case 2:
      return isFalling
    case 3:
      return isRising
    case 4:
      return isHorizontal || isVertical
    case 5:
      return isFalling || isRising
    default:
      return false
  }
}
