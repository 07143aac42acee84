/*
 * Keeps a queue of rows for each sheet and measures it in short slices between timers, so that the
 * page can respond in between. Asking for rows only queues them and starts the timer. Each slice
 * takes rows out of one sheet's set, gathers the heights that differ, and plans the next slice
 * until no sheet waits. Gathered heights always belong to a single sheet and are written in
 * batches by one mutation.
 */
import { BooleanNumber, type IExecutionOptions } from "@univerjs/core"
import {
  SetWorksheetRowAutoHeightMutation,
  SheetSkeletonManagerService
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import type { Disposable } from "../../univer/disposables.ts"
import { getRenderUnit } from "../../univer/renderUnit.ts"
import { drainRowsWithinBudget, type FittedRow } from "./fitRows.ts"

/** New heights move all rows below them, so they come together. */
const APPLY_AFTER_MS = 250

export interface RowFitter extends Disposable {
  fit(sheetId: string, rows: Iterable<number>): void
}

/** Makes rows as high as their texts: in small steps, the visible sheet first. */
export function createRowFitter(
  api: FUniver,
  workbook: FWorkbook,
  options?: IExecutionOptions
): RowFitter {
  const waiting = new Map<string, Set<number>>()
  let fitted: FittedRow[] = []
  let fittedSheetId: string | undefined
  let lastApplied = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function fitSome(): void {
    timer = undefined
    const activeId = workbook.getActiveSheet().getSheetId()
    // Without rows of the active sheet, the sheet that was queued first has its turn. Undefined
    // means that nothing waits.
    const sheetId = waiting.has(activeId) ? activeId : waiting.keys().next().value
    // Has to come before the id changes, or heights of the last sheet would be written to the next
    // one. It also writes what is left when the queue has run empty.
    if (sheetId !== fittedSheetId) apply()
    if (sheetId === undefined) return
    fittedSheetId = sheetId
    const rows = waiting.get(sheetId)!
    fitted.push(...measureRows(workbook, sheetId, rows))
    if (rows.size === 0) waiting.delete(sheetId)
    // After a write at 1000 ms, a slice that ends at 1200 only gathers, and one that ends at 1260
    // writes.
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
      api.syncExecuteCommand(SetWorksheetRowAutoHeightMutation.id, params, options)
    }
    // A new array, for the params of the command still hold the old one.
    fitted = []
    lastApplied = performance.now()
  }

  return {
    fit(sheetId, rows) {
      // The same set that the slices drain, so rows can join while it is being worked on, and a
      // row asked for twice waits once.
      const own = waiting.get(sheetId) ?? new Set()
      for (const row of rows) own.add(row)
      waiting.set(sheetId, own)
      timer ??= setTimeout(fitSome)
    },
    dispose: () => clearTimeout(timer)
  }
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
  // The rows are dropped, for a set that never empties would keep the timer going forever.
  if (!sheet || !skeleton) {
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
        // Number-like keys are listed in ascending order, whatever order they were added in: keys
        // 0, 7 and 3 give 7.
        const last = Object.keys(cells[row] ?? {}).at(-1)
        return last === undefined ? null : Number(last)
      }
    }
  })
}
