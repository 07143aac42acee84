import {
  CellValueType,
  getNumfmtParseValueFilter,
  type ICellData,
  type IStyleData,
  numfmt
} from "@univerjs/core"
import { AFTER_CELL_EDIT, SheetInterceptorService } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../grid/disposables.ts"
import { readGridTheme } from "../grid/gridTheme.ts"
import { getGridService } from "../grid/renderUnit.ts"
import { asPlainText } from "./asPlainText.ts"
import { getSeparators } from "./getSeparators.ts"
import { readNumber } from "./readNumber.ts"
import { withHyphens } from "./withHyphens.ts"

/** Comes before the grid finds out whether a text is a number or a date. */
const FIRST = 1000

/** Whoever types changes what a cell says, and not how it looks. */
export function keepTypedTextPlain(api: FUniver, locale: string): Disposable {
  const editorColor = readGridTheme().gray[900]
  const interceptors = getGridService(api, SheetInterceptorService)
  return {
    dispose: interceptors.writeCellInterceptor.intercept(AFTER_CELL_EDIT, {
      priority: FIRST,
      handler(cell, { worksheet, row, col }, next) {
        if (!cell) return next(cell)
        const shown = worksheet.getComposedCellStyle(row, col)
        const before = worksheet.getCellRaw(row, col)
        const wasFormula = Boolean(before?.f || before?.si)
        const typed = asOwnNumber(asPlainText(cell, { shown, editorColor, wasFormula }), locale)
        // Where a number stands, the editor has its "%" ready.
        const lacksPercent = wasFormula || typeof before?.v !== "number"
        return next(lacksPercent ? asPercentage(typed, shown) : typed)
      }
    })
  }
}

/**
 * The grid stumbles over thousands in most languages: "1.234,5" is a text to it, and "1.5" becomes 15. With an
 * apostrophe before it, a text has its type by now.
 */
function asOwnNumber(cell: ICellData, locale: string): ICellData {
  if (typeof cell.v !== "string" || cell.t) return cell
  const text = withHyphens(cell.v)
  const read = getNumfmtParseValueFilter(text, { locale })
  const isDate = read?.z && numfmt.isDateFormat(read.z)
  if (isDate || /[^\d.,\s'’+-]/.test(text)) return { ...cell, v: text }
  const number = readNumber(text, locale)
  if (!number) return read ? { ...cell, v: text, t: CellValueType.FORCE_STRING } : cell
  if (read?.v === number.value) return { ...cell, v: text }
  return { ...cell, v: String(number.value).replace(".", getSeparators(locale).decimal) }
}

/** In a cell for percentages, "40" means 40 %. With an apostrophe before it, it is a text, which has its type by now. */
function asPercentage(cell: ICellData, { n }: IStyleData): ICellData {
  const text = String(cell.v)
  const isNumber = !cell.t && /^[+-]?\d+([.,]\d+)?$/.test(text)
  return isNumber && n && numfmt.isPercentFormat(n.pattern) ? { ...cell, v: `${text}%` } : cell
}
