import type { ParsedFont } from "./ParsedFont.ts"
import type { RendererContext } from "./RendererContext.ts"
import type { FontFamily } from "./TextMeasurer.ts"

/** Finds the faces that draw a run. */
export interface TextPathFontResolver {
  /** Without any family it gives the default font. */
  resolveFont(
    fontFamily: FontFamily,
    fontFamilyEa: FontFamily,
    jpanFallback?: FontFamily,
    context?: RendererContext
  ): ParsedFont | null
  /** A face of the family in just this style. */
  resolveVariantFont?(
    family: string,
    bold: boolean,
    italic: boolean,
    context?: RendererContext
  ): ParsedFont | null
  /** Cuts a text where its own face lacks characters and another one draws on. */
  splitByFace?(text: string, fonts: RunFonts): readonly FacePiece[]
  /** All faces as font files, for a rasteriser that has none of its own. */
  fontFiles?(): readonly Uint8Array[]
}

export interface RunFonts {
  readonly latin: ParsedFont | null
  /** Draws the Chinese, Japanese and Korean characters. */
  readonly eastAsian: ParsedFont | null
}

export interface FacePiece {
  readonly text: string
  /** Null when no face has these characters. */
  readonly font: ParsedFont | null
}
