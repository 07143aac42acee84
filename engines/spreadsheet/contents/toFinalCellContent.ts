/*
 * Decides what the file stores for one cell of the grid. The raw data is checked first, and then a
 * formula goes before a rich-text document, and a document before the plain value. The plain value
 * is read early because a formula keeps it as its result. Undefined means a cell without content,
 * while data that the file can't hold throws.
 */
import type { ICellData, Nullable } from "@univerjs/core"
import { XlsxRefusalError } from "../../office-files/index.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { CELL_BOOLEAN, SHARED_FORMULA } from "../base/univerValues.ts"
import {
  isSpreadsheetErrorCode,
  SPREADSHEET_CELL_ERROR_CUSTOM_KEY
} from "../changes/spreadsheetErrors.ts"
import { toStoredFormula } from "../formulas/toStoredFormula.ts"
import type { FinalCellContent, FinalScalar } from "./FinalCellContent.ts"
import { isStorableText } from "./isStorableText.ts"
import type { WriteOptions } from "./toExcelFontName.ts"
import { toRichTextRuns } from "./toRichTextRuns.ts"

/** What the file has to say of a cell of the grid. Refuses what it can't hold, and bends nothing. */
export function toFinalCellContent(
  cell: Nullable<ICellData>,
  options: WriteOptions
): FinalCellContent | undefined {
  if (!cell) return undefined
  if (typeof cell !== "object") throw new TypeError("The final cell must be an object.")
  // Has to run before the formula is trimmed below, since it makes sure that f is text.
  assertStorableCellData(cell)
  const result = toFinalScalarValue(cell)
  if (cell.f?.trim()) {
    // The limit applies to the stored form, whose length may differ from what the grid shows.
    const formula = toStoredFormula(cell.f)
    if (formula.length > EXCEL_LIMITS.formulaCharacters) {
      throw new XlsxRefusalError(
        "formula_length_exceeded",
        `The final cell's formula has ${formula.length} characters as the file stores it, and ${EXCEL_LIMITS.formulaCharacters} are the limit.`
      )
    }
    const shown = result ?? readShownLink(cell)
    return { kind: "formula", formula, ...(shown && { result: shown }) }
  }
  // Throwing here keeps such a cell from being stored as a mere value, without its formula.
  if (cell.si || cell.ft === SHARED_FORMULA) {
    throw new TypeError("A shared-formula cell lacks its resolved formula.")
  }
  const body = cell.p?.body
  if (body) {
    const runs = toRichTextRuns(body, options)
    // Without any font, the text is stored as a plain string. The document decides even when it is
    // empty: v isn't consulted then.
    if (runs.some(({ font }) => font)) return { kind: "richText", runs }
    const value = runs.map(({ text }) => text).join("")
    return value === "" ? undefined : { kind: "string", value }
  }
  return result
}

/** Of a formula that comes to a link, the grid has a document in place of a value. */
function readShownLink({ p }: ICellData): FinalScalar | undefined {
  const value = p?.body?.dataStream.replace(/\r\n$/, "")
  return value ? { kind: "string", value } : undefined
}

export function assertStorableCellData({ v, f }: ICellData): void {
  if (typeof v === "string") {
    if (v.length > EXCEL_LIMITS.textCharacters) {
      throw new XlsxRefusalError(
        "text_length_exceeded",
        `The final cell value has more than ${EXCEL_LIMITS.textCharacters} characters.`
      )
    }
    if (!isStorableText(v)) throw unstorable("value")
  }
  if (f === undefined || f === null) return
  if (typeof f !== "string") throw new TypeError("The final cell formula is invalid.")
  if (!isStorableText(f)) throw unstorable("formula")
}

const unstorable = (what: string): XlsxRefusalError =>
  new XlsxRefusalError(
    "unstorable_content",
    `The final cell ${what} has characters that XML cannot store.`
  )

export function toFinalScalarValue({ v, t, custom, f }: ICellData): FinalScalar | undefined {
  const marker = custom?.[SPREADSHEET_CELL_ERROR_CUSTOM_KEY] as
    | { readonly code?: unknown }
    | undefined
  // A text that merely equals an error code stays a string. It counts as an error only if the
  // marker names the same code or the cell has a formula that can have produced it.
  if (isSpreadsheetErrorCode(v) && (marker?.code === v || Boolean(f))) {
    return { kind: "error", value: v }
  }
  // Stands before the boolean check, so that an empty cell of boolean type has no content instead
  // of throwing.
  if (v === undefined || v === null || v === "") return undefined
  if (t === CELL_BOOLEAN) {
    if (typeof v === "boolean") return { kind: "boolean", value: v }
    // The grid may hold booleans as numbers: 1 becomes true and 0 false, and other values throw
    // below.
    if (v === 0 || v === 1) return { kind: "boolean", value: v === 1 }
    throw new TypeError("The final boolean cell is invalid.")
  }
  if (typeof v === "number") {
    if (!Number.isFinite(v)) throw new TypeError(`The final cell value is no number: ${v}`)
    return { kind: "number", value: v }
  }
  if (typeof v === "string") return { kind: "string", value: v }
  if (typeof v === "boolean") return { kind: "boolean", value: v }
  throw new TypeError("The final cell holds an unsupported value.")
}
