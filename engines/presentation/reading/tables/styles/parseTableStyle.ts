/*
 * Reads the XML of table styles into TableStyle records. A list is split into styles, a style into
 * its named parts and its background, and a part into borders, fill and text. Borders and fills
 * are either written out or refer to the theme, and the written one wins. One id factory is handed
 * down through a whole list, so all its styles draw sidecar ids from the same source. Fields that
 * the XML doesn't set are left out, which lets another part of the style show through when parts
 * are combined.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  parseColorElement,
  parseXmlTrees,
  type PartPath,
  withoutUndefined,
  type XmlNode
} from "../../../../office-files/index.ts"
import type { SidecarIdFactory } from "../../origin/RawSidecar.ts"
import { createSidecarIdFactory } from "../../origin/rawSidecars.ts"
import { parseFill } from "../../paint/parseFill.ts"
import { parseLine } from "../../paint/parseLine.ts"
import { parseStyleReference } from "../../shapes/parseShapeStyle.ts"
import { themeFonts } from "../../text/themeFonts.ts"
import {
  TABLE_STYLE_BORDER_NAMES,
  TABLE_STYLE_PARTS,
  type TableStyle,
  type TableStyleBorder,
  type TableStyleFill,
  type TableStyleFont,
  type TableStylePart,
  type TableStyleText
} from "./TableStyle.ts"

/** The styles that a deck brings along, by `normalizeStyleId`. Throws for what is no XML. */
export function parseTableStyleList(
  text: string,
  partPath: PartPath
): ReadonlyMap<string, TableStyle> {
  // One factory for the whole list; a new one for each style would start its ids afresh within the
  // same part.
  const nextId = createSidecarIdFactory(partPath)
  const list = getChild(parseXmlTrees(text).plain, "tblStyleLst")
  return new Map(
    getChildArray(list, "tblStyle").flatMap((style) => {
      // A style without an id can't be looked up and is dropped. Of two with the same id the later
      // one wins, as a Map keeps the last value for a key.
      const id = getAttr(style, "styleId")
      return id === undefined ? [] : [[normalizeStyleId(id), parseTableStyle(style, nextId)]]
    })
  )
}

/**
 * Both sides of a lookup must go through this: " {own}" and "{OWN}" are the same style.
 */
export function normalizeStyleId(id: string): string {
  return id.trim().toUpperCase()
}

export function parseTableStyle(style: XmlNode, nextId: SidecarIdFactory): TableStyle {
  const parts = TABLE_STYLE_PARTS.flatMap((name) => {
    const part = getChild(style, name)
    return part === undefined ? [] : [[name, parseTableStylePart(part, nextId)] as const]
  })
  // The background is no part of TABLE_STYLE_PARTS, as it has no borders or text; tblBg holds its
  // fill directly, just as tcStyle does for a cell.
  const background = parseStyleFill(getChild(style, "tblBg"), nextId)
  return { ...Object.fromEntries(parts), ...(background && { background }) }
}

export function parseTableStylePart(part: XmlNode, nextId: SidecarIdFactory): TableStylePart {
  const style = getChild(part, "tcStyle")
  const lines = getChild(style, "tcBdr")
  const borders = TABLE_STYLE_BORDER_NAMES.flatMap((name) => {
    const border = parseStyleBorder(getChild(lines, name), nextId)
    return border ? [[name, border] as const] : []
  })
  // `borders` and `text` are present even when empty, and computeCellStyle indexes `borders`
  // without a check. Only `fill` can be missing.
  return withoutUndefined({
    borders: Object.fromEntries(borders),
    fill: parseStyleFill(style, nextId),
    text: parseTableStyleText(getChild(part, "tcTxStyle"))
  })
}

function parseStyleBorder(
  border: XmlNode | undefined,
  nextId: SidecarIdFactory
): TableStyleBorder | undefined {
  // A written line hides a reference beside it; the reference is read only when there is no ln.
  const line = getChild(border, "ln")
  if (line !== undefined) return { line: parseLine(line, nextId) }
  const reference = parseStyleReference(getChild(border, "lnRef"))
  return reference && { reference }
}

function parseStyleFill(
  holder: XmlNode | undefined,
  nextId: SidecarIdFactory
): TableStyleFill | undefined {
  // As with borders, a reference counts only when no fill could be read.
  const fill = parseFill(getChild(holder, "fill"), nextId)
  if (fill) return { fill }
  const reference = parseStyleReference(getChild(holder, "fillRef"))
  return reference && { reference }
}

export function parseTableStyleText(text: XmlNode | undefined): TableStyleText {
  // The reference may bring a colour as well as a font. A colour that stands directly in the text
  // style goes before it.
  const fontReference = getChild(text, "fontRef")
  return withoutUndefined({
    bold: parseOnOff(getAttr(text, "b")),
    italic: parseOnOff(getAttr(text, "i")),
    color: parseColorElement(text) ?? parseColorElement(fontReference),
    font: parseTableStyleFont(getChild(text, "font"), getAttr(fontReference, "idx"))
  })
}

/** "def" leaves it to the table around. */
function parseOnOff(written: string | undefined): boolean | undefined {
  if (written === "on" || written === "1" || written === "true") return true
  // False is an answer of its own: it takes away the bold of an earlier part, while undefined
  // leaves it.
  return written === "off" || written === "0" || written === "false" ? false : undefined
}

export function parseTableStyleFont(
  font: XmlNode | undefined,
  referenceIndex: string | undefined
): TableStyleFont | undefined {
  // A font element replaces the reference entirely: scripts it doesn't name stay unset and aren't
  // filled from the theme. Without it, an index other than "major" or "minor" gives no font.
  if (font !== undefined) {
    const typeface = (name: string) => getAttr(getChild(font, name), "typeface")
    return withoutUndefined({
      typeface: typeface("latin"),
      typefaceEa: typeface("ea"),
      typefaceCs: typeface("cs")
    })
  }
  return referenceIndex === "major" || referenceIndex === "minor"
    ? themeFonts(referenceIndex)
    : undefined
}
