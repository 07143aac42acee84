import {
  DeleteRangeMoveLeftCommand,
  DeleteRangeMoveUpCommand,
  type IInsertColMutationParams,
  type IInsertRowMutationParams,
  type IMoveRangeMutationParams,
  InsertColMutation,
  InsertRangeMoveDownCommand,
  InsertRangeMoveRightCommand,
  InsertRowMutation,
  MoveRangeMutation
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { EXCEL_LIMITS, type SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { createUniverDisposables, type Disposable } from "../../univer/disposables.ts"
import { cutsFixedRange } from "./filledRanges.ts"

/** Until the end of the sheet, cells give way to others, or close up behind them. */
const SHIFTS: ReadonlySet<string> = new Set([
  InsertRangeMoveDownCommand.id,
  DeleteRangeMoveUpCommand.id,
  InsertRangeMoveRightCommand.id,
  DeleteRangeMoveLeftCommand.id
])

interface CellShifts {
  readonly api: FUniver
  /** By the ids of protected sheets. */
  readonly locks: ReadonlyMap<string, unknown>
  readonly onBlockedEdit: (trigger: string) => void
}

/** Lets cells make room for others, and close up behind them, as a file can hold it. */
export function shiftCells({ api, locks, onBlockedEdit }: CellShifts): Disposable {
  const disposables = createUniverDisposables()
  disposables.add(
    api.addEvent(api.Event.BeforeCommandExecute, (event) => {
      const workbook = api.getActiveWorkbook()
      if (!workbook || !SHIFTS.has(event.id)) return
      const isLocked = locks.has(workbook.getActiveSheet().getSheetId())
      if (!isLocked && !tearsRange(workbook, event)) return
      event.cancel = true
      onBlockedEdit(isLocked ? "locked_cells" : "formula_part")
    })
  )
  disposables.add(growAtEnd(api))
  disposables.add(moveFromStartToEnd(api))
  return disposables
}

/** Whether some cells of a formula would move, or go, and others stay. */
function tearsRange(
  workbook: FWorkbook,
  { id, params }: { readonly id: string; readonly params?: object }
): boolean {
  const given = params && "range" in params ? (params.range as SpreadsheetRange) : null
  const range = given ?? workbook.getActiveRange()?.getRange()
  if (!range) return false
  const isUpOrDown = id === InsertRangeMoveDownCommand.id || id === DeleteRangeMoveUpCommand.id
  const isRemoval = id === DeleteRangeMoveUpCommand.id || id === DeleteRangeMoveLeftCommand.id
  const moved = isUpOrDown
    ? { ...range, endRow: EXCEL_LIMITS.rows }
    : { ...range, endColumn: EXCEL_LIMITS.columns }
  const sheetId = workbook.getActiveSheet().getSheetId()
  return cutsFixedRange(workbook, sheetId, isRemoval ? [moved, range] : [moved])
}

/** Where nothing stands behind inserted or removed cells, the grid moves a range that ends before it begins. */
const moveFromStartToEnd = (api: FUniver): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== MoveRangeMutation.id) return
    const { fromRange, toRange } = params as IMoveRangeMutationParams
    for (const range of [fromRange, toRange]) {
      range.endRow = Math.max(range.startRow, range.endRow)
      range.endColumn = Math.max(range.startColumn, range.endColumn)
    }
  })

type Growth = (IInsertRowMutationParams | IInsertColMutationParams) & { readonly trigger?: string }

/**
 * Cells that move down may need a row more. The grid would insert it behind the last one in use, before empty ones, and
 * no record can hold that. At the grid's end it is nothing in the file.
 */
const growAtEnd = (api: FUniver): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== InsertRowMutation.id && id !== InsertColMutation.id) return
    const { trigger, subUnitId, range } = params as Growth
    const sheet = api.getActiveWorkbook()?.getSheetBySheetId(subUnitId)
    if (!sheet) return
    // The step that takes it back has the same range.
    if (trigger === InsertRangeMoveDownCommand.id) {
      range.endRow += sheet.getMaxRows() - range.startRow
      range.startRow = sheet.getMaxRows()
    }
    if (trigger === InsertRangeMoveRightCommand.id) {
      range.endColumn += sheet.getMaxColumns() - range.startColumn
      range.startColumn = sheet.getMaxColumns()
      // Of a sheet with one row in use, it would be the row below.
      range.startRow = Math.min(range.startRow, range.endRow)
    }
  })
