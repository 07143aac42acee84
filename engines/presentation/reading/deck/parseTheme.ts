/*
 * Reads a theme part into its colours, fonts and format lists. Most of it comes from the plain
 * tree, which is addressed by element name. The fill lists also need the ordered tree, because
 * they mix elements of different names and style references count their entries by place. The
 * smaller parsers take their scheme element directly, so they also work on one found elsewhere.
 */
import {
  childrenInOrder,
  type ColorScheme,
  getAttr,
  getChild,
  getChildArray,
  localName,
  navigateOrdered,
  orderedChildChildren,
  type OrderedXml,
  parseColorScheme,
  type PartPath,
  withoutUndefined,
  type XmlElement,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { parseEffectList } from "../paint/parseEffectList.ts"
import { parseFill } from "../paint/parseFill.ts"
import { parseLine } from "../paint/parseLine.ts"
import type { SourceFill } from "../paint/SourceFill.ts"
import type { FontScheme, FormatScheme, Theme } from "./Theme.ts"

/** `ordered` is the theme's content in order. */
export function parseTheme(
  root: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  ordered: OrderedXml | undefined
): Theme {
  // A theme without this element still gives a record, with its schemes left out.
  const elements = getChild(root, "themeElements")
  return withoutUndefined({
    partPath,
    name: getAttr(root, "name"),
    colorScheme: parseColorScheme(getChild(elements, "clrScheme")),
    fontScheme: parseFontScheme(getChild(elements, "fontScheme")),
    formatScheme: parseFormatScheme(getChild(elements, "fmtScheme"), nextId, ordered),
    handle: { partPath }
  })
}

/** The colours that a chart has in place of its slide's. */
export function parseThemeOverrideColorScheme(root: XmlNode | undefined): ColorScheme | undefined {
  // Here the colour scheme is a direct child of the root, with no "themeElements" between.
  return parseColorScheme(getChild(root, "clrScheme"))
}

export function parseFontScheme(scheme: XmlNode | undefined): FontScheme | undefined {
  if (scheme === undefined) return undefined
  const major = getChild(scheme, "majorFont")
  const minor = getChild(scheme, "minorFont")
  return withoutUndefined({
    name: getAttr(scheme, "name"),
    majorLatin: typeface(major, "latin"),
    minorLatin: typeface(minor, "latin"),
    majorEastAsian: typeface(major, "ea"),
    minorEastAsian: typeface(minor, "ea"),
    majorComplexScript: typeface(major, "cs"),
    minorComplexScript: typeface(minor, "cs"),
    majorJapanese: japaneseTypeface(major),
    minorJapanese: japaneseTypeface(minor)
  })
}

function typeface(fonts: XmlNode | undefined, name: string): string | undefined {
  // A typeface written as "" is returned as such, which is different from undefined for a font
  // that isn't there.
  return getAttr(getChild(fonts, name), "typeface")
}

function japaneseTypeface(fonts: XmlNode | undefined): string | undefined {
  // Fonts for single scripts are siblings with the same element name, told apart by their "script"
  // attribute.
  const font = getChildArray(fonts, "font").find((font) => getAttr(font, "script") === "Jpan")
  return getAttr(font, "typeface")
}

export function parseFormatScheme(
  scheme: XmlNode | undefined,
  nextId: SidecarIdFactory,
  orderedTheme: OrderedXml | undefined
): FormatScheme | undefined {
  if (scheme === undefined) return undefined
  // Starts from the theme's content, so the path leaves out the root itself.
  const ordered = navigateOrdered(orderedTheme, ["themeElements", "fmtScheme"])
  const fills = (name: string) => parseFillStyleList(getChild(scheme, name), ordered, name, nextId)
  // Lines and effect styles each have one element name, so the plain tree already gives them in
  // order. An effect style that yields no list becomes {}, since dropping it would shift the
  // entries after it.
  return withoutUndefined({
    name: getAttr(scheme, "name"),
    fillStyles: fills("fillStyleLst"),
    lineStyles: getChildArray(getChild(scheme, "lnStyleLst"), "ln").map((line) =>
      parseLine(line, nextId)
    ),
    effectStyles: getChildArray(getChild(scheme, "effectStyleLst"), "effectStyle").map(
      (style) => parseEffectList(getChild(style, "effectLst")) ?? {}
    ),
    backgroundFillStyles: fills("bgFillStyleLst")
  })
}

/** In document order, since style references count the entries. */
export function parseFillStyleList(
  list: XmlNode | undefined,
  orderedScheme: OrderedXml | undefined,
  name: string,
  nextId: SidecarIdFactory
): SourceFill[] {
  const ordered = orderedChildChildren(orderedScheme, name)
  // Without the ordered tree the places can't be known, so the list is empty rather than in a
  // doubtful order.
  if (list === undefined || !ordered) return []
  // For solid, gradient, solid the plain tree has both solid fills under one name, and only the
  // ordered walk puts the gradient back between them. Each node is wrapped under its own name
  // because parseFill looks for the fill among the children of what it gets. Other elements, such
  // as extensions, are passed over.
  return childrenInOrder(list, ordered).flatMap(({ name, node }) =>
    FILL_LOCAL_NAMES.has(localName(name))
      ? (parseFill({ [name]: node } as XmlElement, nextId) ?? [])
      : []
  )
}

const FILL_LOCAL_NAMES: ReadonlySet<string> = new Set([
  "noFill",
  "solidFill",
  "gradFill",
  "blipFill",
  "pattFill",
  "grpFill"
])
