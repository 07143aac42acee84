/*
 * Measures how wide a bullet is, taking size and fonts from the first run with text where the
 * bullet has none of its own. A face that is found measures it by itself; otherwise the text
 * measurer does.
 */
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererParagraph, RendererRunProperties } from "../../model/RendererText.ts"
import { resolveBulletFont, resolveBulletSizePt } from "./bulletStyle.ts"
import { findBulletFace } from "./findBulletFace.ts"

/** In pixels. */
export function measureBulletWidth(
  bulletText: string,
  paragraph: RendererParagraph,
  defaultFontSize: number,
  fontScale: number,
  context: RendererContext
): number {
  const { properties } = paragraph
  const run = bulletReference(paragraph)
  // The scale comes in with the text's size: 20 at 0.5 and a bullet of 50% give 5. A bullet with
  // its own size in points isn't scaled.
  const sizePt = resolveBulletSizePt(
    properties,
    lineFontSize(paragraph, defaultFontSize) * fontScale
  )
  const family = resolveBulletFont(properties, bulletText, run?.fontFamily)
  const face = findBulletFace(bulletText, family, run, context)
  // A face takes its size in pixels, the measurer below in points.
  if (face) return face.advanceWidth(bulletText, sizePt * PX_PER_PT)
  return context.textMeasurer.measureTextWidth(
    bulletText,
    sizePt,
    false,
    family ?? run?.fontFamily,
    run?.fontFamilyEa,
    context
  )
}

/** The run that a bullet looks like. */
export function bulletReference({ runs }: RendererParagraph): RendererRunProperties | undefined {
  // Empty runs are passed over; a paragraph without text gives undefined.
  return runs.find(({ text }) => text !== "")?.properties
}

/** In points, before it is scaled: that of the first text. */
export function lineFontSize(paragraph: RendererParagraph, defaultFontSize: number): number {
  return bulletReference(paragraph)?.fontSize ?? defaultFontSize
}
