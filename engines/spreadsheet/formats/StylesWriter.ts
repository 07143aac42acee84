/*
 * Works out which cell format a cell needs after an edit and writes the new records into the
 * styles part. The constructor loads each list into a table that hands out places; formatFor then
 * changes a copy of the cell's format, adding fonts, fills and borders as it goes, and returns the
 * place of the result. The original XML stays untouched throughout, so patch has to come after the
 * last formatFor whose result is to be saved.
 */
import { readAttribute, type ScannedElement, scanElements } from "../../office-files/index.ts"
import {
  appendStyleSectionRecords,
  findStyleSection,
  recordsOf
} from "./appendStyleSectionRecords.ts"
import type { CellFormatEdits } from "./CellFormatEdits.ts"
import { createNumberFormatRegistry } from "./createNumberFormatRegistry.ts"
import { parseStyleComponent, type StylesNaming } from "./styleComponents.ts"
import { createStyleRecordTable, type StyleRecordTable } from "./StyleRecordTable.ts"
import {
  changeStartTag,
  writeAlignment,
  writeBorderComponent,
  writeFill,
  writeFont
} from "./writeStyleComponents.ts"

const SECTIONS = ["fonts", "fills", "borders", "cellXfs"] as const

/** Gives cells new formats, each made of the one that the cell had. */
export class StylesWriter {
  readonly #xml: string
  readonly #naming: StylesNaming
  readonly #fonts: StyleRecordTable
  readonly #fills: StyleRecordTable
  readonly #borders: StyleRecordTable
  readonly #formats: StyleRecordTable
  readonly #numberFormats: ReturnType<typeof createNumberFormatRegistry>
  /**
   * Places already worked out, by format and edits, so that many cells with the same change cost
   * one edit.
   */
  readonly #known = new Map<string, number>()

