/*
 * Reads the references of a drawing to the theme's fills, lines, effects and fonts, each with an
 * index and a colour.
 */
import {
  getAttr,
  getChild,
  numericAttr,
  parseColorElement,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { FontReference, ShapeStyle, StyleReference } from "./ShapeNode.ts"

export function parseShapeStyle(style: XmlNode | undefined): ShapeStyle | undefined {
  if (style === undefined) return undefined
  const parsed: ShapeStyle = withoutUndefined({
    fillRef: parseStyleReference(getChild(style, "fillRef")),
    lineRef: parseStyleReference(getChild(style, "lnRef")),
    effectRef: parseStyleReference(getChild(style, "effectRef")),
    fontRef: parseFontReference(getChild(style, "fontRef"))
  })
  // A style without a single reference counts as no style.
  return Object.keys(parsed).length > 0 ? parsed : undefined
}

export function parseStyleReference(reference: XmlNode | undefined): StyleReference | undefined {
  if (reference === undefined) return undefined
  // A reference without "idx" gets index 0, so that the reference itself isn't lost.
  return withoutUndefined({
    index: numericAttr(reference, "idx") ?? 0,
    color: parseColorElement(reference)
  })
}

function parseFontReference(reference: XmlNode | undefined): FontReference | undefined {
  if (reference === undefined) return undefined
  // Fonts are referred to by a word such as "minor" and not by a number, hence the text and the
  // fallback "none".
  return withoutUndefined({
    font: getAttr(reference, "idx") ?? "none",
    color: parseColorElement(reference)
  })
}
