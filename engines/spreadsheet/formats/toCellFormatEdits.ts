/*
 * Compares two looks of one cell and tells what differs, in the terms of the file. What stays the
 * same gets no key at all, while null says that something is taken away, so the two must not be
 * mixed up. Font, border and alignment are gathered by helpers of their own, and a group that
 * comes back without keys is left out. Border sides, number format and indent are compared after
 * translation, so a difference that means nothing in the file makes no edit. A border that the
 * file cannot hold ends the whole comparison with an error.
 */
import type { IBorderData, IStyleData, Nullable } from "@univerjs/core"
import { XlsxRefusalError } from "../../office-files/index.ts"
import {
  BASELINES,
  HORIZONTAL_ALIGNMENTS,
  UNDERLINES,
  VERTICAL_ALIGNMENTS,
  WRAP,
  YES
} from "../base/univerValues.ts"
import { SPREADSHEET_BORDER_STYLES } from "../changes/SpreadsheetWorkbookChange.ts"
import { toExcelColor } from "../contents/toExcelColor.ts"
import { toExcelFontName, type WriteOptions } from "../contents/toExcelFontName.ts"
import { indentOf } from "../styles/toUniverStyle.ts"
import type {
  AlignmentEdits,
  BorderEdits,
  BorderSide,
  CellFormatEdits,
  DiagonalBorder,
  FontEdits
} from "./CellFormatEdits.ts"

/** What a cell's look has become, of all that it shows before and after. Nothing when both are the same. */
export function toCellFormatEdits(
  before: IStyleData,
  after: IStyleData,
  options: WriteOptions
): CellFormatEdits | undefined {
  // Null and a missing key count as the same. Objects are compared as text, so the order of their
  // keys matters too: equal values in another order pass as a change.
  const hasChanged = (key: keyof IStyleData): boolean =>
    JSON.stringify(before[key] ?? null) !== JSON.stringify(after[key] ?? null)
  const font = toFontEdits(after, hasChanged, options)
  const border = hasChanged("bd") ? toBorderEdits(before.bd, after.bd) : {}
  const alignment = toAlignmentEdits(before, after, hasChanged)
  // An empty pattern also means "General", hence `||` and not `??`. Going from no pattern to
  // "General" is therefore no edit.
  const numberFormat = after.n?.pattern || "General"
  // Spreading `false` adds no key, so each condition decides whether its key exists. The count of
  // keys at the end relies on that.
  const edits: CellFormatEdits = {
    ...(Object.keys(font).length > 0 && { font }),
    ...(hasChanged("bg") && { background: toExcelColor(after.bg, "background") ?? null }),
    ...(Object.keys(border).length > 0 && { border }),
    ...(numberFormat !== (before.n?.pattern || "General") && { numberFormat }),
    ...(Object.keys(alignment).length > 0 && { alignment })
  }
  return Object.keys(edits).length > 0 ? edits : undefined
}

type HasChanged = (key: keyof IStyleData) => boolean

function toFontEdits(
  { bl, it, st, ul, va, cl, ff, fs }: IStyleData,
  hasChanged: HasChanged,
  options: WriteOptions
): FontEdits {
  // Stays undefined when the font is the same, and then no name is written below.
  const name = hasChanged("ff") ? toExcelFontName(ff, "font name", options) : undefined
  return {
    ...(hasChanged("bl") && { bold: bl === YES }),
    ...(hasChanged("it") && { italic: it === YES }),
    ...(hasChanged("st") && { strike: st?.s === YES }),
    ...(hasChanged("ul") && { underline: ul?.s === YES ? toUnderline(ul.t) : null }),
    ...(hasChanged("va") && { vertAlign: toVertAlign(va) }),
    ...(hasChanged("cl") && { color: toExcelColor(cl, "font colour") ?? null }),
    ...(name !== undefined && { name }),
    ...(hasChanged("fs") && fs !== undefined && { size: fs })
  }
}

/**
 * Looks up the file's word by the grid's value. A line of a kind that the table doesn't have is
 * still a line, so it becomes "single".
 */
const toUnderline = (line: unknown): string =>
  Object.entries(UNDERLINES).find(([, value]) => value === line)?.[0] ?? "single"

function toVertAlign(baseline: unknown): "subscript" | "superscript" | null {
  if (baseline === BASELINES.subscript) return "subscript"
  return baseline === BASELINES.superscript ? "superscript" : null
}

