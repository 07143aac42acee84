import type { FontMapping } from "../FontMapping.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { FontFamily } from "../TextMeasurer.ts"
import { foldName, getMappedFont } from "./getMappedFont.ts"
import { GOOGLE_FONTS_FAMILIES } from "./googleFontsFamilies.ts"
import { STAND_INS } from "./standIns.ts"

const sameWidths = new Map(
  Object.entries(STAND_INS).flatMap(([family, { same = "" }]) =>
    same.split("|").map((name) => [foldName(name), family])
  )
)

/** The family whose letters have the very widths of a deck's font. */
export function metricCompatibleFamily(fontFamily: string): string | undefined {
  return sameWidths.get(foldName(fontFamily))
}

/** Whether measuring with the mapped family gives the widths of the deck's own font. */
export function isMetricCompatible(fontFamily: string, mappedFamily: string): boolean {
  return fontFamily === mappedFamily || metricCompatibleFamily(fontFamily) === mappedFamily
}

const HEAVY_WORD = /(?:bold|demi|heavy|black)$/i
/** These are heavy without saying so, unlike their stand-ins. */
const HEAVY_FAMILIES = new Set(["impact", "haettenschweiler", "anton", "abril fatface"])
const SEMI_BOLD = 600

/** Whether the family's name asks for a heavy weight, so that its text is drawn bold. */
export function isHeavyWeightName(fontFamily: FontFamily, mapping: FontMapping): boolean {
  if (!fontFamily) return false
  if (HEAVY_WORD.test(fontFamily) || HEAVY_FAMILIES.has(foldName(fontFamily))) return true
  return HEAVY_WORD.test(getMappedFont(fontFamily, mapping) ?? "")
}

/** Whether nothing is to be emboldened. Some black faces call their weight regular. */
export function isHeavyFace(font: ParsedFont): boolean {
  return font.weight >= SEMI_BOLD || HEAVY_WORD.test(faceFamily(font) ?? "")
}

/** The name by which people know the face's family. */
export function faceFamily(font: ParsedFont): string | undefined {
  return Object.values(font.preferredFamily)[0] ?? Object.values(font.fontFamily)[0]
}

const NONE: readonly string[] = []
let googleFonts: ReadonlySet<string> | null = null

export function isGoogleFontsFamily(name: FontFamily): boolean {
  googleFonts ??= new Set(GOOGLE_FONTS_FAMILIES.toLowerCase().split(/[|\n]/).filter(Boolean))
  return !!name && googleFonts.has(name.toLowerCase())
}

/** What a system may have instead of the families that CJK fonts are mapped to. */
const CJK_FONTS = {
  KR: ["Noto Sans KR", "Malgun Gothic", "Apple SD Gothic Neo", "NanumGothic", "UnDotum"],
  JP: ["Noto Sans JP", "Yu Gothic", "Meiryo", "Hiragino Sans", "MS PGothic", "IPAexGothic"],
  SC: ["Noto Sans SC", "Microsoft YaHei", "PingFang SC", "SimSun", "WenQuanYi Zen Hei"],
  TC: ["Noto Sans TC", "Microsoft JhengHei", "PingFang TC", "PMingLiU"]
}
/** The Latin letters of Korean and Chinese system fonts look much like these; those of Japanese ones don't. */
const LATIN_OF_CJK_FONTS = "Open Sans"
const ANY_REGION = Object.keys(CJK_FONTS).map((region) => `Noto Sans CJK ${region}`)
const cjkFallbacks = new Map(
  Object.entries(CJK_FONTS).flatMap(([region, fonts]) =>
    ["Sans", "Serif"].map((kind) => [
      `Noto ${kind} CJK ${region}`,
      [
        `Noto Sans CJK ${region}`,
        ...fonts,
        ...ANY_REGION,
        ...(region === "JP" ? [] : [LATIN_OF_CJK_FONTS])
      ]
    ])
  )
)

/** Families to try in order when the one for Chinese, Japanese or Korean is not there. */
export function getCjkFallbackFonts(mappedFamily: string): readonly string[] {
  return cjkFallbacks.get(mappedFamily) ?? NONE
}
