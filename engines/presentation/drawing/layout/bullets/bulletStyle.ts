import { isGoogleFontsFamily } from "../../fonts/names/fontFamilies.ts"
import type { FontFamily } from "../../fonts/TextMeasurer.ts"
import type { RendererColor } from "../../model/RendererPaint.ts"
import type { RendererParagraphProperties } from "../../model/RendererText.ts"

/** The fonts of the Google Fonts catalogue have hardly any signs from here on … */
const FIRST_SIGN = 0x2100
/** … but for these. */
const GOOGLE_FONTS_SYMBOLS = new Set("™←↑→↓−")

/** The family to draw a bullet in; none for that of the text. */
export function resolveBulletFont(
  { bulletFont }: RendererParagraphProperties,
  bulletText: string,
  runFontFamily: FontFamily
): string | undefined {
  if (!isGoogleFontsFamily(bulletFont ?? runFontFamily)) return bulletFont
  const isCovered = Array.from(bulletText).every(
    (char) => char.codePointAt(0)! < FIRST_SIGN || GOOGLE_FONTS_SYMBOLS.has(char)
  )
  return isCovered ? bulletFont : "Arial"
}

/** In points. */
export function resolveBulletSizePt(
  props: RendererParagraphProperties,
  textFontSizePt: number
): number {
  const factor = lookAlikeScale(props)
  if (props.bulletSizePts !== undefined) return (props.bulletSizePts / 100) * factor
  if (props.bulletSizePct === null) return textFontSizePt * factor
  return ((textFontSizePt * props.bulletSizePct) / 100_000) * factor
}

/** By their codes in Wingdings, whose black square is smaller than what stands in for it. */
const lookAlikeScales: ReadonlyMap<string, number> = new Map([
  ["n", 0.8],
  ["\uf06e", 0.8]
])

function lookAlikeScale({ bullet, bulletFont }: RendererParagraphProperties): number {
  if (bullet?.type !== "char" || bulletFont?.toLowerCase() !== "wingdings") return 1
  return lookAlikeScales.get(bullet.char) ?? 1
}

export function resolveBulletColor(
  { bulletColor }: RendererParagraphProperties,
  runColor: RendererColor | null | undefined
): RendererColor | undefined {
  return bulletColor ?? runColor ?? undefined
}
