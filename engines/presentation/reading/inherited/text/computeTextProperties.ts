import { resolveColor, type SourceColor, withoutUndefined } from "../../../../office-files/index.ts"
import type { ParagraphProperties, RunProperties } from "../../text/TextBody.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type { ComputedParagraphProperties, ComputedRunProperties } from "../ComputedText.ts"
import { computeEffects } from "../paint/computeEffects.ts"
import { computeOutline } from "../paint/computeOutline.ts"
import { pickBulletSize } from "./mergeTextDefaults.ts"
import { resolveThemeRunFonts, resolveThemeTypeface } from "./resolveThemeRunFonts.ts"

/** What a run says itself over what it inherits. */
export function computeRunProperties(
  context: ComputeContext,
  own: RunProperties,
  inherited: ComputedRunProperties
): ComputedRunProperties {
  const { highlight, underlineColor, outline, effects } = own
  const { typeface, typefaceEa, typefaceCs } = resolveThemeRunFonts(context, own)
  const resolve = (color: SourceColor | undefined) => color && resolveColor(context, color)
  // Text without a fill and text with a colour are one choice.
  const hasFill = own.color !== undefined || own.noFill !== undefined
  return withoutUndefined({
    ...inherited,
    ...own,
    // A font that the theme lacks hides one that is farther away.
    typeface: own.typeface === undefined ? inherited.typeface : typeface,
    typefaceEa: own.typefaceEa === undefined ? inherited.typefaceEa : typefaceEa,
    typefaceCs: own.typefaceCs === undefined ? inherited.typefaceCs : typefaceCs,
    color: hasFill ? resolve(own.color) : inherited.color,
    noFill: hasFill ? own.noFill : inherited.noFill,
    cap: own.noCaps ? undefined : (own.cap ?? inherited.cap),
    highlight: highlight ? resolve(highlight) : inherited.highlight,
    underlineColor: underlineColor ? resolve(underlineColor) : inherited.underlineColor,
    // Lines of text have no pictures, so no part is asked for one.
    outline: outline ? computeOutline(context, outline, "") : inherited.outline,
    effects: effects ? computeEffects(context, effects) : inherited.effects
  })
}

/** What a paragraph says itself over what it inherits. `styles` are those it inherits from, the nearest first. */
export function computeParagraphProperties(
  context: ComputeContext,
  own: ParagraphProperties,
  inherited: ComputedParagraphProperties,
  styles: readonly ParagraphProperties[]
): ComputedParagraphProperties {
  const { defaultRunProperties: _, bulletFont, bulletColor, ...properties } = own
  // Taking the text's font or colour is a choice too.
  const hasFont = bulletFont !== undefined || own.bulletFontFollowsText !== undefined
  const hasColor = bulletColor !== undefined || own.bulletColorFollowsText !== undefined
  return withoutUndefined({
    ...inherited,
    ...properties,
    bulletFont: hasFont ? resolveThemeTypeface(context, bulletFont) : inherited.bulletFont,
    bulletFontFollowsText: (hasFont ? own : inherited).bulletFontFollowsText,
    bulletColor: hasColor
      ? bulletColor && resolveColor(context, bulletColor)
      : inherited.bulletColor,
    bulletColorFollowsText: (hasColor ? own : inherited).bulletColorFollowsText,
    bulletSizePts: undefined,
    bulletSizePct: undefined,
    ...pickBulletSize(own, styles)
  })
}
