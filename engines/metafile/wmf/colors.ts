import { rgbToCssHex } from "../colour/cssColors.ts"
import { swapRedAndBlue } from "../gdi-objects/colorRefs.ts"
import { selectGdiObject } from "../gdi-objects/selectGdiObject.ts"
import type { ColorRef, GdiPalette } from "../replay/GdiObject.ts"
import type { WmfPlayer } from "./WmfPlayer.ts"

const PALETTE_INDEX = 1

/** The colours that every device shows without a palette, as 0xRRGGBB. */
const DEFAULT_PALETTE = [
  0x000000, 0x800000, 0x008000, 0x808000, 0x000080, 0x800080, 0x008080, 0xc0c0c0, 0xc0dcc0,
  0xa6caf0, 0xfffbf0, 0xa0a0a4, 0x808080, 0xff0000, 0x00ff00, 0xffff00, 0x0000ff, 0xff00ff,
  0x00ffff, 0xffffff
]

/** The 0xRRGGBB colour that a colour reference of a WMF names. */
export function resolveColorRef2(ref: ColorRef, palette: GdiPalette | null): number {
  if (ref >>> 24 !== PALETTE_INDEX) return swapRedAndBlue(ref)
  const index = ref & 0xffff
  if (palette) return swapRedAndBlue(palette.entries[index] ?? palette.entries[0] ?? 0)
  return DEFAULT_PALETTE[index] ?? DEFAULT_PALETTE[0]!
}

export function setWmfColor(p: WmfPlayer, part: "text" | "bk", ref: ColorRef): void {
  p[`${part}Color`] = ref
  p.rCtx.state[`${part}Color`] = rgbToCssHex(resolveColorRef2(ref, p.palette))
}

/** Selects the pen or brush with its colour resolved, since the palette of a WMF is the player's. */
export function selectResolved(
  p: WmfPlayer,
  object: NonNullable<WmfPlayer["pen" | "brush"]>
): void {
  const color = swapRedAndBlue(resolveColorRef2(object.color, p.palette))
  selectGdiObject(p.rCtx.state, { ...object, color })
}

/** After a change of the palette. */
export function refreshWmfColors(p: WmfPlayer): void {
  setWmfColor(p, "text", p.textColor)
  setWmfColor(p, "bk", p.bkColor)
  if (p.pen) selectResolved(p, p.pen)
  if (p.brush) selectResolved(p, p.brush)
}
