/*
 * Works out which shipped fonts a deck needs before it is drawn. Model parts are walked as plain
 * objects and raw diagram and chart parts are searched as XML; both yield the same FontNeeds,
 * names plus a flag for unusual characters. The names are then mapped to bundled families or font
 * files and put in manifest order. Needs are remembered per part object, so a part must not be
 * changed once it has been read.
 */
import type { RawPart } from "../../package/PackageGraph.ts"
import type { PptxSourceModel } from "../../source/PptxSourceModel.ts"
import { decodeXml } from "../../xml/decodeXml.ts"
import { getCjkFallbackFonts, isGoogleFontsFamily } from "../names/fontFamilies.ts"
import { FONT_MAPPING } from "../names/fontMappings.ts"
import { getMappedFont } from "../names/getMappedFont.ts"
import { bundledFontFamily, inManifestOrder } from "./bundledFamilies.ts"
import { DEFAULT_FAMILY } from "./presentationFontFiles.ts"

/** Has arrows, ticks, Arabic and much else that the other families lack. */
const WIDEST_FAMILY = "DejaVu Sans"
const SYMBOL_FACE = "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans.ttf"
const GOOGLE_FONTS_BULLET_FACE =
  "node_modules/@expo-google-fonts/arimo/400Regular/Arimo_400Regular.ttf"
/**
 * In lower case, because familiesFor lowers a name before it looks here.
 */
const SYMBOL_FONTS = new Set([
  "wingdings",
  "wingdings 2",
  "wingdings 3",
  "webdings",
  "symbol",
  "marlett",
  "zapf dingbats",
  "opensymbol"
])

/**
 * A new model field that holds a typeface must be added here, or its font is not collected.
 */
const FONT_NAME_FIELDS = new Set([
  "typeface",
  "typefaceEa",
  "typefaceCs",
  "typefaceSym",
  "bulletFont",
  "majorLatin",
  "minorLatin",
  "majorEastAsian",
  "minorEastAsian",
  "majorComplexScript",
  "minorComplexScript",
  "majorJapanese",
  "minorJapanese"
])
const TEXT_FIELDS = new Set(["text", "char"])
/**
 * Subtrees under these names are not walked, so fonts and characters in them don't count.
 */
const UNRENDERED_FIELDS = new Set(["handle", "rawSidecars", "builds", "transition"])

/** Parts that are drawn, but not read into the model: what a diagram shows, and charts. */
const DRAWN_RAW_PARTS = new Set([
  "application/vnd.ms-office.drawingml.diagramDrawing+xml",
  "application/vnd.openxmlformats-officedocument.drawingml.chart+xml"
])
/**
 * Either kind of quote, each with its own group. The leading blank keeps out attributes whose
 * names merely end in typeface.
 */
const TYPEFACE_ATTRIBUTE = /\stypeface\s*=\s*(?:"([^"<]*)"|'([^'<]*)')/g

/** Hebrew, Arabic, Armenian, Georgian, arrows, and signs. */
const NEEDS_WIDEST =
  /[\u0530-\u07ff\u08a0-\u08ff\u10a0-\u10ff\u2190-\u21ff\u2300-\u2bff\ufb1d-\ufdff\ufe70-\ufefc]/

/** What one part says about the fonts that it needs. */
interface FontNeeds {
  readonly names: readonly string[]
  readonly needsWidest: boolean
}

/** The shipped families that the deck's text is drawn with, and paths of single files. */
export function collectPresentationFontFamilies(source: PptxSourceModel): readonly string[] {
  const { presentation, slides, slideLayouts, slideMasters, themes, packageGraph } = source
  const needs = [
    ...[presentation, ...slides, ...slideLayouts, ...slideMasters, ...themes].map(needsOf),
    ...(packageGraph.rawParts ?? [])
      .filter((part) => part.kind === "binary" && DRAWN_RAW_PARTS.has(part.contentType))
      .map(rawNeedsOf)
  ]
  // The default family is wanted even by a deck that names no font.
  const wanted = new Set([DEFAULT_FAMILY])
  if (needs.some(({ needsWidest }) => needsWidest)) wanted.add(WIDEST_FAMILY)
  for (const name of new Set(needs.flatMap(({ names }) => names))) {
    for (const family of familiesFor(name)) wanted.add(family)
  }
  return inManifestOrder(wanted)
}

function familiesFor(name: string): readonly string[] {
  // Symbol fonts all end at one file and skip the mapping below.
  if (SYMBOL_FONTS.has(name.toLowerCase())) return [SYMBOL_FACE]
  const mapped = getMappedFont(name, FONT_MAPPING) ?? name
  // Asks for the name itself and for its substitute. What isn't bundled gives undefined and is
  // filtered out; doubles vanish in the caller's set.
  return [
    isGoogleFontsFamily(name) ? GOOGLE_FONTS_BULLET_FACE : undefined,
    bundledFontFamily(name),
    bundledFontFamily(mapped),
    ...getCjkFallbackFonts(mapped).map(bundledFontFamily)
  ].filter((family) => family !== undefined)
}

/** Typefaces that a part of the source model names. */
export function fontNamesOf(part: object): readonly string[] {
  return needsOf(part).names
}

/** Typefaces that a part names which is kept as it was read. */
export function diagramFontNamesOf(part: RawPart): readonly string[] {
  return rawNeedsOf(part).names
}

const needsByPart = new WeakMap<object, FontNeeds>()

function needsOf(part: object): FontNeeds {
  return remembered(part, () => {
    const names = new Set<string>()
    let needsWidest = false
    // A stack in place of recursion. Visited nodes aren't recorded, so apart from skipped fields
    // the model must have no cycles.
    const pending = [part]
    for (let node = pending.pop(); node; node = pending.pop()) {
      for (const [field, value] of Object.entries(node) as [string, unknown][]) {
        if (typeof value === "string") {
          // Once the flag is true, ||= tests no further text. NEEDS_WIDEST must stay without the g
          // flag, with which test() would start from where it last stopped.
          if (FONT_NAME_FIELDS.has(field)) names.add(value)
          else if (TEXT_FIELDS.has(field)) needsWidest ||= NEEDS_WIDEST.test(value)
        } else if (typeof value === "object" && value && !ArrayBuffer.isView(value)) {
          // Arrays are walked too, with their indexes as field names. Byte arrays are kept out
          // above, or every byte would be visited.
          if (!UNRENDERED_FIELDS.has(field)) pending.push(value)
        }
      }
    }
    names.delete("")
    return { names: [...names], needsWidest }
  })
}

function rawNeedsOf(part: RawPart): FontNeeds {
  // Only binary parts are decoded; others count as needing nothing.
  if (part.kind !== "binary") return { names: [], needsWidest: false }
  return remembered(part, () => {
    const xml = decodeXml(part.bytes)
    const names = Array.from(xml.matchAll(TYPEFACE_ATTRIBUTE), ([, double, single]) =>
      (double ?? single ?? "").trim()
    )
    // Tests the whole XML, not just its texts, so such a character in an attribute also asks for
    // the widest family.
    return {
      names: [...new Set(names)].filter(Boolean),
      needsWidest: NEEDS_WIDEST.test(xml)
    }
  })
}

/**
 * The key is the part alone, not the way it is read. One object must therefore go through needsOf
 * or rawNeedsOf, not both, or the second would get the first one's answer.
 */
function remembered(part: object, read: () => FontNeeds): FontNeeds {
  let needs = needsByPart.get(part)
  if (!needs) needsByPart.set(part, (needs = read()))
  return needs
}
