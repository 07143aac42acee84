import type { RendererContext } from "./RendererContext.ts"

/** A family as the deck names it, or none. */
export type FontFamily = string | null | undefined

/** Sizes go in as points, widths come out as pixels. */
export interface TextMeasurer {
  measureTextWidth(
    text: string,
    fontSizePt: number,
    bold: boolean,
    fontFamily?: FontFamily,
    /** Draws the Chinese, Japanese and Korean characters. */
    fontFamilyEa?: FontFamily,
    context?: RendererContext
  ): number
  /** Height of a line, as a multiple of the font size. */
  getLineHeightRatio(
    fontFamily?: FontFamily,
    fontFamilyEa?: FontFamily,
    context?: RendererContext
  ): number
  /** From the top of a line to its baseline, as a multiple of the font size. */
  getAscenderRatio(
    fontFamily?: FontFamily,
    fontFamilyEa?: FontFamily,
    context?: RendererContext
  ): number
  /** Whether the text has these very widths in the font that the deck names. A measurer without it never knows. */
  measuresExactly?(
    text: string,
    bold: boolean,
    italic: boolean,
    fontFamily?: FontFamily,
    fontFamilyEa?: FontFamily,
    context?: RendererContext
  ): boolean
}
