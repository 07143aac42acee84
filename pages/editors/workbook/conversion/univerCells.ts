/*
 * Turns a cell of the grid into the content that edits carry. A formula goes before rich text, and
 * rich text before a plain value, while a marked error takes the place of the value it stands for.
 * Rich text is cut into runs along its styled stretches, with the unstyled text between them kept
 * as runs of its own.
 */
import {
  BaselineOffset,
  BooleanNumber,
  CellValueType,
  type ICellData,
  type IDocumentData,
  type ITextStyle,
  type Nullable
} from "@univerjs/core"
import {
  isSpreadsheetErrorCode,
  SPREADSHEET_CELL_ERROR_CUSTOM_KEY,
  type SpreadsheetCellContent,
  type SpreadsheetRichTextRun
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { normalizeUniverColor } from "./univerStyles.ts"

/** Ends a document's text. */
const UNIVER_RICH_TEXT_TERMINATOR = "\r\n"

type CellValue = string | number | boolean

/** What is in a cell of the grid, as edits tell of it. */
export function getSpreadsheetCellContentFromUniverCellData(
  cell: Nullable<ICellData>
): SpreadsheetCellContent {
  if (!cell) return { type: "blank" }
  const formula = typeof cell.f === "string" ? cell.f.trim() : ""
  // A formula of nothing but spaces counts as none, so the rich text is still read.
  if (formula === "" && cell.p) {
    const runs = univerDocumentDataToSpreadsheetRichTextRuns(cell.p)
    return runs.length > 0 ? { type: "rich-text", runs } : { type: "blank" }
  }
  const value = getSpreadsheetCellValue(cell)
  const error = getSpreadsheetCellErrorFromUniverCellData(cell, value)
  if (formula !== "") {
    const cachedValue = error ?? value
    // Compared with null, so that 0, false and an empty string stay as cached results. The key is
    // missing when the cell holds no value yet.
    return { type: "formula", formula, ...(cachedValue !== null && { cachedValue }) }
  }
  return error ?? (value === null ? { type: "blank" } : { type: "value", value })
}

export function getSpreadsheetCellValue({ t, v }: ICellData): CellValue | null {
  if (v === null || v === undefined) return null
  // The grid may hold a boolean as 0 or 1. With the boolean type 1 becomes true, without it 1
  // stays a number.
  if (t === CellValueType.BOOLEAN && (v === 0 || v === 1)) return v === 1
  return typeof v === "object" ? JSON.stringify(v) : v
}

/** Only as long as the cell still shows that very error. */
export function getSpreadsheetCellErrorFromUniverCellData(
  cell: unknown,
  displayedValue: unknown
): Extract<SpreadsheetCellContent, { type: "error" }> | null {
  const custom = isRecord(cell) && isRecord(cell["custom"]) ? cell["custom"] : {}
  const marker = custom[SPREADSHEET_CELL_ERROR_CUSTOM_KEY]
  if (!isRecord(marker) || marker["version"] !== 1) return null
  const { code } = marker
  // A cell marked "#N/A" that now shows 5 gives null here, so the 5 counts and the old marker
  // doesn't.
  return isSpreadsheetErrorCode(code) && code === displayedValue ? { type: "error", code } : null
}

export function univerDocumentDataToSpreadsheetRichTextRuns(
  document: Nullable<Pick<IDocumentData, "body">>
): readonly SpreadsheetRichTextRun[] {
  const { dataStream = "", textRuns = [] } = document?.body ?? {}
  const text = dataStream.endsWith(UNIVER_RICH_TEXT_TERMINATOR)
    ? dataStream.slice(0, -UNIVER_RICH_TEXT_TERMINATOR.length)
    : dataStream
  const runs: SpreadsheetRichTextRun[] = []
  const add = (start: number, end: number, style?: SpreadsheetRichTextRun["style"]): void => {
    // Replaced one character for one after slicing, so the offsets of the runs still fit the text.
    const piece = text.slice(start, end).replaceAll("\r", "\n")
    if (piece !== "") runs.push({ text: piece, ...(style && { style }) })
  }
  let offset = 0
  for (const { st, ed, ts } of textRuns) {
    // With the text "abcdef" and one run from 2 to 4, this adds "ab", the next line "cd", and the
    // call after the loop "ef". The runs have to come in order and without overlaps, or text would
    // be repeated.
    if (st > offset) add(offset, st)
    add(st, ed, toRunStyle(ts))
    offset = ed
  }
  add(offset, text.length)
  return runs
}

function toRunStyle(style: ITextStyle | undefined): SpreadsheetRichTextRun["style"] {
  if (!style) return undefined
  const { bl, it, st, ul, cl, ff, fs, va } = style
  const fontColor = normalizeUniverColor(cl?.rgb)
  // A property that is set to off becomes false, and one that isn't mentioned gets no key at all.
  const converted = {
    ...(bl !== undefined && { bold: bl === BooleanNumber.TRUE }),
    ...(it !== undefined && { italic: it === BooleanNumber.TRUE }),
    ...(st && { strike: st.s === BooleanNumber.TRUE }),
    ...(ul && { underline: ul.s === BooleanNumber.TRUE }),
    ...(fontColor && { fontColor }),
    ...(ff && { fontFamily: ff }),
    ...(fs !== undefined && { fontSize: fs }),
    ...(va === BaselineOffset.SUBSCRIPT && { verticalAlign: "subscript" as const }),
    ...(va === BaselineOffset.SUPERSCRIPT && { verticalAlign: "superscript" as const })
  }
  // Undefined instead of an empty object, so that the run carries no style key.
  return Object.keys(converted).length === 0 ? undefined : converted
}
