import {
  CellValueType,
  type ICellData,
  InterceptorEffectEnum,
  isDefaultFormat,
  type Worksheet
} from "@univerjs/core"
import { DEFAULT_PADDING_DATA, FontCache, getFontStyleString } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import {
  BEFORE_CELL_EDIT,
  INTERCEPTOR_POINT,
  InterceptCellContentPriority,
  SheetInterceptorService
} from "@univerjs/sheets"
import { getSeparators } from "../../numbers/getSeparators.ts"
import { createUniverDisposables, type Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/** After all that the grid makes of a number itself. */
const LAST = -0.5
/** Smaller numbers are shown with an exponent. */
const SMALLEST_ROUNDED = 1e-4
const MOST_DECIMALS = 10

interface CellPlace {
  readonly worksheet: Worksheet
  readonly row: number
  readonly col: number
}

/**
 * Numbers without a format have as many decimals as their column has room for, and the person's decimal sign, as in other
 * programs. The grid would show 12.3456789 as 1.2E+01, and 1,5 as 1.5 to everybody.
 */
export function showGeneralNumbers(api: FUniver, locale: string): Disposable {
  const interceptors = getGridService(api, SheetInterceptorService)
  const { decimal } = getSeparators(locale)
  const write = (value: number | string): string => String(value).replace(".", decimal)
  const disposables = createUniverDisposables()
  disposables.add(
    interceptors.intercept(INTERCEPTOR_POINT.CELL_CONTENT, {
      // After the number formats: what they have written is a text by now.
      priority: InterceptCellContentPriority.NUMFMT - 0.5,
      effect: InterceptorEffectEnum.Value,
      displayOnly: true,
      handler(cell, place, next) {
        const shown = cell && roundToColumn(cell, place)
        if (typeof shown !== "number") return next(cell)
        return next({
          ...cell,
          v: decimal === "." ? shown : write(shown),
          // To the grid, a number with a comma is a number only by its type.
          t: CellValueType.NUMBER,
          // Of a number without a format it wants room for one more digit, and shows "###" where there is none.
          themeStyle: { ...cell?.themeStyle, n: { pattern: "0" } }
        })
      }
    })
  )
  disposables.add({
    dispose: interceptors.writeCellInterceptor.intercept(BEFORE_CELL_EDIT, {
      priority: LAST,
      handler(cell, { worksheet, workbook, row, col }, next) {
        const raw = worksheet.getCellRaw(row, col)
        if (!cell || raw?.f || typeof raw?.v !== "number" || raw.t === CellValueType.BOOLEAN) {
          return next(cell)
        }
        const { pattern } = workbook.getStyles().getStyleByCell(raw)?.n ?? {}
        if (isDefaultFormat(pattern) || typeof cell.v === "number") {
          return next({ ...cell, v: write(raw.v) })
        }
        const isPercentage = /^-?[\d.]+%$/.test(String(cell.v))
        return next(isPercentage ? { ...cell, v: write(String(cell.v)) } : cell)
      }
    })
  })
  return disposables
}

/** Nothing for what the grid shows well by itself, or only with an exponent. */
function roundToColumn(cell: ICellData, { worksheet, row, col }: CellPlace): number | undefined {
  const { v: value, t: type } = cell
  if (typeof value !== "number" || (type ?? CellValueType.NUMBER) !== CellValueType.NUMBER) {
    return undefined
  }
  if (value !== 0 && Math.abs(value) < SMALLEST_ROUNDED) return undefined
  const style = worksheet.getComposedCellStyleByCellData(row, col, cell)
  if (!isDefaultFormat(style.n?.pattern)) return undefined
  const font = getFontStyleString(style).fontCache
  const measure = (text: string): number => FontCache.getMeasureText(text, font).width
  const merged = worksheet.getMergedCell(row, col)
  let room = 0
  for (let column = merged?.startColumn ?? col; column <= (merged?.endColumn ?? col); column++) {
    room += worksheet.getColumnWidth(column)
  }
  const { l, r } = { ...DEFAULT_PADDING_DATA, ...style.pd }
  const fits = (text: string): boolean => measure(text) <= room - (l ?? 0) - (r ?? 0)
  if (Number.isInteger(value)) {
    return fits(String(value)) && !fits(`${value}0`) ? value : undefined
  }
  if (fits(String(value))) return value
  for (let decimals = MOST_DECIMALS; decimals >= 0; decimals--) {
    const rounded = Number(value.toFixed(decimals))
    if (fits(String(rounded))) return rounded
  }
  return undefined
}
