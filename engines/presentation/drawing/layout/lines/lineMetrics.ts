/*
 * Works out how much room a line needs above and below its baseline, how far apart lines stand,
 * and which font size speaks for a paragraph. Font sizes and natural heights come in as points,
 * while metrics and line heights go out as pixels.
 */
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererParagraph, RendererRunProperties } from "../../model/RendererText.ts"
import { isInArabicFont } from "../faces/runFaces.ts"
import type { Segment } from "./segments.ts"

/** In points: of an empty paragraph whose runs don't tell. */
export const DEFAULT_FONT_SIZE_PT = 18

/** In pixels, above and below the baseline. */
export interface LineMetrics {
  readonly ascent: number
  readonly descent: number
}

/** The fallback size has been scaled already. */
export function textLineMetrics(
  segments: readonly Pick<Segment, "properties">[],
  fallbackFontSize: number,
  fontScale: number,
  context: RendererContext
): LineMetrics {
  let ascent = 0
  let descent = 0
  const add = (properties?: RendererRunProperties) => {
    // The fallback is divided by the scale because the next line multiplies by it: 9 at a scale of
    // 0.5 becomes 18, then 9 again.
    const { fontSize = fallbackFontSize / fontScale, fontFamily, fontFamilyEa } = properties ?? {}
    const size = fontSize * fontScale * PX_PER_PT
    const { textMeasurer } = context
    const ascender = textMeasurer.getAscenderRatio(fontFamily, fontFamilyEa, context)
    const height = textMeasurer.getLineHeightRatio(fontFamily, fontFamilyEa, context)
    // Both maxima are taken apart, so a line can be taller than each of its segments: 20 over 5
    // and 18 over 7 give 20 over 7.
    ascent = Math.max(ascent, size * ascender)
    descent = Math.max(descent, size * (height - ascender))
  }
  // A line without segments still gets a height, from the fallback size.
  if (segments.length === 0) add()
  for (const { properties } of segments) add(properties)
  return { ascent, descent }
}

/** Of a line's height. */
const ARABIC_RISE = 0.1

/** Arabic fonts reach further down, so a line with one stands higher in the same room. */
export function raiseArabicLine(
  metrics: LineMetrics,
  segments: readonly Segment[],
  context: RendererContext
): LineMetrics {
  if (!segments.some(({ text, properties }) => isInArabicFont(text, properties, context))) {
    return metrics
  }
  // The sum stays the same: 20 and 5 give a rise of 2.5, so 17.5 and 7.5.
  const rise = (metrics.ascent + metrics.descent) * ARABIC_RISE
  return { ascent: metrics.ascent - rise, descent: metrics.descent + rise }
}

/** In pixels. */
export function getLineHeightPx(
  { properties: { lineSpacing } }: RendererParagraph,
  naturalHeightPt: number,
  lnSpcReduction = 0
): number {
  // Fixed spacing counts hundredths of a point and ignores the natural height: 1800 is 18 points.
  // Otherwise 100,000 is the full height, so 90,000 turns 20 points into 18.
  const height =
    lineSpacing?.type === "pts"
      ? lineSpacing.value / 100
      : naturalHeightPt * ((lineSpacing?.value ?? 100_000) / 100_000)
  // The reduction shrinks fixed spacing too, and no height falls below zero.
  return Math.max(0, height * PX_PER_PT * (1 - lnSpcReduction))
}

/** In points. */
export function getParagraphFontSize(para: RendererParagraph, defaultFontSize: number): number {
  const { runs, endParaRunProperties } = para
  const sized = runs.find(
    ({ text, properties }) => text !== "" && properties.fontSize !== undefined
  )
  // The first run with both text and a size wins, before the size at the paragraph's end.
  const own = sized?.properties.fontSize ?? endParaRunProperties?.fontSize
  if (own !== undefined) return own
  // If all runs are empty, the last one decides; with no runs, or text without a size, the
  // caller's default holds.
  const isEmpty = runs.length > 0 && runs.every(({ text }) => text === "")
  return isEmpty ? (runs.at(-1)!.properties.fontSize ?? DEFAULT_FONT_SIZE_PT) : defaultFontSize
}
