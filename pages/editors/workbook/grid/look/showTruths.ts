/*
 * Shows boolean cells as the local words for true and false, centred. Both words are looked up
 * once among the function names, and an interceptor on the cell content then hands on a copy of
 * each boolean cell with its word, and other cells as they came.
 */
import { CellValueType, HorizontalAlign, InterceptorEffectEnum } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import {
  INTERCEPTOR_POINT,
  InterceptCellContentPriority,
  SheetInterceptorService
} from "@univerjs/sheets"
import type { Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { FunctionNames } from "../univerLocales.ts"

/** True and false, as people type them. The grid would say TRUE to everybody. Null where that is the word. */
export function showTruths(api: FUniver, functionNames: FunctionNames): Disposable | null {
  // The keys are the local names: where WAHR stands for "TRUE", looking for "TRUE" gives "WAHR".
  const find = (english: string): string | undefined =>
    Object.keys(functionNames).find((name) => functionNames[name] === english)
  const [isFalse, isTrue] = [find("FALSE"), find("TRUE")]
  if (!isFalse || !isTrue) return null
  return getGridService(api, SheetInterceptorService).intercept(INTERCEPTOR_POINT.CELL_CONTENT, {
    priority: InterceptCellContentPriority.NUMFMT - 0.5,
    effect: InterceptorEffectEnum.Value | InterceptorEffectEnum.Style,
    displayOnly: true,
    handler(cell, _, next) {
      if (cell?.t !== CellValueType.BOOLEAN) return next(cell)
      const v = cell.v ? isTrue : isFalse
      const themeStyle = { ...cell.themeStyle, ht: HorizontalAlign.CENTER }
      // The type changes with the value, which is a word from here on.
      return next({ ...cell, v, t: CellValueType.STRING, themeStyle })
    }
  })
}
