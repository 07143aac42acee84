/*
 * Finds the faces that text is drawn with, in a map of names that is filled elsewhere and only
 * read here. Plain faces go through findFont, with the mapping of the rendering's context or else
 * the usual one. Styled faces are looked up by family and style suffix, and null means that no
 * such face is to be used.
 */
import type { FontMapping } from "../FontMapping.ts"
import { faceFamily } from "../names/fontFamilies.ts"
import { FONT_MAPPING } from "../names/fontMappings.ts"
import { getMappedFont } from "../names/getMappedFont.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { RendererContext } from "../RendererContext.ts"
import type { FontFamily } from "../TextMeasurer.ts"
import type { FacePiece, RunFonts, TextPathFontResolver } from "../TextPathFontResolver.ts"
import { findFont, type FontsByName } from "./findFont.ts"
import { isNameOf, styleSuffix } from "./registerFonts.ts"
import { splitByFace } from "./splitByFace.ts"

export class DefaultTextPathFontResolver implements TextPathFontResolver {
  readonly #fonts: FontsByName
  readonly #firstFont: ParsedFont | null

  constructor(fonts: FontsByName, firstFont: ParsedFont | null) {
    this.#fonts = fonts
    this.#firstFont = firstFont
  }

  resolveFont(
    fontFamily: FontFamily,
    fontFamilyEa: FontFamily,
    jpanFallback?: FontFamily,
    context?: RendererContext
  ): ParsedFont | null {
    const families = [fontFamily, fontFamilyEa, jpanFallback].filter(Boolean)
    // Only a request without any name gets the first font; names that all fail give null.
    if (families.length === 0) return this.#firstFont
    for (const family of families) {
      const font = findFont(this.#fonts, family, mappingOf(context))
      if (font) return font
    }
    return null
  }

  resolveVariantFont(
    family: string,
    bold: boolean,
    italic: boolean,
    context?: RendererContext
  ): ParsedFont | null {
    const suffix = styleSuffix(bold, italic)
    if (!suffix) return this.resolveFont(family, null, null, context)
    const own = this.#fonts.get(`${family} ${suffix}`)
    if (own) return own
    // A font that is there without this style is slanted or emboldened, not exchanged for another.
    const regular = this.#fonts.get(family)
    if (regular && isNameOf(regular, family)) return null
    const mapping = mappingOf(context)
    const standIn = findFont(this.#fonts, family, mapping)
    const names = [getMappedFont(family, mapping), standIn && faceFamily(standIn)]
    return names.map((name) => name && this.#fonts.get(`${name} ${suffix}`)).find(Boolean) || null
  }

  splitByFace(text: string, fonts: RunFonts): readonly FacePiece[] {
    return splitByFace(text, fonts, this.#fonts)
  }

  fontFiles(): readonly Uint8Array[] {
    // One face stands under several names, and the set lists it once.
    return Array.from(new Set(this.#fonts.values()), (font) => font.file())
  }
}

function mappingOf(context?: RendererContext): FontMapping {
  return context?.fontMapping ?? FONT_MAPPING
}
