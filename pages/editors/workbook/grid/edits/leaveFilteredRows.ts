import type { FUniver } from "@univerjs/presets"
import { INTERCEPTOR_POINT, SheetInterceptorService } from "@univerjs/sheets"
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import type { Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/**
 * Tells the grid which rows a filter of the file hides. Whoever empties, fills or copies a list means what they see of
 * it, and so do some totals.
 */
export function leaveFilteredRows(
  api: FUniver,
  /** By the sheets' ids. */
  filteredRanges: ReadonlyMap<string, readonly SpreadsheetRange[]>
): Disposable | null {
  // The grid asks for each row, again and again.
  if (filteredRanges.size === 0) return null
  return getGridService(api, SheetInterceptorService).intercept(INTERCEPTOR_POINT.ROW_FILTERED, {
    handler(isFiltered, { worksheet, subUnitId, row }, next) {
      const isInList = filteredRanges
        .get(subUnitId)
        ?.some(({ startRow, endRow }) => row > startRow && row <= endRow)
      // Somebody may have shown it again.
      return next(isFiltered || (isInList === true && !worksheet.getRowRawVisible(row)))
    }
  })
}
