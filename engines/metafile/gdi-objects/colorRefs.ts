import { rgbToCssHex } from "../colour/cssColors.ts"
import type { DcState } from "../replay/DcState.ts"
import type { ColorRef } from "../replay/GdiObject.ts"

const PALETTE_INDEX = 0x01
const SYSTEM_COLOR = 0x10

type ColorPart = "pen" | "brush" | "text" | "bk"

/** The 0xRRGGBB colour that a colour reference of an EMF names. */
export function resolveColorRefRgb(
  colorRef: ColorRef,
  entries: readonly number[] | undefined
): number {
  const flags = colorRef >>> 24
  if (flags & SYSTEM_COLOR) return 0
  if (flags & PALETTE_INDEX)
    return swapRedAndBlue(entries?.[colorRef & 0xffff] ?? entries?.[0] ?? 0)
  return swapRedAndBlue(colorRef)
}

export function swapRedAndBlue(color: number): number {
  return ((color & 0xff) << 16) | (color & 0xff00) | ((color >> 16) & 0xff)
}

/** Sets one of the four colours, and keeps its reference when the palette may still change it. */
export function setGdiColor(state: DcState, part: ColorPart, colorRef: ColorRef): void {
  const { [part]: _, ...others } = state.colorRefs ?? {}
  state.colorRefs = (colorRef >>> 24) & PALETTE_INDEX ? { ...others, [part]: colorRef } : others
  writeColor(state, part, colorRef)
}

/** After a change of the palette: the colours that name an entry of it. */
export function refreshPaletteColors(state: DcState): void {
  for (const part of ["pen", "brush", "text", "bk"] as const) {
    const colorRef = state.colorRefs?.[part]
    if (colorRef !== undefined) writeColor(state, part, colorRef)
  }
}

function writeColor(state: DcState, part: ColorPart, colorRef: ColorRef): void {
  state[`${part}Color`] = rgbToCssHex(resolveColorRefRgb(colorRef, state.palette?.entries))
}
