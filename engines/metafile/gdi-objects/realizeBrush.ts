import { cssHexToRgb } from "../colour/cssColors.ts"
import type { DcState } from "../replay/DcState.ts"
import type { PixelTile } from "../replay/GdiObject.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

export type RealizedBrush =
  | { readonly kind: "none" }
  | { readonly kind: "solid"; readonly rgb: number }
  | ({ readonly kind: "tile" } & PixelTile)

const HOLLOW = 1

export function hasBrush({ brushStyle }: DcState): boolean {
  return brushStyle !== HOLLOW
}

/** What the brush paints with now, as long as the budget has room: one brush can paint thousands of times. */
export function affordedBrush({ state, budget }: ReplayContext): RealizedBrush {
  const { brushPattern } = state
  const pixels = brushPattern?.kind === "mono" ? brushPattern.bits.length : 0
  return budget.takePixels(pixels) ? realizeBrush(state) : { kind: "none" }
}

/** What the brush of a device context paints with now. */
export function realizeBrush(state: DcState): RealizedBrush {
  const { brushPattern: pattern } = state
  if (!hasBrush(state)) return { kind: "none" }
  const color = cssHexToRgb(state.brushColor)
  if (!pattern) return { kind: "solid", rgb: color }
  if (pattern.kind === "bitmap") {
    const tile = pattern.tile()
    return tile ? { kind: "tile", ...tile } : { kind: "solid", rgb: color }
  }
  const background = cssHexToRgb(state.bkColor)
  if (pattern.kind === "hatch") {
    const rgb = Int32Array.from({ length: 64 }, (_, i) =>
      hatchBit(pattern.hatch, i & 7, i >> 3) ? color : background
    )
    return { kind: "tile", width: 8, height: 8, rgb }
  }
  const text = cssHexToRgb(state.textColor)
  const { width, height, bits } = pattern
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
