import {
  CellValueType,
  getNumfmtParseValueFilter,
  type ICellData,
  isDefaultFormat,
  type IStyleData,
  isTextFormat,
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
import { withInheritedFormat } from "./withInheritedFormat.ts"
import { withLatinDigits } from "./withLatinDigits.ts"
import { withYear } from "./withYear.ts"

/** Comes before the grid finds out whether a text is a number or a date. */
const FIRST = 1000

/** Whoever types changes what a cell says, and not how it looks. */
export function keepTypedTextPlain(api: FUniver, locale: string): Disposable {
  const editorColor = readGridTheme().gray[900]
  const interceptors = getGridService(api, SheetInterceptorService)
  return {
    dispose: interceptors.writeCellInterceptor.intercept(AFTER_CELL_EDIT, {
      priority: FIRST,
      handler(cell, place, next) {
        if (!cell) return next(cell)
        const { worksheet, row, col } = place
        const shown = worksheet.getComposedCellStyle(row, col)
        const before = worksheet.getCellRaw(row, col)
        const wasFormula = Boolean(before?.f || before?.si)
        const plain = asPlainText(cell, { shown, editorColor })
        // Where a number stands, the editor has its "%" ready, whatever is typed before it.
        const hasPercent = !wasFormula && typeof before?.v === "number"
        const readPercentage = hasPercent ? withoutStrayPercent : asPercentage
        const typed = isPercentage(shown) ? readPercentage(plain) : plain
        return next(withInheritedFormat(asOwnNumber(typed, shown, locale), place, locale))
      }
    })
  }
}

/**
 * The grid stumbles over thousands in most languages: "1.234,5" is a text to it, and "1.5" becomes 15. With an
 * apostrophe before it, a text has its type by now.
 */
function asOwnNumber(cell: ICellData, shown: IStyleData, locale: string): ICellData {
  if (typeof cell.v !== "string" || cell.t || isTextFormat(shown.n?.pattern)) return cell
  const text = withYear(withLatinDigits(withHyphens(cell.v), locale), locale)
  const read = getNumfmtParseValueFilter(text, { locale })
  const isDate = read?.z && numfmt.isDateFormat(read.z)
  if (isDate || /[^\d.,:\s'’%\p{Sc}+-]/u.test(text)) return { ...cell, v: text }
  const number = readNumber(text, locale)
  if (!number) return read ? { ...cell, v: text, t: CellValueType.FORCE_STRING } : cell
  if (read?.v === number.value) return { ...cell, v: text }
  const style = typeof cell.s === "object" ? cell.s : null
  return {
    ...cell,
    v: String(number.value).replace(".", getSeparators(locale).decimal),
    ...(number.pattern &&
      isDefaultFormat(shown.n?.pattern) && { s: { ...style, n: { pattern: number.pattern } } })
  }
}

const isPercentage = ({ n }: IStyleData): boolean => Boolean(n && numfmt.isPercentFormat(n.pattern))

/** In a cell for percentages, "40" means 40 %. With an apostrophe before it, it is a text, which has its type by now. */
function asPercentage(cell: ICellData): ICellData {
  const text = String(cell.v)
  return !cell.t && /^[+-]?\d+([.,]\d+)?$/.test(text) ? { ...cell, v: `${text}%` } : cell
}

/** Dates and words have none. */
function withoutStrayPercent(cell: ICellData): ICellData {
  const [, text] = /^(.*[^\d.,\s+-].*)%$/.exec(String(cell.v)) ?? []
  return text === undefined ? cell : { ...cell, v: text }
}
