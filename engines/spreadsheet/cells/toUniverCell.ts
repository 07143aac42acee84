import type { ICellData } from "@univerjs/core"
import { CELL_BOOLEAN, CELL_FORCED_TEXT, CELL_NUMBER, CELL_TEXT } from "../base/univerValues.ts"
import {
  isSpreadsheetErrorCode,
  SPREADSHEET_CELL_ERROR_CUSTOM_KEY,
  type SpreadsheetCellErrorMarker
} from "../changes/spreadsheetErrors.ts"
import { needsDocument, toUniverDocument } from "../texts/toUniverDocument.ts"
import { decodeCellValue } from "./decodeCellValue.ts"
import type { WorksheetContext } from "./WorksheetContext.ts"
import type { XlsxCellReading } from "./XlsxCellReading.ts"

/** What the cell says, without its formula and style. */
export function toUniverCell(
  cell: XlsxCellReading,
  { sharedStrings, styles, dateSystem }: WorksheetContext
): ICellData {
  const value = decodeCellValue(cell, sharedStrings, dateSystem)
  if (typeof value === "number") return { v: value, t: CELL_NUMBER }
  if (value === undefined) return {}
  if (typeof value === "boolean") return { v: value ? 1 : 0, t: CELL_BOOLEAN }
  if (typeof value === "object" && "error" in value) return toErrorCell(value.error)
  const text = typeof value === "string" ? value : value.runs.map((run) => run.text).join("")
  if (!cell.hasFormula && needsDocument(value)) {
    const font = styles.cellTextStyle(cell.format)
    return { v: text, t: CELL_TEXT, p: toUniverDocument(value, font, styles.palette) }
  }
  return { v: text, t: styles.hasQuotePrefix(cell.format) ? CELL_FORCED_TEXT : CELL_TEXT }
}

function toErrorCell(code: string): ICellData {
  if (!isSpreadsheetErrorCode(code)) return { v: code, t: CELL_TEXT }
  const marker: SpreadsheetCellErrorMarker = { version: 1, code }
  return { v: code, t: CELL_TEXT, custom: { [SPREADSHEET_CELL_ERROR_CUSTOM_KEY]: marker } }
}
