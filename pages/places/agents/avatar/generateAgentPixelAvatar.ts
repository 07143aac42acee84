/*
 * Draws an avatar of 8 by 8 cells: one random scheme colours four columns, each cell with a chance
 * of one half, and these are mirrored to the left.
 */
import { ColorScheme, PIXEL_AVATAR_BACKGROUND_COLORS } from "./colors.ts"
import { createFinalPattern, type Pattern } from "./createFinalPattern.ts"
import { randomItem } from "./randomColor.ts"

export interface GeneratedPixelAvatar {
  readonly pixels: Pattern
  readonly backgroundColor: string
}

/** A small face or beast, as chance wants it. */
export function generateAgentPixelAvatar(): GeneratedPixelAvatar {
  const scheme = randomItem(Object.values(ColorScheme))
  return {
    pixels: createFinalPattern(8, 8, "VERTICAL", scheme, 0.5),
    backgroundColor: randomItem(PIXEL_AVATAR_BACKGROUND_COLORS)
  }
}
