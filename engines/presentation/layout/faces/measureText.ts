/*
 * Measures text the way `renderLine` draws it. A run is cut into face parts, whose widths are
 * added to the letter spacing; justification is not included, as callers add it themselves.
 */
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { TextMeasurer } from "../../fonts/TextMeasurer.ts"
import type { RendererRunProperties } from "../../renderer/RendererText.ts"
import { type FacePart, faceParts } from "./runFaces.ts"

/** In pixels. The size is in points. */
export function measureRunTextWidth(
  textMeasurer: TextMeasurer,
  text: string,
  properties: RendererRunProperties,
  fontSize: number,
  context: RendererContext
): number {
  let width = letterSpacingWidth(text, properties, fontSize)
  for (const part of faceParts(text, properties, context)) {
    width += facePartWidth(part, properties, fontSize, textMeasurer, context)
  }
  return width
}

export function facePartWidth(
  { text, font, family, scale, isBold }: FacePart,
  { fontFamilyEa }: RendererRunProperties,
  fontSize: number,
  textMeasurer: TextMeasurer,
  context: RendererContext
): number {
  // A parsed font is asked in pixels, the fallback measurer in points, so only the first call
  // converts the size.
  if (font) return font.advanceWidth(text, fontSize * scale * PX_PER_PT)
  const size = fontSize * scale
  return textMeasurer.measureTextWidth(text, size, isBold, family, fontFamilyEa, context)
}

export interface MeasuredFragment {
  readonly width: number
  /** Whether the deck's own font gives the same width. */
  readonly isExact: boolean
}

export function measureFragment(
  textMeasurer: TextMeasurer,
  fragment: string,
  properties: RendererRunProperties,
  fontSize: number,
  context: RendererContext
): MeasuredFragment {
  // A tab's width depends on where it stands in the line, so it counts as nothing here.
  if (fragment === "\t") return { width: 0, isExact: true }
  const { bold, italic, fontFamily, fontFamilyEa } = properties
  // A measurer that can't tell whether it is exact counts as inexact.
  return {
    width: measureRunTextWidth(textMeasurer, fragment, properties, fontSize, context),
    isExact:
      textMeasurer.measuresExactly?.(fragment, bold, italic, fontFamily, fontFamilyEa, context) ??
      false
  }
}

/** Behind each character, the last one too. It shrinks and grows with the text. */
export function letterSpacingWidth(
  text: string,
  { charSpacing = 0, fontSize: ownSize }: RendererRunProperties,
  fontSize: number
): number {
  if (charSpacing === 0) return 0
  // The count includes the last character, so widths of neighbouring pieces can simply be added
  // up.
  return countCharacters(text) * letterSpacing(charSpacing, ownSize, fontSize)
}

/** In pixels. */
export function letterSpacing(
  charSpacing: number,
  ownSize: number | undefined,
  fontSize: number
): number {
  // Spacing of 3 points set at size 20 becomes 1.5 when drawn at 10. Without an own size it stays
  // as it is.
  return charSpacing * PX_PER_PT * (ownSize ? fontSize / ownSize : 1)
}

export function countCharacters(text: string): number {
  let count = 0
  // Iterating goes by code points, so an emoji of two UTF-16 units counts once, where `length`
  // would say 2.
  for (const _ of text) count++
  return count
}
