import {
  FormulaDataModel,
  type IMoveRangeMutationParams,
  SetArrayFormulaDataMutation
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { isRangeWithin, toCellRange } from "#engines/spreadsheet/index.ts"
import { isCalculated } from "../../capture/editMutations.ts"
import type { Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { SpreadsheetUniverContract } from "../../univer/univerContract.ts"
import { listFilledRanges } from "../edits/filledRanges.ts"
import { toWrittenCells } from "../edits/writtenCells.ts"

/**
 * With each formula that is written, the grid tells its worker what formulas have put into their neighbours, as far as it
 * knows. What the worker has just computed would go back to that, and stay. It has to hear only what an edit took away.
 * Of moved cells the grid says nothing: a formula would find its own old results in its way.
 */
export function keepNewestArrays(api: FUniver, { sheets }: SpreadsheetUniverContract): Disposable {
  const formulas = getGridService(api, FormulaDataModel)
  let hasTakenAway = false
  return api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    const { id, params, options } = event
    if (id === sheets.moveRange) {
      const { unitId, from, to } = params as IMoveRangeMutationParams
      hasTakenAway = [from, to]
        .flatMap(({ subUnitId, value }) => [
          formulas.updateArrayFormulaCellData(unitId, subUnitId, value),
          formulas.updateArrayFormulaRange(unitId, subUnitId, value)
        ])
        .includes(true)
      if (hasTakenAway) tellWorker(api, formulas)
    }
    const written = options?.fromFormula ? null : toWrittenCells(event)
    if (written) {
      if (isCalculated(event)) return
      const workbook = api.getActiveWorkbook()
      const sheet = workbook?.getSheetBySheetId(written.sheetId)?.getSheet()
      const filled = workbook ? listFilledRanges(workbook, written.sheetId) : []
      hasTakenAway = Object.entries(written.cells).some(([row, cells]) =>
        Object.keys(cells).some((column) => {
          const place = toCellRange(Number(row), Number(column))
          const cell = sheet?.getCellRaw(place.startRow, place.startColumn)
          return Boolean(cell?.f || cell?.si) || filled.some((range) => isRangeWithin(place, range))
        })
      )
    }
    // Only what comes with an edit says so.
    const isWithEdit = id === SetArrayFormulaDataMutation.id && options?.["remove"] === true
    if (isWithEdit && !hasTakenAway) event.cancel = true
  })
}

const tellWorker = (api: FUniver, formulas: FormulaDataModel): void =>
  void api.syncExecuteCommand(
    SetArrayFormulaDataMutation.id,
    {
      arrayFormulaRange: formulas.getArrayFormulaRange(),
      arrayFormulaCellData: formulas.getArrayFormulaCellData()
    },
    { onlyLocal: true, remove: true }
  )