  /** `formatCount` is one more than the highest format that cells name. */
  constructor(stylesXml: string, formatCount: number) {
    this.#xml = stylesXml
    const root = scanElements(stylesXml).find(({ local }) => local === "styleSheet")
    // New elements must carry the prefix of the root: x:styleSheet gives "x:", and a root without
    // one gives an empty prefix.
    this.#naming = { prefix: root?.name.includes(":") ? `${root.name.split(":", 1)[0]}:` : "" }
    const textOf = ({ start, end }: ScannedElement): string => stylesXml.slice(start, end)
    const read = (name: (typeof SECTIONS)[number] | "numFmts"): readonly string[] =>
      recordsOf(findStyleSection(root, name), name).map(textOf)
    // These are the file's own cell formats, read once more as elements because their id
    // attributes are needed, not just their text.
    const formats = recordsOf(findStyleSection(root, "cellXfs"), "cellXfs")
    const listIds = (name: string): readonly number[] =>
      formats.map((format) => toId(readAttribute(stylesXml, format, name)))
    // A format may name a font that isn't there. The next new one must not become it.
    const countNamed = (name: string): number =>
      listIds(name).reduce((count, id) => Math.max(count, id + 1), 0)
    const { prefix } = this.#naming
    const createTable = (
      name: (typeof SECTIONS)[number],
      kind: string,
      requiredSize: number,
      defaults: readonly string[]
    ): StyleRecordTable =>
      createStyleRecordTable({ existing: read(name), kind, requiredSize, defaults })
    this.#fonts = createTable("fonts", "font", countNamed("fontId"), [
      `<${prefix}font><${prefix}sz val="11"/><${prefix}name val="Calibri"/></${prefix}font>`
    ])
    // With both defaults in place, the first new fill of a file without fills lands at place 2 or
    // later.
    this.#fills = createTable("fills", "fill", countNamed("fillId"), [
      writeFill(null, this.#naming),
      `<${prefix}fill><${prefix}patternFill patternType="gray125"/></${prefix}fill>`
    ])
    this.#borders = createTable("borders", "border", countNamed("borderId"), [`<${prefix}border/>`])
    this.#formats = createTable("cellXfs", "cell format", formatCount, [
      `<${prefix}xf numFmtId="0" fontId="0" fillId="0" borderId="0"/>`
    ])
    // The ids that formats name are passed along as well, since a numFmtId is an id and not a
    // place in the list.
    this.#numberFormats = createNumberFormatRegistry(
      read("numFmts"),
      listIds("numFmtId"),
      this.#naming
    )
  }

  /** The place of the format that a cell with `formatId` has after these edits. */
  formatFor(formatId: number, edits: CellFormatEdits): number {
    // Stringifying drops undefined members but keeps null, which matches how a background is read:
    // undefined leaves it, null removes it. The same edits in another member order only miss this
    // cache; an equal record still gets its old place from the table.
    const key = `${formatId} ${JSON.stringify(edits)}`
    const known = this.#known.get(key)
    if (known !== undefined) return known
    const place = this.#formats.add(this.#edit(this.#formats.get(formatId), edits))
    this.#known.set(key, place)
    return place
  }

  #edit(
    source: string,
    { font, background, border, numberFormat, alignment }: CellFormatEdits
  ): string {
    // Each step below rewrites this string, so later steps must read from it and not from source,
    // or earlier changes would be lost.
    let xml = source
    const set = (edits: Readonly<Record<string, number>>): void => {
      xml = changeStartTag(xml, "xf", edits)
    }
    if (font) {
      // Starts from the font the format names now, so that members the edit doesn't mention can
      // carry over. The shared record itself isn't changed, because other formats may name it.
      const changed = writeFont(this.#fonts.get(readId(xml, "fontId")), font, this.#naming)
      set({ fontId: this.#fonts.add(changed), applyFont: 1 })
    }
    if (background !== undefined) {
      // Null adds no record and points the format at fill 0.
      const fillId = background ? this.#fills.add(writeFill(background, this.#naming)) : 0
      set({ fillId, applyFill: 1 })
    }
    if (border) {
      const component = parseStyleComponent(this.#borders.get(readId(xml, "borderId")), "border")
      const changed = writeBorderComponent(component, border, this.#naming)
      set({ borderId: this.#borders.add(changed), applyBorder: 1 })
    }
    if (numberFormat !== undefined) {
      set({ numFmtId: this.#numberFormats.id(numberFormat), applyNumberFormat: 1 })
    }
    if (alignment) {
      // Alignment is a child element rather than an id, so the whole format is parsed again, with
      // the ids set above already in it.
      xml = writeAlignment(parseStyleComponent(xml, "xf"), alignment, this.#naming)
      set({ applyAlignment: 1 })
    }
    return xml
  }

  /** The styles part with all that is new; nothing when nothing is. */
  patch(): string | undefined {
    const tables = {
      fonts: this.#fonts,
      fills: this.#fills,
      borders: this.#borders,
      cellXfs: this.#formats
    }
    // Padding alone doesn't count as new, so a workbook whose edits all resolved to existing
    // records keeps its styles part.
    if (SECTIONS.every((name) => tables[name].firstAdded() === undefined)) return undefined
    let xml = appendStyleSectionRecords(
      this.#xml,
      "numFmts",
      this.#numberFormats.added,
      this.#naming
    )
    for (const name of SECTIONS) {
      // Each call takes the result of the one before, because every insertion shifts the positions
      // after it. A table that gained nothing gives no records, unless the file lacks its list:
      // then the defaults are written, so that the new formats' ids have something to point at.
      xml = appendStyleSectionRecords(xml, name, tables[name].added(), this.#naming)
    }
    return xml
  }
}

function readId(xml: string, name: string): number {
  const { root } = parseStyleComponent(xml, "xf")
  return toId(readAttribute(xml, root, name))
}

/**
 * A missing attribute or one that isn't a number gives 0, the first record.
 */
const toId = (attribute: { readonly value: string } | undefined): number =>
  Number(attribute?.value) || 0
