/*
 * Translates the grid's style of a cell, with its numeric codes and short keys, into the style
 * that the spreadsheet engine uses. Codes for lines and alignments are looked up by their position
 * in tables, and colours of text, fill and borders all pass through one normalizer. What is
 * missing or unknown comes out as null, so a complete style has each key.
 */
import {
  BooleanNumber,
  ColorKit,
  type IBorderData,
  type IStyleData,
  type Nullable,
  WrapStrategy
} from "@univerjs/core"
import type { SpreadsheetCellBorder, SpreadsheetCellStyle } from "#engines/spreadsheet/index.ts"

type BorderStyle = NonNullable<SpreadsheetCellBorder["top"]>["style"]

/** By the number that the grid has for a kind of line. */
const borderStyles: readonly (BorderStyle | null)[] = [
  null,
  "thin",
  "hair",
  "dotted",
  "dashed",
  "dashDot",
  "dashDotDot",
  "double",
  "medium",
  "mediumDashed",
  "mediumDashDot",
  "mediumDashDotDot",
  "slantDashDot",
  "thick"
]

/**
 * A number past the end of the table gives null, the same as 0, which stands for no line.
 */
export const univerBorderStyleToSpreadsheetCellBorderStyle = (style: number): BorderStyle | null =>
  borderStyles[style] ?? null

/** "#" and six digits in upper case. Null for what has no colour, or isn't one. */
export function normalizeUniverColor(color: Nullable<string>): string | null {
  const written = typeof color === "string" ? color.trim() : ""
  if (written === "" || written.toLowerCase() === "transparent") return null
  const parsed = new ColorKit(written)
  const hex = parsed.isValid ? parsed.toHexString().toUpperCase() : ""
  // A hex text of any other length than six digits is turned down here, so callers get one form or
  // null.
  return /^#[\dA-F]{6}$/.test(hex) ? hex : null
}

export function univerBorderToSpreadsheetCellBorder(
  border: Nullable<IBorderData>
): SpreadsheetCellBorder | null {
  if (!border) return null
  const sides = {
    top: border.t,
    right: border.r,
    bottom: border.b,
    left: border.l,
    diagonalDown: border.tl_br,
    diagonalUp: border.bl_tr
  }
  // A side without a known line is left out, even if it has a colour. A top side with style 1 and
  // no colour becomes a thin line in "#000000". With no side left the whole border is null, not an
  // empty object.
  const drawn = Object.entries(sides).flatMap(([name, side]) => {
    const style = side && univerBorderStyleToSpreadsheetCellBorderStyle(side.s)
    return style ? [[name, { style, color: normalizeUniverColor(side.cl?.rgb) ?? "#000000" }]] : []
  })
  return drawn.length === 0 ? null : (Object.fromEntries(drawn) as SpreadsheetCellBorder)
}

/**
 * The position is the grid's number, so the order must stay: 2 is "center", and both 4 and 5 give
 * "justify".
 */
const horizontal = [
  null,
  "left",
  "center",
  "right",
  "justify",
  "justify",
  "distributed"
] as const satisfies readonly SpreadsheetCellStyle["horizontalAlign"][]
const vertical = [
  null,
  "top",
  "middle",
  "bottom"
] as const satisfies readonly SpreadsheetCellStyle["verticalAlign"][]

/**
 * Keeps "switched off" (false) apart from "not said" (null).
 */
const flag = (value: BooleanNumber | undefined): boolean | null =>
  value === undefined ? null : value === BooleanNumber.TRUE

/** All of a cell's style: null for what it doesn't say. */
export function univerStyleToCompleteSpreadsheetCellStyle(
  style: Nullable<IStyleData>
): Required<SpreadsheetCellStyle> {
  // A missing style is read as an empty one, which gives null for each key.
  const { bg, bl, bd, cl, ff, fs, ht, it, n, stf, st, ul, vt, tb } = style ?? {}
  return {
    backgroundColor: normalizeUniverColor(bg?.rgb),
    bold: flag(bl),
    border: univerBorderToSpreadsheetCellBorder(bd),
    fontColor: normalizeUniverColor(cl?.rgb),
    fontFamily: ff || null,
    fontSize: fs ?? null,
    horizontalAlign: horizontal[ht ?? 0] ?? null,
    italic: flag(it),
    numberFormat: n?.pattern || null,
    shrinkToFit: flag(stf),
    strikethrough: flag(st?.s),
    underline: flag(ul?.s),
    verticalAlign: vertical[vt ?? 0] ?? null,
    wrapText: tb == null || tb === WrapStrategy.UNSPECIFIED ? null : tb === WrapStrategy.WRAP
  }
}
