import { InterceptorEffectEnum } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import {
  BEFORE_CELL_EDIT,
  INTERCEPTOR_POINT,
  InterceptCellContentPriority,
  SheetInterceptorService
} from "@univerjs/sheets"
import {
  ConditionalFormattingRuleModel,
  ConditionalFormattingService
} from "@univerjs/sheets-conditional-formatting"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { createUniverDisposables, type Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"

interface CellPlace {
  readonly unitId: string
  readonly subUnitId: string
  readonly row: number
  readonly col: number
}

/** Rules may also say how numbers are written. The grid writes them before it asks its rules. */
export function showConditionalNumberFormats(api: FUniver, workbook: FWorkbook): Disposable | null {
  const sheets = getGridService(api, ConditionalFormattingRuleModel).getUnitRules(workbook.getId())
  const hasFormats = [...(sheets?.values() ?? [])].some((own) =>
    own.some(({ rule }) => "style" in rule && rule.style?.n)
  )
  // Each cell that is drawn would be looked up.
  if (!hasFormats) return null
  const rules = getGridService(api, ConditionalFormattingService)
  const interceptors = getGridService(api, SheetInterceptorService)
  const formatAt = ({ unitId, subUnitId, row, col }: CellPlace) =>
    rules.composeStyle(unitId, subUnitId, row, col)?.style?.n
  const disposables = createUniverDisposables()
  disposables.add(
    interceptors.intercept(INTERCEPTOR_POINT.CELL_CONTENT, {
      priority: InterceptCellContentPriority.NUMFMT + 1,
      effect: InterceptorEffectEnum.Value | InterceptorEffectEnum.Style,
      displayOnly: true,
      handler(cell, place, next) {
        const n = formatAt(place)
        if (!cell || !n) return next(cell)
        return next({ ...cell, s: { ...place.workbook.getStyles().getStyleByCell(cell), n } })
      }
    })
  )
  // Whoever opens a cell to write finds its number there, and not what was rounded for show.
  disposables.add({
    dispose: interceptors.writeCellInterceptor.intercept(BEFORE_CELL_EDIT, {
      priority: 1,
      handler: (cell, place, next) =>
        next(formatAt(place) ? place.worksheet.getCellRaw(place.row, place.col) : cell)
    })
  })
  return disposables
}
