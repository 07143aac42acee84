import type { IStyleData, ITextStyle } from "@univerjs/core"
import {
  BASELINES,
  NO,
  NO_BORDER,
  NO_HORIZONTAL_ALIGNMENT,
  NO_VERTICAL_ALIGNMENT,
  NO_WRAP,
  WRAP
} from "../base/univerValues.ts"
import type { SpreadsheetThemePalette } from "../colours/SpreadsheetColor.ts"
import { BUILT_IN_NUMBER_FORMATS } from "./builtInNumberFormats.ts"
import type { SourceDifferentialStyle, SourceStyles } from "./SourceStyles.ts"
import { presetTableStyle, TABLE_STYLE_ELEMENTS, type TableStyle } from "./TableStyle.ts"
import { CELL_PADDING, toUniverStyle } from "./toUniverStyle.ts"

type Style = Readonly<IStyleData>

/**
 * The grid's styles, made of the file's formats when a cell, row or column asks for them.
 *
 * A format of the file says all of a cell. In the grid, a cell takes from its column, its row and its sheet what it
 * doesn't say itself, so it has to take back what they say and its format doesn't.
 */
export class UniverStyles {
  /** By their ids, as the grid's workbook has them. */
  readonly styles: Record<string, IStyleData> = {}
  readonly palette: SpreadsheetThemePalette
  readonly defaultStyle: Style
  readonly defaultStyleId: string
  /** Whether there are formats for cells that stay open in a protected sheet. */
  readonly hasUnlocked: boolean

  readonly #source: SourceStyles
  readonly #formatCount: number
  readonly #ids = new Map<string, string>()
  readonly #ofFormats: (Style | undefined)[] = []
  readonly #idsOfFormats: (string | undefined)[] = []
  readonly #idsOfCells = new Map<number, string | undefined>()

  constructor(source: SourceStyles, palette: SpreadsheetThemePalette) {
    this.#source = source
    this.#formatCount = Math.min(source.cellFormats.length, MOST_FORMATS)
    this.palette = palette
    this.hasUnlocked = source.cellFormats.some(({ isUnlocked }) => isUnlocked)
    this.defaultStyle = { ff: "Calibri", fs: 11, ...this.formatStyle(0) }
    this.defaultStyleId = this.registerStyle(this.defaultStyle)
  }

  /** The same id for the same style. */
  registerStyle(style: Style): string {
    const key = JSON.stringify(style)
    let id = this.#ids.get(key)
    if (id === undefined) {
      id = `s${this.#ids.size}`
      this.#ids.set(key, id)
      this.styles[id] = style
    }
    return id
  }

  /** All that a format of the file says. */
  formatStyle(formatId: number): Style {
    const known = this.#ofFormats[formatId]
    if (known) return known
    const { cellFormats, numberFormats, fonts, fills, borders } = this.#source
    const format = cellFormats[formatId]
    if (!format) return {}
    const { numberFormatId, alignment } = format
    // Formats may name records that the file lacks, too.
    const font = fonts[format.fontId] ?? fonts[0]
    const fill = fills[format.fillId] ?? fills[0]
    const border = borders[format.borderId] ?? borders[0]
    const numberFormat =
      numberFormats.get(numberFormatId) ?? BUILT_IN_NUMBER_FORMATS.get(numberFormatId)
    const style = toUniverStyle(
      {
        ...(font && { font }),
        ...(fill && { fill }),
        ...(border && { border }),
        ...(alignment && { alignment }),
        ...(numberFormat !== undefined && { numberFormat })
      },
      this.palette
    )
    this.#ofFormats[formatId] = style
    return style
  }

  /** What a conditional format changes. */
  getDxfStyle(index: number): SourceDifferentialStyle | undefined {
    return this.#source.differentialStyles[index]
  }

  /** One of the workbook's own, or one that all programs know. */
  getTableStyle(name: string): TableStyle | undefined {
    const own = this.#source.tableStyles.get(name)
    if (!own) return presetTableStyle(name)
    const elements = TABLE_STYLE_ELEMENTS.map(
      (element) => [element, this.getDxfStyle(own.get(element) ?? NaN)] as const
    )
    return Object.fromEntries(elements.filter(([, style]) => style))
  }

  /** The font that a cell's text has where it doesn't say otherwise. */
  cellTextStyle(formatId: number): ITextStyle {
    return pick({ ...this.defaultStyle, ...this.formatStyle(formatId) }, TEXT_KEYS)
  }

