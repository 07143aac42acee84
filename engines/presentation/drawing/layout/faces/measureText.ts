import { hasEmoji, splitCharacters } from "../../fonts/emoji.ts"
import { DefaultTextMeasurer, PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { TextMeasurer } from "../../fonts/TextMeasurer.ts"
import type { RendererRunProperties } from "../../model/RendererText.ts"
import { type FacePart, faceParts } from "./runFaces.ts"
import { splitByScript } from "./splitByScript.ts"

export interface MeasuredFragment {
  /** In pixels. */
  readonly width: number
  /** Whether the deck's own fonts have the same width. */
  readonly isExact: boolean
}

/** Of a piece of a run. The size is in points. */
export function measureFragment(
  textMeasurer: TextMeasurer,
  fragment: string,
  properties: RendererRunProperties,
  fontSize: number,
  context: RendererContext
): MeasuredFragment {
  // How far a tab reaches depends on its line.
  if (fragment === "\t") return { width: 0, isExact: true }
  const { bold, italic, fontFamily, fontFamilyEa } = properties
  return {
    width: measureRunTextWidth(textMeasurer, fragment, properties, fontSize, context),
    isExact:
      textMeasurer.measuresExactly?.(fragment, bold, italic, fontFamily, fontFamilyEa, context) ??
      false
  }
}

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

/** For text that no font file has. */
const withoutFonts = new DefaultTextMeasurer()

export function facePartWidth(
  { text, font, family, scale, isBold }: FacePart,
  { fontFamilyEa }: RendererRunProperties,
  fontSize: number,
  textMeasurer: TextMeasurer,
  context: RendererContext
): number {
  if (font) return font.advanceWidth(text, fontSize * scale * PX_PER_PT)
  const measurer = context.textPathFontResolver ? withoutFonts : textMeasurer
  const size = fontSize * scale
  return measurer.measureTextWidth(text, size, isBold, family, fontFamilyEa, context)
}

const JOINED_LETTERS = /[\u0600-\u08ff\ufb50-\ufdff\ufe70-\ufefc]/

/** No one tears Arabic letters apart, nor the blanks among them. */
export function canBeSpaced(text: string): boolean {
  return !JOINED_LETTERS.test(text)
}

/** Behind each character, the last one too. It shrinks and grows with the text. Joined letters only move closer. */
export function letterSpacingWidth(
  text: string,
  { charSpacing = 0, fontSize: ownSize }: RendererRunProperties,
  fontSize: number
): number {
  if (charSpacing === 0) return 0
  const stretches = splitByScript(text)
  const spaced = charSpacing < 0 ? stretches : stretches.filter(({ text }) => canBeSpaced(text))
  const count = spaced.reduce((sum, { text }) => sum + countCharacters(text), 0)
  return count * letterSpacing(charSpacing, ownSize, fontSize)
}

/** In pixels. */
export function letterSpacing(
  charSpacing: number,
  ownSize: number | undefined,
  fontSize: number
): number {
  return charSpacing * PX_PER_PT * (ownSize ? fontSize / ownSize : 1)
}

export function countCharacters(text: string): number {
  let count = 0
  for (const _ of hasEmoji(text) ? splitCharacters(text) : text) count++
  return count
}
