/*
 * Translates the text style of one rich-text run into the font that the file stores. Each property
 * goes to its decoder in a table, and the partial fonts that come back are merged into one. A
 * property without a decoder is refused unless it is null or has no effect on text, so formatting
 * isn't lost silently.
 */
import type { ITextStyle } from "@univerjs/core"
import { XlsxRefusalError } from "../../office-files/index.ts"
import { BASELINES, YES } from "../base/univerValues.ts"
import { type ExcelRgb, toExcelColor } from "./toExcelColor.ts"
import { toExcelFontName, type WriteOptions } from "./toExcelFontName.ts"

/** How a piece of a cell's text looks. */
export interface RunFont {
  readonly bold?: boolean
  readonly italic?: boolean
  readonly strike?: boolean
  readonly color?: ExcelRgb
  readonly name?: string
  /** In points. */
  readonly size?: number
  readonly underline?: boolean
  readonly vertAlign?: "subscript" | "superscript"
}

/**
 * The value is typed never so that decoders with different parameter types fit into one table; the
 * caller has to cast.
 */
type Decoder = (value: never, label: string, options: WriteOptions) => RunFont

const isOn = (value: { readonly s?: unknown } | null): boolean => value?.s === YES

const DECODERS: Readonly<Partial<Record<keyof ITextStyle, Decoder>>> = {
  ff(value: ITextStyle["ff"], label, options) {
    const name = toExcelFontName(value, label, options)
    return name === undefined ? {} : { name }
  },
  fs(value: ITextStyle["fs"], label) {
    if (value === null) return {}
    // Zero, negative numbers and anything that isn't a number fail this one test, as NaN > 0 is
    // false.
    if (!(Number(value) > 0)) throw new TypeError(`The final ${label} is invalid.`)
    return { size: Number(value) }
  },
  // A style that is off adds no key instead of false, so plain text keeps an empty font and
  // toRichTextRuns can merge it.
  bl: (value: ITextStyle["bl"]) => (value === YES ? { bold: true } : {}),
  it: (value: ITextStyle["it"]) => (value === YES ? { italic: true } : {}),
  ul: (value: NonNullable<ITextStyle["ul"]>) => (isOn(value) ? { underline: true } : {}),
  st: (value: NonNullable<ITextStyle["st"]>) => (isOn(value) ? { strike: true } : {}),
  cl(value: ITextStyle["cl"], label) {
    const color = toExcelColor(value, label)
    return color ? { color } : {}
  },
  va(value: ITextStyle["va"]) {
    if (value === BASELINES.subscript) return { vertAlign: "subscript" }
    return value === BASELINES.superscript ? { vertAlign: "superscript" } : {}
  }
}

/** What the grid has there without a meaning for texts: some of it belongs to the cell. */
const WITHOUT_MEANING: ReadonlySet<string> = new Set(["ol", "bbl", "pd", "n", "stf"])

/** Refuses what a run can't have. */
export function toExcelRunFont(
  style: ITextStyle | null | undefined,
  options: WriteOptions
): RunFont {
  if (!style) return {}
  if (typeof style !== "object") throw new TypeError("The final rich-text style is invalid.")
  const font: RunFont = {}
  for (const [property, value] of Object.entries(style) as [keyof ITextStyle, unknown][]) {
    // Null isn't skipped like undefined: it goes on to the decoders, which read it as not set.
    if (value === undefined) continue
    const decode = DECODERS[property]
    if (decode) {
      Object.assign(font, decode(value as never, `rich-text ${property}`, options))
    } else if (value !== null && !isIdle(property, value)) {
      throw new XlsxRefusalError(
        "unstorable_content",
        `The final cell's rich text has a style that Excel has no run for: ${property}.`
      )
    }
  }
  return font
}

/**
 * A listed property still counts when its s is YES, because the line or mark is then really drawn.
 * Values without an s, such as plain numbers, are idle.
 */
const isIdle = (property: string, value: unknown): boolean =>
  WITHOUT_MEANING.has(property) && (value as { readonly s?: unknown }).s !== YES