  /** Cells may name a format that the file lacks; they have the first one. */
  knownFormat(formatId: number | undefined): number {
    return formatId !== undefined && formatId < this.#formatCount ? formatId : 0
  }

  /** Whether a row without a height of its own may have to grow for it. */
  mayNeedHeight(formatId: number): boolean {
    const { tb, tr, fs = 0 } = this.formatStyle(formatId)
    return tb === WRAP || tr !== undefined || fs > this.defaultStyle.fs!
  }

  hasQuotePrefix(formatId: number): boolean {
    return this.#source.cellFormats[formatId]?.quotePrefix === true
  }

  isUnlocked(formatId: number): boolean {
    return this.#source.cellFormats[formatId]?.isUnlocked === true
  }

  /** Of a row or column, whose cells inherit it. Nothing for one that says no more than the sheet. */
  projectInheritedStyleId(formatId: number): string | undefined {
    if (formatId in this.#idsOfFormats) return this.#idsOfFormats[formatId]
    const id = this.#idOf(difference(this.formatStyle(formatId), this.defaultStyle))
    this.#idsOfFormats[formatId] = id
    return id
  }

  /** Of a row, which comes before the columns that it crosses. */
  rowStyleId(formatId: number, columnFormats: ReadonlySet<number>): string | undefined {
    return this.#idOf(this.#styleOver(formatId, Array.from(columnFormats)))
  }

  /** Of a cell in a column and a row that may have formats, too. */
  cellStyleId(formatId: number, columnFormat: number, rowFormat: number): string | undefined {
    if (columnFormat === 0 && rowFormat === 0) return this.projectInheritedStyleId(formatId)
    const key = (formatId * MOST_FORMATS + columnFormat) * MOST_FORMATS + rowFormat
    if (this.#idsOfCells.has(key)) return this.#idsOfCells.get(key)
    const id = this.#idOf(this.#styleOver(formatId, [columnFormat, rowFormat]))
    this.#idsOfCells.set(key, id)
    return id
  }

  /** All that a format says otherwise than the sheet, or than any of the formats behind it. */
  #styleOver(formatId: number, formatsBehind: readonly number[]): Style {
    const own = this.formatStyle(formatId)
    const { ff, fs } = this.defaultStyle
    const keysBehind = formatsBehind.flatMap((format) =>
      Object.keys(difference(this.formatStyle(format), this.defaultStyle))
    )
    return {
      ...pick({ ...NEUTRAL_STYLE, ff: ff!, fs: fs!, ...own }, keysBehind),
      ...difference(own, this.defaultStyle)
    }
  }

  #idOf(style: Style): string | undefined {
    return Object.keys(style).length === 0 ? undefined : this.registerStyle(style)
  }
}

/** Somewhat more than other programs take. */
const MOST_FORMATS = 70_000

/** What says the same as nothing. The grid drops null from a style when somebody changes it. */
export const NEUTRAL_STYLE: Style = {
  bl: NO,
  it: NO,
  ul: { s: NO },
  st: { s: NO },
  cl: { rgb: "#000000" },
  va: BASELINES.normal,
  bg: { rgb: "transparent" },
  bd: { t: { s: NO_BORDER, cl: { rgb: "#000000" } } },
  n: { pattern: "General" },
  ht: NO_HORIZONTAL_ALIGNMENT,
  vt: NO_VERTICAL_ALIGNMENT,
  tb: NO_WRAP,
  stf: NO,
  tr: { a: 0 },
  pd: CELL_PADDING
}

/** What a style says otherwise than the one behind it, and what it has to take back. */
function difference(style: Style, behind: Style): Style {
  const whole = { ...pick(NEUTRAL_STYLE, Object.keys(behind)), ...style }
  const changed = Object.keys(whole).filter((key) => !isSame(whole[key as Key], behind[key as Key]))
  return pick(whole, changed)
}

type Key = keyof Style
const TEXT_KEYS: readonly Key[] = ["ff", "fs", "bl", "it", "st", "ul", "va", "cl"]

const pick = (style: Style, keys: readonly string[]): Style =>
  Object.fromEntries(keys.filter((key) => key in style).map((key) => [key, style[key as Key]]))

const isSame = (one: unknown, other: unknown): boolean =>
  one === other || JSON.stringify(one) === JSON.stringify(other)
