import { HorizontalAlign, InterceptorEffectEnum } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import { INTERCEPTOR_POINT, SheetInterceptorService } from "@univerjs/sheets"
import type { Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/** Whose first letter is Arabic or Hebrew. */
const BEGINS_RIGHT = /^\P{L}*[\p{Script=Arabic}\p{Script=Hebrew}]/u

/** Texts that begin at the right stand there, or a column that is too narrow would cut off their beginning. */
export function alignTexts(api: FUniver): Disposable {
  return getGridService(api, SheetInterceptorService).intercept(INTERCEPTOR_POINT.CELL_CONTENT, {
    effect: InterceptorEffectEnum.Style,
    displayOnly: true,
    handler(cell, { worksheet, row, col }, next) {
      if (typeof cell?.v !== "string" || !BEGINS_RIGHT.test(cell.v)) return next(cell)
      if (worksheet.getComposedCellStyleByCellData(row, col, cell).ht) return next(cell)
      // Its own style would go along into cells that are inserted beside it, and into the file.
      return next({ ...cell, themeStyle: { ...cell.themeStyle, ht: HorizontalAlign.RIGHT } })
    }
  })
}
