/*
 * The look of an exported document in constants: page size, default text, named styles and two
 * kinds of list. Paragraph styles go through one helper that bases them on Normal, so they take
 * its settings and the defaults unless they set their own. Units differ by field: twips for
 * lengths, half points for text sizes, eighths of a point for borders. Styles are referred to by
 * their id, so a changed id must change wherever it is used.
 */
import type {
  AbstractNumbering,
  DocDefaults,
  RunProperties,
  SectionProperties,
  StyleDef
} from "@cj-tech-master/excelts/word"

/** Twips, 1,440 to the inch: how far each list, and each quotation, stands in. */
export const INDENT = 360

/** Scripts from the right have a size and a weight of their own. Sizes are half points. */
const sized = (size: number): RunProperties => ({ size, sizeCs: size })
export const BOLD: RunProperties = { bold: true, boldCs: true }
export const ITALIC: RunProperties = { italic: true, italicCs: true }
export const CODE: RunProperties = { font: "Courier New", ...sized(19) }
export const FORMULA: RunProperties = { font: "Cambria Math" }

/** A4, with margins of two centimetres. */
const PAGE_WIDTH = 11_906
const MARGIN = 1134
/**
 * 11,906 - 2 × 1,134 = 9,638 twips, about 17 centimetres.
 */
export const TEXT_WIDTH = PAGE_WIDTH - 2 * MARGIN
export const section: SectionProperties = {
  pageSize: { width: PAGE_WIDTH, height: 16_838 },
  margins: { top: MARGIN, right: MARGIN, bottom: MARGIN, left: MARGIN }
}

/**
 * Text of 11 points. With the rule "auto", line spacing counts in 240ths of a line, so 264 is 1.1
 * lines.
 */
export const defaults: DocDefaults = {
  runProperties: {
    font: { ascii: "Calibri", hAnsi: "Calibri", eastAsia: "Calibri", cs: "Arial" },
    ...sized(22)
  },
  paragraphProperties: { spacing: { after: 140, line: 264, lineRule: "auto" } }
}

/**
 * The given style is spread last, so it can also replace "Normal" as its base.
 */
const paragraphStyle = (styleId: string, name: string, style: Partial<StyleDef>): StyleDef => ({
  type: "paragraph",
  styleId,
  name,
  basedOn: "Normal",
  qFormat: true,
  ...style
})

const line = { style: "single", size: 4, color: "BFBFBF" } as const

/**
 * One size for each level from 1: 36 is 18 points. The last two equal the body text's 22, so there
 * only weight and spacing mark a heading.
 */
const headingSizes = [36, 30, 26, 24, 22, 22]

export const styles: readonly StyleDef[] = [
  { type: "paragraph", styleId: "Normal", name: "Normal", isDefault: true, qFormat: true },
  ...headingSizes.map((size, index) =>
    paragraphStyle(`Heading${index + 1}`, `heading ${index + 1}`, {
      next: "Normal",
      paragraphProperties: {
        keepNext: true,
        keepLines: true,
        spacing: { before: 280, after: 100 },
        outlineLevel: index
      },
      runProperties: { ...sized(size), ...BOLD }
    })
  ),
  paragraphStyle("ListParagraph", "List Paragraph", {}),
  paragraphStyle("Quote", "Quote", {
    paragraphProperties: {
      borders: { left: { style: "single", size: 12, space: 10, color: "BFBFBF" } }
    },
    runProperties: { color: "595959" }
  }),
  paragraphStyle("Code", "Code", {
    paragraphProperties: { shading: { fill: "F4F4F2" }, spacing: { line: 240, lineRule: "auto" } },
    runProperties: { ...CODE, noProof: true }
  }),
  paragraphStyle("Line", "Line", {
    paragraphProperties: {
      borders: { bottom: { style: "single", size: 6, space: 1, color: "BFBFBF" } }
    }
  }),
  paragraphStyle("TableText", "Table Text", {
    paragraphProperties: { spacing: { before: 40, after: 40, line: 240, lineRule: "auto" } }
  }),
  {
    type: "table",
    styleId: "Table",
    name: "Table",
    tableProperties: {
      borders: { top: line, bottom: line, left: line, right: line, insideH: line, insideV: line }
    }
  },
  paragraphStyle("FootnoteText", "footnote text", { runProperties: sized(18) }),
  {
    type: "character",
    styleId: "FootnoteReference",
    name: "footnote reference",
    runProperties: { vertAlign: "superscript" }
  }
]

/** Word knows no deeper lists. */
export const DEEPEST_LIST = 8
export const BULLETS = 1
export const NUMBERS = 2

/**
 * Levels count from 0 to DEEPEST_LIST, hence the + 1. The text stands one INDENT further in at
 * each level and the sign hangs back by one: at level 2 the text begins at 1,080 twips, its sign
 * at 720.
 */
const makeNumbering = (
  abstractNumId: number,
  format: "bullet" | "decimal",
  toText: (level: number) => string
): AbstractNumbering => ({
  abstractNumId,
  multiLevelType: "hybridMultilevel",
  levels: Array.from({ length: DEEPEST_LIST + 1 }, (_, level) => ({
    level,
    start: 1,
    format,
    text: toText(level),
    suffix: "tab",
    paragraphProperties: { indent: { left: INDENT * (level + 1), hanging: INDENT } }
  }))
})

/**
 * Bullets repeat after three levels, so level 3 has "•" again. In numbers, "%2." stands for the
 * count of the second level alone, giving "3." and not "1.3.".
 */
export const numberings: readonly AbstractNumbering[] = [
  makeNumbering(BULLETS, "bullet", (level) => ["•", "◦", "▪"][level % 3]!),
  makeNumbering(NUMBERS, "decimal", (level) => `%${level + 1}.`)
]
