/*
 * Reads list styles, paragraph properties and run properties from their XML elements into plain
 * records. A list style is made of paragraph properties, and these in turn hold the run properties
 * that their text starts from. What an element does not say stays undefined and is dropped by
 * withoutUndefined, so a reader of the record can tell "not set" from an explicit false or zero.
 * Colours, fills and lines go to the paint parsers, with one simplification: a gradient or pattern
 * on a text shrinks to a single colour.
 */
import {
  asEmu,
  collectColorChildren,
  decodeReferences,
  emuAttr,
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  hasChildren,
  isElement,
  isTrue,
  numericAttr,
  parseColorElement,
  type SourceColor,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import { parseEffectList } from "../paint/parseEffectList.ts"
import { parseFill } from "../paint/parseFill.ts"
import { parseLineWithFill } from "../paint/parseLine.ts"
import type { SourceLine } from "../paint/SourceLine.ts"
import type {
  ParagraphProperties,
  RunProperties,
  TabStop,
  TextAlign,
  TextBullet,
  TextSpacing,
  TextStyle
} from "./TextBody.ts"

/**
 * Runs from lvl1pPr to lvl9pPr, so index 0 holds the first level. That matches the zero-based
 * `lvl` attribute of a paragraph, which is clamped to 0 to 8 below.
 */
const LEVELS = Array.from({ length: 9 }, (_, index) => `lvl${index + 1}pPr`)

/** A list style: of a text, of a master or of the whole deck. */
export function parseTextStyle(element: XmlNode | undefined): TextStyle | undefined {
  // Most texts have an empty one.
  if (!isElement(element)) return undefined
  const defaultParagraph = parseParagraphProperties(getChild(element, "defPPr"))
  // A level that is missing keeps its place as undefined. Filtering the gaps out would shift the
  // later levels to wrong indexes.
  const levels = LEVELS.map((name) => parseParagraphProperties(getChild(element, name)))
  if (!defaultParagraph && levels.every((level) => !level)) return undefined
  return withoutUndefined({ defaultParagraph, levels })
}

/**
 * Serves a paragraph's own properties as well as each level of a list style. Lengths go through
 * emuAttr, while spacing and bullet sizes keep the number that numericAttr gives, without scaling.
 */
export function parseParagraphProperties(
  element: XmlNode | undefined
): ParagraphProperties | undefined {
  if (element === undefined) return undefined
  // Fractions are cut and the range is forced to 0 to 8 further down: 2.7 becomes 2, 12 becomes 8
  // and -1 becomes 0. The result can therefore index the nine levels directly.
  const level = numericAttr(element, "lvl")
  const bulletSize = getChild(element, "buSzPct")
  // The three "FollowsText" flags are true or absent, never false, because `|| undefined` lets
  // withoutUndefined drop them. An alignment that the map lacks also ends as absent.
  return withoutUndefined({
    align: ALIGNMENTS.get(getAttr(element, "algn")),
    level: level === undefined ? undefined : Math.min(8, Math.max(0, Math.trunc(level))),
    marginLeft: emuAttr(element, "marL"),
    marginRight: emuAttr(element, "marR"),
    indent: emuAttr(element, "indent"),
    rightToLeft: flagOf(element, "rtl"),
    lineSpacing: parseSpacing(getChild(element, "lnSpc")),
    spaceBefore: parseSpacing(getChild(element, "spcBef")),
    spaceAfter: parseSpacing(getChild(element, "spcAft")),
    bullet: parseBullet(element),
    bulletSizePts: numericAttr(getChild(element, "buSzPts"), "val"),
    bulletSizePct: numericAttr(bulletSize, "val"),
    bulletSizeFollowsText: hasChild(element, "buSzTx") || undefined,
    bulletFont: getAttr(getChild(element, "buFont"), "typeface"),
    bulletFontFollowsText: hasChild(element, "buFontTx") || undefined,
    bulletColor: parseColorElement(getChild(element, "buClr")),
    bulletColorFollowsText: hasChild(element, "buClrTx") || undefined,
    tabStops: parseTabStops(getChild(element, "tabLst")),
    defaultTabSize: emuAttr(element, "defTabSz"),
    defaultRunProperties: parseRunProperties(getChild(element, "defRPr"))
  })
}

/**
 * The key type admits undefined so that a missing attribute can be looked up without a check.
 * Variants collapse here: justLow reads as justify, thaiDist as distribute.
 */
const ALIGNMENTS: ReadonlyMap<string | undefined, TextAlign> = new Map([
  ["l", "left"],
  ["ctr", "center"],
  ["r", "right"],
  ["just", "justify"],
  ["justLow", "justify"],
  ["dist", "distribute"],
  ["thaiDist", "distribute"]
])

/**
 * Points win when both forms are present, whatever their order in the XML. Values stay in the
 * units of the file, hundredths of a point or thousandths of a percent: 1400 means 14 points, and
 * "90%" arrives as 90000.
 */
export function parseSpacing(element: XmlNode | undefined): TextSpacing | undefined {
  const points = numericAttr(getChild(element, "spcPts"), "val")
  // The comparison with undefined lets a spacing of 0 points count as set.
  if (points !== undefined) return { type: "pts", value: points }
  const percent = numericAttr(getChild(element, "spcPct"), "val")
  return percent === undefined ? undefined : { type: "pct", value: percent }
}

/** A picture as bullet has no record: the paragraph inherits its bullet. */
export function parseBullet(properties: XmlNode | undefined): TextBullet | undefined {
  // The order of the checks decides when several bullets are given: none beats a character, and a
  // character beats numbering.
  if (hasChild(properties, "buNone")) return { type: "none" }
  const character = getChild(properties, "buChar")
  if (character !== undefined)
    return { type: "char", char: decodeCharacters(getAttr(character, "char") ?? "•") }
  const numbering = getChild(properties, "buAutoNum")
  if (numbering === undefined) return undefined
  // A scheme outside the set below becomes arabicPeriod, so a new scheme must be added there
  // before it can pass through.
  const scheme = getAttr(numbering, "type") ?? ""
  return {
    type: "autoNum",
    scheme: VALID_AUTO_NUM_SCHEMES.has(scheme) ? scheme : "arabicPeriod",
    startAt: numericAttr(numbering, "startAt") ?? 1
  }
}

/** Some programs escape the sign twice, and nobody wants a "&#8226;" before his text. */
function decodeCharacters(bullet: string): string {
  // For example, `&amp;#8226;` in the XML leaves `&#8226;` after parsing, and this second decoding
  // makes it "•".
  return bullet.includes("&#") ? decodeReferences(bullet) : bullet
}

const VALID_AUTO_NUM_SCHEMES: ReadonlySet<string> = new Set([
  "arabicPeriod",
  "arabicParenR",
  "arabicPlain",
  "romanUcPeriod",
  "romanLcPeriod",
  "alphaUcPeriod",
  "alphaLcPeriod",
  "alphaUcParenR",
  "alphaLcParenR"
])

/**
 * An absent list gives undefined, whereas a list without tabs gives an empty array. A tab without
 * a position sits at 0.
 */
function parseTabStops(list: XmlNode | undefined): readonly TabStop[] | undefined {
  if (list === undefined) return undefined
  return getChildArray(list, "tab").map((tab) =>
    withoutUndefined({
      position: emuAttr(tab, "pos") ?? asEmu(0),
      align: TAB_ALIGNMENTS.get(getAttr(tab, "algn"))
    })
  )
}

const TAB_ALIGNMENTS: ReadonlyMap<string | undefined, NonNullable<TabStop["align"]>> = new Map([
  ["l", "left"],
  ["ctr", "center"],
  ["r", "right"],
  ["dec", "decimal"]
])

/**
 * Underline and strike have three outcomes: absent stays absent, "none" or "noStrike" gives false,
 * anything else gives true. Numbers are scaled here: sz 1250 becomes 12.5 points and baseline
 * -25000 becomes -25 percent.
 */
export function parseRunProperties(element: XmlNode | undefined): RunProperties | undefined {
  if (element === undefined) return undefined
  const underline = getAttr(element, "u")
  const strike = getAttr(element, "strike")
  const baseline = numericAttr(element, "baseline")
  const cap = getAttr(element, "cap")
  const size = numericAttr(element, "sz")
  const attributes = withoutUndefined({
    bold: flagOf(element, "b"),
    italic: flagOf(element, "i"),
    underline: underline === undefined ? undefined : underline !== "none",
    underlineStyle: underline === "none" ? undefined : underline,
    strikethrough: strike === undefined ? undefined : strike !== "noStrike",
    baseline: baseline === undefined ? undefined : baseline / 1000,
    charSpacing: numericAttr(element, "spc"),
    cap: cap === "small" || cap === "all" ? cap : undefined,
    noCaps: cap === "none" || undefined,
    fontSize: size === undefined ? undefined : size / 100,
    language: getAttr(element, "lang")
  })
  // Most runs have nothing but attributes, and a deck has thousands of them.
  return hasChildren(element) ? { ...attributes, ...parseRunPropertyChildren(element) } : attributes
}

/**
 * Its keys do not overlap with those read from attributes, so the caller can spread both into one
 * record without one overwriting the other.
 */
function parseRunPropertyChildren(element: XmlNode): RunProperties {
  const typeface = (name: string) => getAttr(getChild(element, name), "typeface")
  return withoutUndefined({
    underlineColor: parseColorElement(getChild(getChild(element, "uFill"), "solidFill")),
    highlight: parseColorElement(getChild(element, "highlight")),
    outline: parseTextOutline(getChild(element, "ln")),
    effects: parseEffectList(getChild(element, "effectLst")),
    typeface: typeface("latin"),
    typefaceEa: typeface("ea"),
    typefaceCs: typeface("cs"),
    typefaceSym: typeface("sym"),
    color: parseTextColor(element),
    noFill: hasChild(element, "noFill") || undefined
  })
}

/** Texts have one colour here: that in the middle of a gradient, the foreground of a pattern. */
function parseTextColor(properties: XmlNode): SourceColor | undefined {
  return (
    parseColorElement(getChild(properties, "solidFill")) ??
    parseMiddleColor(getChild(properties, "gradFill")) ??
    parseColorElement(getChild(getChild(properties, "pattFill"), "fgClr"))
  )
}

/**
 * Half of the scale of gradient positions, which runs from 0 to 100000.
 */
const MIDDLE = 50_000

/**
 * Takes the first colour of the stop nearest the middle. With stops at 0 and 40000 the distances
 * are 50000 and 10000, so the second wins. Of two equally near stops the earlier one wins, as the
 * sort is stable. Without stops the result is undefined, and the caller goes on to the pattern.
 */
function parseMiddleColor(gradient: XmlNode | undefined): SourceColor | undefined {
  const stops = getChildArray(getChild(gradient, "gsLst"), "gs").map((stop) => ({
    distance: Math.abs((numericAttr(stop, "pos") ?? 0) - MIDDLE),
    colors: collectColorChildren(stop)
  }))
  return stops.toSorted((a, b) => a.distance - b.distance)[0]?.colors[0]
}

/**
 * A fill that comes back as raw is left out, but the rest of the line is still parsed.
 */
function parseTextOutline(line: XmlNode | undefined): SourceLine | undefined {
  if (line === undefined) return undefined
  const fill = parseFill(line, () => "")
  // A text has no place to keep what can't be read.
  return parseLineWithFill(line, fill?.kind === "raw" ? undefined : fill)
}

/**
 * Keeps an explicit `b="0"` as false, apart from a missing attribute, so that a run can switch off
 * what it would inherit.
 */
function flagOf(element: XmlNode, name: string): boolean | undefined {
  const written = getAttr(element, name)
  return written === undefined ? undefined : isTrue(written)
}
