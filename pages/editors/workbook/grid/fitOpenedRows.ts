/*
 * Measures rows in slices on a chain of timeouts, so the page can respond between them. Each slice
 * takes the active sheet if it still has rows waiting, otherwise the first sheet that does, and
 * gathers heights until they are written to the grid as one batch. The sets of waiting rows are
 * shared with the measuring, which empties them; a sheet whose set is empty leaves the map, and
 * the chain ends with the map.
 */
import { BooleanNumber } from "@univerjs/core"
import {
  SetWorksheetRowAutoHeightMutation,
  SheetSkeletonManagerService
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import type { Disposable } from "./disposables.ts"
import { drainRowsWithinBudget, type FittedRow } from "./fitRows.ts"
import { getRenderUnit } from "./renderUnit.ts"

/** New heights move all rows below them, so they come together. */
const APPLY_AFTER_MS = 250

interface OpenedRows {
  readonly api: FUniver
  readonly workbook: FWorkbook
  /** By the sheets' ids. */
  readonly rowsToFit: ReadonlyMap<string, readonly number[]>
}

/** Makes rows as high as their texts where the file says no height: in small steps, the visible sheet first. */
export function fitOpenedRows({ api, workbook, rowsToFit }: OpenedRows): Disposable {
  const waiting = new Map(Array.from(rowsToFit, ([sheetId, rows]) => [sheetId, new Set(rows)]))
  let fitted: FittedRow[] = []
  let fittedSheetId: string | undefined
  let lastApplied = 0
  let timer = setTimeout(fitSome)

  function fitSome(): void {
    const activeId = workbook.getActiveSheet().getSheetId()
    const sheetId = waiting.has(activeId) ? activeId : waiting.keys().next().value
    // A batch carries a single sheet id, so heights of the former sheet are written before the id
    // changes. With no sheet left, this also writes the last batch.
    if (sheetId !== fittedSheetId) apply()
    if (sheetId === undefined) return
    fittedSheetId = sheetId
    const rows = waiting.get(sheetId)!
    fitted.push(...measureRows(workbook, sheetId, rows))
    if (rows.size === 0) waiting.delete(sheetId)
    if (performance.now() - lastApplied > APPLY_AFTER_MS) apply()
    timer = setTimeout(fitSome)
  }

  function apply(): void {
    if (fitted.length > 0) {
      const params = {
        unitId: workbook.getId(),
        subUnitId: fittedSheetId,
        rowsAutoHeightInfo: fitted
      }
      // It is no edit, and nothing to undo.
      api.syncExecuteCommand(SetWorksheetRowAutoHeightMutation.id, params, { onlyLocal: true })
    }
    // A new array, since the parameters just passed hold the old one.
    fitted = []
    lastApplied = performance.now()
  }

  // Heights measured but not yet written are dropped with the timer.
  return { dispose: () => clearTimeout(timer) }
}

function measureRows(
  workbook: FWorkbook,
  sheetId: string,
  rows: Set<number>
): readonly FittedRow[] {
  const sheet = workbook.getSheetBySheetId(sheetId)?.getSheet()
  const skeleton = getRenderUnit(workbook)
    ?.with(SheetSkeletonManagerService)
    .ensureSkeleton(sheetId)
  if (!sheet || !skeleton) {
    // Emptying the set lets the caller strike the sheet off; otherwise it would be tried again
    // without end.
    rows.clear()
    return []
  }
  const cells = sheet.getCellMatrix().getMatrix()
  return drainRowsWithinBudget({
    currentHeight: (row) => sheet.getRowHeight(row),
    measure: (range) => skeleton.calculateAutoHeightInRange([range]),
    rows,
    worksheet: {
      isRowVisible: (row) => sheet.getRowVisible(row),
      isAutoHeight: (row) => sheet.getRowManager().getRow(row)?.ia !== BooleanNumber.FALSE,
      getLastColumn(row) {
        // Integer keys come in ascending order, so the last one is the rightmost column.
        const last = Object.keys(cells[row] ?? {}).at(-1)
        return last === undefined ? null : Number(last)
      }
    }
  })
}
