import { AFTER_CELL_EDIT, SheetInterceptorService } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../grid/disposables.ts"
import { readGridTheme } from "../grid/gridTheme.ts"
import { getGridService } from "../grid/renderUnit.ts"
import { asPlainText } from "./asPlainText.ts"

/** Comes before the grid finds out whether a text is a number or a date. */
const FIRST = 1000

/** Whoever types changes what a cell says, and not how it looks. */
export function keepTypedTextPlain(api: FUniver): Disposable {
  const editorColor = readGridTheme().gray[900]
  const interceptors = getGridService(api, SheetInterceptorService)
  return {
    dispose: interceptors.writeCellInterceptor.intercept(AFTER_CELL_EDIT, {
      priority: FIRST,
      handler(cell, { worksheet, row, col }, next) {
        if (!cell) return next(cell)
        const shown = worksheet.getComposedCellStyle(row, col)
        return next(asPlainText(cell, { shown, editorColor }))
      }
    })
  }
}
