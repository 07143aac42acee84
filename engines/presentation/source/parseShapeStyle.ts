/*
 * Reads a shape's style: its references to fill, line, effect and font, each with the colour it
 * may carry. A missing element gives undefined, and missing parts are left out of the records.
 */
import { parseColorElement } from "../colours/parseColor.ts"
import { withoutUndefined } from "../withoutUndefined.ts"
import { getAttr, getChild, numericAttr } from "../xml/readXml.ts"
import type { XmlNode } from "../xml/XmlElement.ts"
import type { FontReference, ShapeStyle, StyleReference } from "./ShapeNode.ts"

export function parseShapeStyle(style: XmlNode | undefined): ShapeStyle | undefined {
  if (style === undefined) return undefined
  const parsed: ShapeStyle = withoutUndefined({
    fillRef: parseStyleReference(getChild(style, "fillRef")),
    lineRef: parseStyleReference(getChild(style, "lnRef")),
    effectRef: parseStyleReference(getChild(style, "effectRef")),
    fontRef: parseFontReference(getChild(style, "fontRef"))
  })
  // Works because absent references have been removed, not set to undefined. A style without any
  // is the same as no style.
  return Object.keys(parsed).length > 0 ? parsed : undefined
}

export function parseStyleReference(reference: XmlNode | undefined): StyleReference | undefined {
  if (reference === undefined) return undefined
  // A reference that is present always gives a record: without an "idx" it gets index 0, and so
  // keeps the style from being empty.
  return withoutUndefined({
    index: numericAttr(reference, "idx") ?? 0,
    color: parseColorElement(reference)
  })
}

function parseFontReference(reference: XmlNode | undefined): FontReference | undefined {
  if (reference === undefined) return undefined
  // Here "idx" is a word and not a number, so it is read as text.
  return withoutUndefined({
    font: getAttr(reference, "idx") ?? "none",
    color: parseColorElement(reference)
  })
}
