/*
 * Draws the bullet of a line on that line's baseline. A path made from the outlines of a face is
 * tried first, and a text element with a chain of font families is what remains when that yields
 * nothing. Both ways take size, colour and family from the paragraph's properties through the same
 * resolvers, with a reference run filling in, so a bullet looks alike whichever way it is drawn.
 */
import { escapeXml } from "../../../../metafile/index.ts"
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { FontFamily } from "../../fonts/TextMeasurer.ts"
import type { TextPathFontResolver } from "../../fonts/TextPathFontResolver.ts"
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import { round } from "../../markup/round.ts"
import type { RendererColor } from "../../model/RendererPaint.ts"
import type { RendererParagraphProperties } from "../../model/RendererText.ts"
import type { LaidOutLine } from "../body/TextLayout.ts"
import {
  resolveBulletColor,
  resolveBulletFont,
  resolveBulletSizePt
} from "../bullets/bulletStyle.ts"
import { findBulletFace } from "../bullets/findBulletFace.ts"
import { bulletReference } from "../bullets/measureBulletWidth.ts"
import { buildFontFamilyValue } from "../faces/buildFontFamilyValue.ts"

/** As outlines where a face is there: a whole font for one dot would make the slide larger. */
export function renderBullet(line: LaidOutLine, context: RendererContext): string {
  const { bullet, paragraph, baseline } = line
  // Lines without a bullet give an empty string, so callers may ask for every line.
  if (!bullet) return ""
  const { text, x, textFontSize } = bullet
  const { properties } = paragraph
  const run = bulletReference(paragraph)
  const resolver = context.textPathFontResolver
  const paths = resolver
    ? renderBulletAsPath(
        text,
        x,
        baseline,
        properties,
        textFontSize,
        run?.color,
        resolver,
        context,
        run?.fontFamily,
        run?.fontFamilyEa
      )
    : []
  // The list is empty without a resolver, without a face and without outline data, and all three
  // cases go on to the text element.
  if (paths.length > 0) return paths.join("")
  const family = resolveBulletFont(properties, text, run?.fontFamily)
  const fonts = [family, run?.fontFamily, run?.fontFamilyEa]
  const used = fonts.find(Boolean)
  // Neither bold nor italic, in keeping with the style below, which writes no weight or slant.
  // Only the first family that is set is counted.
  if (used) context.fontUsageCollector?.add(used, text, false, false)
  const style = buildBulletStyleAttrs(properties, textFontSize, run?.color, fonts, context)
  const place = `x="${round(x)}" y="${round(baseline)}"`
  return `<text xml:space="preserve" ${place}><tspan ${style}>${escapeXml(text)}</tspan></text>`
}

export function buildBulletStyleAttrs(
  props: RendererParagraphProperties,
  textFontSizePt: number,
  runColor: RendererColor | null | undefined,
  bulletFontChain: readonly FontFamily[],
  context: RendererContext
): string {
  const family = buildFontFamilyValue(bulletFontChain, context)
  const color = resolveBulletColor(props, runColor)
  // The size keeps its unit of points here, whereas the path needs it in pixels. Parts that are
  // missing are left out, so without a colour no fill is written.
  const attributes = [
    `font-size="${resolveBulletSizePt(props, textFontSizePt)}pt"`,
    family && `font-family="${family}"`,
    color && fillAttributes(color)
  ]
  return attributes.filter(Boolean).join(" ")
}

/** One path element, or none where no face has the characters or nothing of them shows. */
export function renderBulletAsPath(
  bulletText: string,
  x: number,
  y: number,
  paraProps: RendererParagraphProperties,
  textFontSizePt: number,
  runColor: RendererColor | null | undefined,
  fontResolver: TextPathFontResolver,
  context: RendererContext,
  runFontFamily?: FontFamily,
  runFontFamilyEa?: FontFamily
): readonly string[] {
  const family = resolveBulletFont(paraProps, bulletText, runFontFamily)
  const run = { fontFamily: runFontFamily, fontFamilyEa: runFontFamilyEa }
  // The resolver that was passed in replaces the one in the context, so that the search for a face
  // uses it even where the two differ.
  const face = findBulletFace(bulletText, family, run, {
    ...context,
    textPathFontResolver: fontResolver
  })
  const sizePx = resolveBulletSizePt(paraProps, textFontSizePt) * PX_PER_PT
  const data = face?.outline(bulletText, x, y, sizePx)
  if (!data) return []
  // A path gets an explicit black where no colour is known, unlike the text element.
  const color = resolveBulletColor(paraProps, runColor) ?? { hex: "#000000", alpha: 1 }
  return [`<path d="${data}" ${fillAttributes(color)}/>`]
}

function fillAttributes({ hex, alpha }: RendererColor): string {
  // Nothing separates the two attributes here, so `opacityAttribute` has to bring its own leading
  // space.
  return `fill="${hex}"${opacityAttribute("fill-opacity", alpha)}`
}
