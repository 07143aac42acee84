import { SetTriggerFormulaCalculationStartMutation } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { toCellRange, type UniverFormulaData } from "#engines/spreadsheet/index.ts"
import { isCalculated } from "../../capture/editMutations.ts"
import type { Disposable } from "../../univer/disposables.ts"
import type { SpreadsheetUniverContract } from "../../univer/univerContract.ts"
import { listFilledRanges } from "../edits/filledRanges.ts"
import { toWrittenCells } from "../edits/writtenCells.ts"

type Place = UniverFormulaData["blocked"][number]

/**
 * A formula that had no room to fill its neighbours tries again after each edit. The grid forgets it when what was in the
 * way is moved elsewhere, and when that stood there already as the workbook opened.
 */
export function fillFreedCells(
  api: FUniver,
  { sheets }: SpreadsheetUniverContract,
  workbook: FWorkbook,
  blocked: readonly Place[]
): Disposable {
  const isBlocked = ({ sheetId, range }: Place): boolean => {
    const sheet = workbook.getSheetBySheetId(sheetId)?.getSheet()
    return sheet?.getCellRaw(range.startRow, range.startColumn)?.v === "#SPILL!"
  }
  return api.addEvent(api.Event.CommandExecuted, (event) => {
    const isEdit = toWrittenCells(event) !== null && !isCalculated(event)
    if (!isEdit && event.id !== sheets.moveRange) return
    const unitId = workbook.getId()
    const filling = workbook.getSheets().flatMap((sheet) => {
      const sheetId = sheet.getSheetId()
      return listFilledRanges(workbook, sheetId).map((range) => ({ sheetId, range }))
    })
    const dirtyRanges = [...blocked, ...filling].filter(isBlocked).map(({ sheetId, range }) => ({
      unitId,
      sheetId,
      range: toCellRange(range.startRow, range.startColumn)
    }))
    if (dirtyRanges.length === 0) return
    api.syncExecuteCommand(SetTriggerFormulaCalculationStartMutation.id, { dirtyRanges })
  })
}
