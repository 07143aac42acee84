/*
 * Puts the number format of a matching conditional rule on a cell just before the grid's own
 * number formatting gets to it. It does so as an interceptor, one step of priority above that
 * formatting, and for display only.
 */
import { InterceptorEffectEnum } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import {
  INTERCEPTOR_POINT,
  InterceptCellContentPriority,
  SheetInterceptorService
} from "@univerjs/sheets"
import { ConditionalFormattingService } from "@univerjs/sheets-conditional-formatting"
import type { Disposable } from "./disposables.ts"
import { getGridService } from "./renderUnit.ts"

/** Rules may also say how numbers are written. The grid writes them before it asks its rules. */
export function showConditionalNumberFormats(api: FUniver): Disposable {
  const rules = getGridService(api, ConditionalFormattingService)
  return getGridService(api, SheetInterceptorService).intercept(INTERCEPTOR_POINT.CELL_CONTENT, {
    priority: InterceptCellContentPriority.NUMFMT + 1,
    effect: InterceptorEffectEnum.Value | InterceptorEffectEnum.Style,
    displayOnly: true,
    handler(cell, { unitId, subUnitId, row, col, workbook }, next) {
      const n = rules.composeStyle(unitId, subUnitId, row, col)?.style?.n
      if (!cell || !n) return next(cell)
      // Cell and style are copied, so the workbook keeps its own. The rule's format goes last to
      // win over the cell's, while the rest of the style stays.
      return next({ ...cell, s: { ...workbook.getStyles().getStyleByCell(cell), n } })
    }
  })
}
