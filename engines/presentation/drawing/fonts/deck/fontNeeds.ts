import { decodeXml, type RawPart } from "../../../../office-files/index.ts"
import type { PptxSourceModel } from "../../../reading/deck/PptxSourceModel.ts"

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
const UNRENDERED_FIELDS = new Set(["handle", "rawSidecars", "builds", "transition"])

/** Parts that are drawn, but not read into the model: what a diagram shows, and charts. */
const DRAWN_RAW_PARTS = new Set([
  "application/vnd.ms-office.drawingml.diagramDrawing+xml",
  "application/vnd.openxmlformats-officedocument.drawingml.chart+xml"
])
const TYPEFACE_ATTRIBUTE = /\stypeface\s*=\s*(?:"([^"<]*)"|'([^'<]*)')/g

/** Hebrew, Arabic, Armenian, Georgian, arrows, and signs. */
const NEEDS_WIDEST =
  /[\u0530-\u07ff\u08a0-\u08ff\u10a0-\u10ff\u2190-\u21ff\u2300-\u2bff\ufb1d-\ufdff\ufe70-\ufefc]/

/** Indian and other scripts of Asia and Africa, Chinese, Japanese and Korean: no shipped font has them. */
const FOREIGN =
  /[\u0900-\u0e7f\u0f00-\u109f\u1100-\u139f\u1780-\u17ff\u2e80-\ud7ff\uf900-\ufaff\uff00-\uffef]|[\ud840-\ud8ff][\udc00-\udfff]/g
const TEXT_BETWEEN_TAGS = />([^<>]+)/g
const TRADITIONAL_CHINESE = /^zh-(?:tw|hk|mo|hant)/i

/** What one part says about the fonts that it needs. */
export interface FontNeeds {
  readonly names: readonly string[]
  readonly needsWidest: boolean
  /** Characters that no shipped font has. */
  readonly foreign: ReadonlySet<string>
  /** It was written where people write Chinese in the traditional way. */
  readonly isTraditionalChinese: boolean
}

export function fontNeedsOf(source: PptxSourceModel): readonly FontNeeds[] {
  const { presentation, slides, slideLayouts, slideMasters, themes, packageGraph } = source
  return [
    ...[presentation, ...slides, ...slideLayouts, ...slideMasters, ...themes].map(needsOf),
    ...(packageGraph.rawParts ?? [])
      .filter((part) => part.kind === "binary" && DRAWN_RAW_PARTS.has(part.contentType))
      .map(rawNeedsOf)
  ]
}

/** Typefaces that a part of the source model names. */
export function fontNamesOf(part: object): readonly string[] {
  return needsOf(part).names
}

/** Typefaces that a part names which is kept as it was read. */
export function diagramFontNamesOf(part: RawPart): readonly string[] {
  return rawNeedsOf(part).names
}

const NO_NEEDS: FontNeeds = {
  names: [],
  needsWidest: false,
  foreign: new Set(),
  isTraditionalChinese: false
}

function addForeign(text: string, foreign: Set<string>): void {
  if (text.search(FOREIGN) < 0) return
  for (const [character] of text.matchAll(FOREIGN)) foreign.add(character)
}

const needsByPart = new WeakMap<object, FontNeeds>()

function needsOf(part: object): FontNeeds {
  return remembered(part, () => {
    const names = new Set<string>()
    const foreign = new Set<string>()
    let needsWidest = false
    let isTraditionalChinese = false
    const pending = [part]
    for (let node = pending.pop(); node; node = pending.pop()) {
      const fields = node as Readonly<Record<string, unknown>>
      for (const field of Object.keys(node)) {
        const value = fields[field]
        if (typeof value === "string") {
          if (FONT_NAME_FIELDS.has(field)) names.add(value)
          else if (field === "language") isTraditionalChinese ||= TRADITIONAL_CHINESE.test(value)
          else if (TEXT_FIELDS.has(field)) {
            needsWidest ||= NEEDS_WIDEST.test(value)
            addForeign(value, foreign)
          }
        } else if (typeof value === "object" && value && !ArrayBuffer.isView(value)) {
          if (!UNRENDERED_FIELDS.has(field)) pending.push(value)
        }
      }
    }
    names.delete("")
    return { names: [...names], needsWidest, foreign, isTraditionalChinese }
  })
}

function rawNeedsOf(part: RawPart): FontNeeds {
  if (part.kind !== "binary") return NO_NEEDS
  return remembered(part, () => {
    const xml = decodeXml(part.bytes)
    const names = Array.from(xml.matchAll(TYPEFACE_ATTRIBUTE), ([, double, single]) =>
      (double ?? single ?? "").trim()
    )
    const foreign = new Set<string>()
    // Names of fonts have such characters, too.
    for (const [, text] of xml.matchAll(TEXT_BETWEEN_TAGS)) addForeign(text!, foreign)
    return {
      ...NO_NEEDS,
      names: [...new Set(names)].filter(Boolean),
      needsWidest: NEEDS_WIDEST.test(xml),
      foreign
    }
  })
}

function remembered(part: object, read: () => FontNeeds): FontNeeds {
  let needs = needsByPart.get(part)
  if (!needs) needsByPart.set(part, (needs = read()))
  return needs
}
