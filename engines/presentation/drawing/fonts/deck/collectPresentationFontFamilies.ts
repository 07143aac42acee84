/*
 * Works out from the names and characters in a deck which shipped fonts it needs. Each name is
 * turned into families or file paths, and the manifest then drops unknown keys and sets the order.
 */
import type { PptxSourceModel } from "../../../reading/deck/PptxSourceModel.ts"
import { getCjkFallbackFonts, isGoogleFontsFamily } from "../names/fontFamilies.ts"
import { FONT_MAPPING } from "../names/fontMappings.ts"
import { getMappedFont } from "../names/getMappedFont.ts"
import { bundledFontFamily, inManifestOrder } from "./bundledFamilies.ts"
import { fontNeedsOf } from "./fontNeeds.ts"
import { DEFAULT_FAMILY } from "./presentationFontFiles.ts"

/** Has arrows, ticks, Arabic and much else that the other families lack. */
const WIDEST_FAMILY = "DejaVu Sans"
const SYMBOL_FACE = "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans.ttf"
const GOOGLE_FONTS_BULLET_FACE =
  "node_modules/@expo-google-fonts/arimo/400Regular/Arimo_400Regular.ttf"
/**
 * Written in lower case, because `familiesFor` lowers a name before it looks here.
 */
const SYMBOL_FONTS = new Set([
  "wingdings",
  "wingdings 2",
  "wingdings 3",
  "webdings",
  "symbol",
  "marlett",
  "zapf dingbats",
  "opensymbol"
])

/** The shipped families that the deck's text is drawn with, and paths of single files. */
export function collectPresentationFontFamilies(source: PptxSourceModel): readonly string[] {
  const needs = fontNeedsOf(source)
  const wanted = new Set([DEFAULT_FAMILY])
  if (needs.some(({ needsWidest }) => needsWidest)) wanted.add(WIDEST_FAMILY)
  for (const name of new Set(needs.flatMap(({ names }) => names))) {
    for (const family of familiesFor(name)) wanted.add(family)
  }
  return inManifestOrder(wanted)
}

function familiesFor(name: string): readonly string[] {
  // A symbol font brings one file instead of a whole family, and is not mapped any further.
  if (SYMBOL_FONTS.has(name.toLowerCase())) return [SYMBOL_FACE]
  const mapped = getMappedFont(name, FONT_MAPPING) ?? name
  // Both the name itself and its mapped one may be shipped. Names that lead to no shipped family
  // give undefined and are filtered out; repeated families vanish in the caller's set.
  return [
    isGoogleFontsFamily(name) ? GOOGLE_FONTS_BULLET_FACE : undefined,
    bundledFontFamily(name),
    bundledFontFamily(mapped),
    ...getCjkFallbackFonts(mapped).map(bundledFontFamily)
  ].filter((family) => family !== undefined)
}