/** The edges of a cell, by the grid's names. */
const EDGES = { t: "top", r: "right", b: "bottom", l: "left" } as const
type Edge = keyof typeof EDGES
const DIAGONALS: ReadonlySet<string> = new Set(["tl_br", "bl_tr"])

function toBorderEdits(before: Nullable<IBorderData>, after: Nullable<IBorderData>): BorderEdits {
  const known = new Set<string>([...Object.keys(EDGES), ...DIAGONALS])
  // Only sides with a value are checked: an unknown side that is null does no harm and passes.
  const other = Object.entries(after ?? {}).find(([side, value]) => value && !known.has(side))
  if (other) throw new TypeError(`The final border side is invalid: ${other[0]}`)
  const edits: Record<string, BorderSide | null> = {}
  for (const [side, name] of Object.entries(EDGES)) {
    // Both go through the same translation first. A missing side and one with style 0 both become
    // null, so changing one into the other gives no edit.
    const [old, changed] = [before, after].map((border) => toSide(border?.[side as Edge]))
    if (JSON.stringify(old) !== JSON.stringify(changed)) edits[name] = changed!
  }
  const diagonal = toExcelDiagonalBorder(after)
  // Both diagonals are compared as one, since the file keeps one line with two directions.
  // Dropping one of two equal lines changes only `up` or `down`, and that is enough for an edit.
  const hasDiagonal = JSON.stringify(toExcelDiagonalBorder(before)) !== JSON.stringify(diagonal)
  return { ...edits, ...(hasDiagonal && { borderDiagonal: diagonal ?? null }) }
}

function toSide(side: Nullable<IBorderData["t"]>): BorderSide | null {
  // The grid counts styles from 1, the list from 0: style 1 reads index 0. Style 0 or none reads
  // index -1, finds nothing and means no line.
  const style = SPREADSHEET_BORDER_STYLES[(side?.s ?? 0) - 1]
  if (!side || !style) return null
  // A line without a colour of its own is written as black.
  return { style, color: toExcelColor(side.cl, "border colour") ?? { r: 0, g: 0, b: 0 } }
}

/** A cell of the file has one diagonal line, which may run both ways. */
export function toExcelDiagonalBorder(border: Nullable<IBorderData>): DiagonalBorder | undefined {
  const down = toSide(border?.tl_br)
  const up = toSide(border?.bl_tr)
  // Two lines are fine as long as style and colour agree. Then either can stand for both.
  if (down && up && JSON.stringify(down) !== JSON.stringify(up)) {
    throw new XlsxRefusalError(
      "both_cell_diagonals",
      "Excel cannot represent different styles for both cell diagonals."
    )
  }
  const side = down ?? up
  // With only `tl_br` set, this gives its style and colour with `down` true and `up` false.
  return side ? { ...side, down: down !== null, up: up !== null } : undefined
}

const nameOf = (names: Readonly<Record<string, unknown>>, value: unknown): string | null =>
  Object.entries(names).find(([, known]) => known === value)?.[0] ?? null

function toAlignmentEdits(
  before: IStyleData,
  after: IStyleData,
  hasChanged: HasChanged
): AlignmentEdits {
  const { ht, vt, tb, stf, tr } = after
  // The indent is worked out from the whole style and not from one key, so it is compared by its
  // result and not with `hasChanged`. An indent of 0 is written as null.
  const indent = indentOf(after)
  return {
    ...(hasChanged("ht") && { horizontal: nameOf(HORIZONTAL_ALIGNMENTS, ht) }),
    // At the bottom is where texts stand anyway.
    ...(hasChanged("vt") && { vertical: nameOf(VERTICAL_ALIGNMENTS, vt) }),
    ...(hasChanged("tb") && { wrapText: tb === WRAP }),
    ...(hasChanged("stf") && { shrinkToFit: stf === YES }),
    ...(hasChanged("tr") && { textRotation: toTextRotation(tr) }),
    ...(indent !== indentOf(before) && { indent: indent || null })
  }
}

/** In the grid, a text that rises has an angle below 0. */
function toTextRotation(rotation: IStyleData["tr"]): number | null {
  if (!rotation) return null
  if (rotation.v === YES) return 255
  // Angles beyond a quarter turn are cut to it first: 120 becomes 90.
  const angle = Math.round(Math.max(-90, Math.min(rotation.a, 90)))
  // Also catches -0, which rounding makes of -0.4.
  if (angle === 0) return null
  // The file counts rising text from 1 to 90 and falling text from 91 to 180. So -45 becomes 45,
  // 45 becomes 135 and 90 becomes 180.
  return angle < 0 ? -angle : 90 + angle
}
