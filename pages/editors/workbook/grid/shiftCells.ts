import type { IRange } from "@univerjs/core"
import {
  DeleteRangeMoveLeftCommand,
  DeleteRangeMoveUpCommand,
  type IInsertColMutationParams,
  type IInsertRowMutationParams,
  InsertColMutation,
  InsertRangeMoveDownCommand,
  InsertRangeMoveRightCommand,
  InsertRowMutation,
  SheetsSelectionsService
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { EXCEL_LIMITS, type SpreadsheetChart } from "#engines/spreadsheet/index.ts"
import { isChartedWithin } from "../charts/isChartedWithin.ts"
import { createUniverDisposables, type Disposable } from "./disposables.ts"
import { getGridService } from "./renderUnit.ts"

/** Until the end of the sheet, cells give way to others, or close up behind them. */
const toEnd: Readonly<Record<string, Partial<IRange>>> = {
  [InsertRangeMoveDownCommand.id]: { endRow: EXCEL_LIMITS.rows - 1 },
  [DeleteRangeMoveUpCommand.id]: { endRow: EXCEL_LIMITS.rows - 1 },
  [InsertRangeMoveRightCommand.id]: { endColumn: EXCEL_LIMITS.columns - 1 },
  [DeleteRangeMoveLeftCommand.id]: { endColumn: EXCEL_LIMITS.columns - 1 }
}

interface CellShifts {
  readonly api: FUniver
  readonly charts: readonly SpreadsheetChart[]
  readonly onBlockedEdit: (trigger: string) => void
}

/** Formulas follow shifted cells, and charts of the file can't: they would leave out some of them unseen. */
export function shiftCells({ api, charts, onBlockedEdit }: CellShifts): Disposable {
  const disposables = createUniverDisposables()
  disposables.add(
    api.addEvent(api.Event.BeforeCommandExecute, (event) => {
      const end = toEnd[event.id]
      const sheet = api.getActiveWorkbook()?.getActiveSheet()
      if (!end || !sheet) return
      const selected = getGridService(api, SheetsSelectionsService).getCurrentLastSelection()?.range
      const range = (event.params as { readonly range?: IRange } | undefined)?.range ?? selected
      if (!range || !isChartedWithin({ ...range, ...end }, sheet.getSheetName(), charts)) return
      event.cancel = true
      onBlockedEdit("rows_and_columns")
    })
  )
  disposables.add(growAtEnd(api))
  return disposables
}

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
    }
  })
