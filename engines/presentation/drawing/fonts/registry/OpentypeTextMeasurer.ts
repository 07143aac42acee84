/*
 * Adds up the advance widths of the faces that a text is split into, and tells whether those
 * widths are the named font's own. Both paths find a regular face first, exchange the Latin one
 * for a bold face where needed, and look up the East Asian one separately. Names go through the
 * context's mapping, or else the one given at construction. The state that changes here is the set
 * of names already reported missing, which a context can replace with its own.
 */
import type { FontMapping } from "../FontMapping.ts"
import { isCjkCodePoint } from "../isCjkCodePoint.ts"
import {
  ASCENDER_RATIO,
  DefaultTextMeasurer,
  LINE_HEIGHT_RATIO,
  PX_PER_PT
} from "../measuring/DefaultTextMeasurer.ts"
import {
  faceFamily,
  isHeavyFace,
  isHeavyWeightName,
  isMetricCompatible
} from "../names/fontFamilies.ts"
import { getMappedFont } from "../names/getMappedFont.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { RendererContext } from "../RendererContext.ts"
import type { FontFamily, TextMeasurer } from "../TextMeasurer.ts"
import type { RunFonts } from "../TextPathFontResolver.ts"
import { findFont, type FontsByName } from "./findFont.ts"
import { isNameOf } from "./registerFonts.ts"
import { splitByFace } from "./splitByFace.ts"

/** Letters of Calibri stand a little lower in their line than others, those of Times New Roman higher. */
const OWN_ASCENDER_RATIOS = new Map([
  ["Carlito", 0.95],
  ["Liberation Serif", 0.9]
])

/** Measures with the faces that draw, but italic text with the upright one. */
export class OpentypeTextMeasurer implements TextMeasurer {
  readonly #fonts: FontsByName
  readonly #firstFont: ParsedFont | null
  readonly #mapping: FontMapping
  /**
   * Used where the context brings no cache; it lasts as long as the measurer.
   */
  readonly #reported = new Set<string>()
  readonly #withoutFonts = new DefaultTextMeasurer()

  constructor(fonts: FontsByName, firstFont: ParsedFont | null, mapping: FontMapping) {
    this.#fonts = fonts
    this.#firstFont = firstFont
    this.#mapping = mapping
  }

  measureTextWidth(
    text: string,
    fontSizePt: number,
    bold: boolean,
    fontFamily?: FontFamily,
    fontFamilyEa?: FontFamily,
    context?: RendererContext
  ): number {
    const own = this.resolveFont(fontFamily, context)
    // The first font steps in for a missing one, so an unknown name still gets a width from a real
    // face.
    const latin = own ?? this.#firstFont
    // A face that is heavy already isn't exchanged for a bolder one.
    const drawnBold = this.#drawsBold(bold, fontFamily, context) && !(latin && isHeavyFace(latin))
    // The bold face must belong to the font that is measured, so after a fallback the first font's
    // family is asked for.
    const family = own ? fontFamily : latin && faceFamily(latin)
    const fonts = {
      latin: (drawnBold && this.resolveBoldFont(family, context)) || latin,
      eastAsian: this.resolveFont(fontFamilyEa, context) ?? latin
    }
    const sizePx = fontSizePt * PX_PER_PT
    let width = 0
    for (const { text: piece, font } of splitByFace(text, fonts, this.#fonts)) {
      // A piece that no face can draw goes to the measurer without fonts, which takes the size in
      // points, not in pixels.
      width += font
        ? font.advanceWidth(piece, sizePx)
        : this.#withoutFonts.measureTextWidth(piece, fontSizePt, bold, fontFamily, fontFamilyEa)
    }
    return width
  }

  getLineHeightRatio(): number {
    return LINE_HEIGHT_RATIO
  }

  getAscenderRatio(
    fontFamily?: FontFamily,
    _fontFamilyEa?: FontFamily,
    context?: RendererContext
  ): number {
    const family = fontFamily && this.#mappedFont(fontFamily, context)
    // With the usual mapping Calibri becomes Carlito and gets 0.95; a family without an entry gets
    // the common ratio.
    return (family && OWN_ASCENDER_RATIOS.get(family)) || ASCENDER_RATIO
  }

  /**
   * Text passes if each character has a glyph in an exact face of its script, so empty text passes
   * even for a missing font.
   */
  measuresExactly(
    text: string,
    runBold: boolean,
    italic: boolean,
    fontFamily?: FontFamily,
    fontFamilyEa?: FontFamily,
    context?: RendererContext
  ): boolean {
    if (italic) return false
    const latin = this.#resolveExactFont(fontFamily, context)
    const drawnBold =
      this.#drawsBold(runBold, fontFamily, context) && !(latin && isHeavyFace(latin))
    // Bold text without a bold face leaves no Latin font here and fails, whereas measureTextWidth
    // goes on with the regular one.
    const fonts: RunFonts = {
      latin: drawnBold && latin ? this.resolveBoldFont(fontFamily, context) : latin,
      eastAsian: this.#resolveExactFont(fontFamilyEa, context)
    }
    for (const char of text) {
      const font = isCjkCodePoint(char.codePointAt(0)!) ? fonts.eastAsian : fonts.latin
      // Glyph 0 is what a font shows for a character that it lacks.
      if (!font || font.glyphIndex(char) === 0) return false
    }
    return true
  }

  /** The font itself, or one that has the same widths. */
  #resolveExactFont(name: FontFamily, context?: RendererContext): ParsedFont | null {
    const font = this.resolveFont(name, context)
    if (!name || !font) return null
    const mapped = this.#mappedFont(name, context)
    // Carlito serves for Calibri and Corbel alike, but only Calibri has the same widths, so Corbel
    // gives null.
    const isExact = isNameOf(font, name) || (!!mapped && isMetricCompatible(name, mapped))
    return isExact ? font : null
  }

  resolveFont(name: FontFamily, context?: RendererContext): ParsedFont | null {
    const font = findFont(this.#fonts, name, this.#mappingOf(context))
    if (!font && name) this.#reportMissing(name, context)
    return font
  }

  resolveBoldFont(name: FontFamily, context?: RendererContext): ParsedFont | null {
    if (!name) return null
    const mapped = this.#mappedFont(name, context)
    const bases = mapped && mapped !== name ? [name, mapped] : [name]
    for (const base of bases) {
      for (const boldName of [`${base} Bold`, `${base}-Bold`]) {
        const font = this.#fonts.get(boldName)
        if (font) return font
        // The bold name of an unknown font may stand for the font itself, which isn't bold.
        const mappedBold = this.#mappedFont(boldName, context)
        // Calibri Bold without its weight word maps to Carlito, which is among the bases; taking
        // that face would pass regular widths off as bold ones.
        if (!mappedBold || bases.includes(mappedBold)) continue
        const standIn = this.#fonts.get(mappedBold)
        if (standIn) return standIn
      }
    }
    return null
  }

  #drawsBold(runBold: boolean, fontFamily: FontFamily, context?: RendererContext): boolean {
    return runBold || isHeavyWeightName(fontFamily, this.#mappingOf(context))
  }

  #mappedFont(name: string, context?: RendererContext): string | null {
    return getMappedFont(name, this.#mappingOf(context))
  }

  #mappingOf(context?: RendererContext): FontMapping {
    return context?.fontMapping ?? this.#mapping
  }

  #reportMissing(name: string, context?: RendererContext): void {
    const reported = context?.fontWarningCache ?? this.#reported
    if (reported.has(name)) return
    reported.add(name)
    const logger = context?.warningLogger
    logger?.warn("font.notFound", `Font not found: "${name}"`)
  }
}
