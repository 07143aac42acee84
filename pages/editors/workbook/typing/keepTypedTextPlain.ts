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
import { readGridTheme } from "../grid/gridTheme.ts"
import { isDigitCode, isReadByGrid, readNumber } from "../numbers/readNumber.ts"
import { withHyphens } from "../numbers/withHyphens.ts"
import { withLatinDigits } from "../numbers/withLatinDigits.ts"
import { withYear } from "../numbers/withYear.ts"
import { writeDigits } from "../numbers/writeDigits.ts"
import type { Disposable } from "../univer/disposables.ts"
import { getNumberFormat } from "../univer/getNumberFormat.ts"
import { getGridService } from "../univer/renderUnit.ts"
import { asCalculation } from "./asCalculation.ts"
import { asPlainText } from "./asPlainText.ts"
import type { FormulaReader } from "./readFormula.ts"
import { withInheritedFormat } from "./withInheritedFormat.ts"

/** Comes before the grid finds out whether a text is a number or a date. */
const FIRST = 1000

/** Whoever types changes what a cell says, and not how it looks. */
export function keepTypedTextPlain(
  api: FUniver,
  reader: FormulaReader,
  locale: string
): Disposable {
  const editorColor = readGridTheme().gray[900]
  const interceptors = getGridService(api, SheetInterceptorService)
  return {
    dispose: interceptors.writeCellInterceptor.intercept(AFTER_CELL_EDIT, {
      priority: FIRST,
      handler(cell, place, next) {
        if (!cell) return next(cell)
        const { worksheet, row, col } = place
        const shown = {
          ...worksheet.getComposedCellStyle(row, col),
          n: getNumberFormat(worksheet, row, col)
        }
        const before = worksheet.getCellRaw(row, col)
        const wasFormula = Boolean(before?.f || before?.si)
        const plain = asPlainText(cell, { shown, editorColor })
        // Where a number stands, the editor has its "%" ready, whatever is typed before it.
        const hasPercent = !wasFormula && typeof before?.v === "number"
        const readPercentage = hasPercent ? withoutStrayPercent : asPercentage
        const typed = isPercentage(shown) ? readPercentage(plain) : plain
        const isText = isTextFormat(shown.n?.pattern)
        const read = isText
          ? typed
          : asOwnNumber(asCalculation(typed, reader, locale), shown, locale)
        return next(withInheritedFormat(read, place, locale))
      }
    })
  }
}

/**
 * The grid stumbles over thousands in most languages: "1.234,5" is a text to it, and "1.5" becomes 15. With an
 * apostrophe before it, a text has its type by now.
 */
function asOwnNumber(cell: ICellData, shown: IStyleData, locale: string): ICellData {
  if (typeof cell.v !== "string" || cell.t) return cell
  const text = withYear(withLatinDigits(withHyphens(cell.v), locale), locale)
  const number = isDigitCode(text) ? null : readNumber(text, locale)
  if (!number) {
    const read = getNumfmtParseValueFilter(text, { locale })
    // Such as "5 zł".
    if (read && /\p{L}/u.test(text)) return { ...cell, v: text }
    // A number to the grid, and to nobody who writes it.
    const isTaken = read || (text.trim() !== "" && !Number.isNaN(Number(text)))
    return isTaken ? { ...cell, v: text, t: CellValueType.FORCE_STRING } : cell
  }
  // The grid would bring "E+" along, whatever format the cell has.
  const isPower = number.pattern?.includes("E+") && !isDefaultFormat(shown.n?.pattern)
  if (!isPower && isReadByGrid(text, number, locale)) return { ...cell, v: text }
  const style = typeof cell.s === "object" ? cell.s : null
  return {
    ...cell,
    v: writeDigits(number.value, locale),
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
