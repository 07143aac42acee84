/*
 * Builds the grid's cell from a worksheet cell by decoding its value and choosing the matching
 * cell type. Numbers, empty cells, booleans and errors leave early, so the end of `toUniverCell`
 * deals with text alone, either as a document with formatting or as a plain string. Properties
 * without a value are left out of the result.
 */
import type { CellValueType, ICellData } from "@univerjs/core"
import { CELL_BOOLEAN, CELL_FORCED_TEXT, CELL_NUMBER, CELL_TEXT } from "../base/univerValues.ts"
import {
  isSpreadsheetErrorCode,
  SPREADSHEET_CELL_ERROR_CUSTOM_KEY,
  type SpreadsheetCellErrorMarker
} from "../changes/spreadsheetErrors.ts"
import type { CellText } from "../texts/CellText.ts"
import { needsDocument, toUniverDocument } from "../texts/toUniverDocument.ts"
import { decodeCellValue } from "./decodeCellValue.ts"
import type { WorksheetContext } from "./WorksheetContext.ts"
import type { XlsxCellReading } from "./XlsxCellReading.ts"

/** What the cell says and how it looks, without its formula. */
export function toUniverCell(
  cell: XlsxCellReading,
  { sharedStrings, styles, dateSystem }: WorksheetContext,
  styleId: string | undefined
): ICellData {
  const value = decodeCellValue(cell, sharedStrings, dateSystem)
  if (typeof value === "number") return createCell(value, CELL_NUMBER, styleId)
  if (value === undefined) return styleId === undefined ? {} : { s: styleId }
  if (typeof value === "boolean") return createCell(value ? 1 : 0, CELL_BOOLEAN, styleId)
  // Rich text is an object too, so the `error` key is what tells the two apart.
  if (typeof value === "object" && "error" in value) {
    return { ...createCell(value.error, CELL_TEXT, styleId), ...markError(value.error) }
  }
  // A formula's result stays plain text even where its value has formatting. For other cells `v`
  // holds the bare text beside the document in `p`.
  if (!cell.hasFormula && needsDocument(value)) {
    const font = styles.cellTextStyle(cell.format)
    const document = toUniverDocument(value, font, styles.palette)
    return { ...createCell(plainText(value), CELL_TEXT, styleId), p: document }
  }
  const type = styles.hasQuotePrefix(cell.format) ? CELL_FORCED_TEXT : CELL_TEXT
  return createCell(plainText(value), type, styleId)
}

/** A sheet has a million of them, and each is as small as it can be. */
const createCell = (v: string | number, t: CellValueType, s: string | undefined): ICellData =>
  s === undefined ? { v, t } : { v, t, s }

const plainText = (text: CellText): string =>
  typeof text === "string" ? text : text.runs.map((run) => run.text).join("")

function markError(code: string): Pick<ICellData, "custom"> {
  // A code outside the known ones is still shown as text, but without the marker that makes it an
  // error.
  if (!isSpreadsheetErrorCode(code)) return {}
  const marker: SpreadsheetCellErrorMarker = { version: 1, code }
  return { custom: { [SPREADSHEET_CELL_ERROR_CUSTOM_KEY]: marker } }
}
