/*
 * Converts lengths in EMU to pixels, without rounding.
 */
import type { Emu } from "../../../office-files/index.ts"

/**
 * 914400 EMU to the inch, over 96 pixels.
 */
export const EMU_PER_PIXEL = 9525

export function emuToPixels(length: Emu): number {
  return length / EMU_PER_PIXEL
}
