/*
 * Pairs the given faces with the font mapping for presentations, as options to draw slides with.
 * The faces keep their order, which decides between two alike.
 */
import type { FontMapping } from "./FontMapping.ts"
import { PRESENTATION_FONT_MAPPING } from "./names/fontMappings.ts"
import type { PresentationFontFace } from "./PresentationFontFace.ts"

/** What slides are drawn with. */
export interface FontOptions {
  /** Earlier faces serve first. */
  readonly fonts?: readonly PresentationFontFace[]
  readonly fontMapping?: FontMapping
}

export function createPresentationRenderOptions(
  faces: readonly PresentationFontFace[]
): FontOptions {
  return { fonts: faces, fontMapping: PRESENTATION_FONT_MAPPING }
}
