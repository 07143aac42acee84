import { cutAtEmoji, EMOJI_WIDTH } from "../emoji.ts"
import { isCjkCodePoint } from "../isCjkCodePoint.ts"
import type { FontFamily, TextMeasurer } from "../TextMeasurer.ts"
import { getFontMetrics, type FontMetrics } from "./getFontMetrics.ts"

/** 96 pixels and 72 points to the inch. */
export const PX_PER_PT = 4 / 3

/**
 * PowerPoint gives every font the same room, whatever the font itself says: measured on slides that it drew in
 * Arial, Courier New and Malgun Gothic.
 */
export const LINE_HEIGHT_RATIO = 1.2
export const ASCENDER_RATIO = 0.923

/** Bold letters of the shipped families are wider by this much on average. */
const BOLD_FACTOR = 1.06
/** For families without a table, as fractions of the font size: measured on Korean slides. */
const CLASS_WIDTHS = { wide: 1, narrow: 0.31, normal: 0.54 } as const
const NARROW = new Set("!,.:;ijl1|'()[]{} ")

/** Measures without any font file, from the widths of the shipped families. */
export class DefaultTextMeasurer implements TextMeasurer {
  measureTextWidth(
    text: string,
    fontSizePt: number,
    bold: boolean,
    fontFamily?: FontFamily,
    fontFamilyEa?: FontFamily
  ): number {
    const latin = getFontMetrics(fontFamily)
    const eastAsian = getFontMetrics(fontFamilyEa) ?? latin
    let width = 0
    for (const { text: letters, isEmoji } of cutAtEmoji(text)) {
      if (isEmoji) {
        width += EMOJI_WIDTH
        continue
      }
      for (const char of letters) {
        const isCjk = isCjkCodePoint(char.codePointAt(0)!)
        const metrics = isCjk ? eastAsian : latin
        const share = metrics
          ? measureCharMetrics(char, isCjk, metrics)
          : measureCharHeuristic(char)
        width += bold && !isCjk ? share * BOLD_FACTOR : share
      }
    }
    return width * fontSizePt * PX_PER_PT
  }

  getLineHeightRatio(): number {
    return LINE_HEIGHT_RATIO
  }

  getAscenderRatio(): number {
    return ASCENDER_RATIO
  }
}

function measureCharMetrics(char: string, isCjk: boolean, metrics: FontMetrics): number {
  const other = isCjk ? metrics.cjkWidth : metrics.defaultWidth
  return (metrics.widths.get(char) ?? other) / metrics.unitsPerEm
}

function measureCharHeuristic(char: string): number {
  return CLASS_WIDTHS[categorizeChar(char.codePointAt(0)!)]
}

function categorizeChar(codePoint: number): keyof typeof CLASS_WIDTHS {
  if (isCjkCodePoint(codePoint)) return "wide"
  return NARROW.has(String.fromCodePoint(codePoint)) ? "narrow" : "normal"
}
