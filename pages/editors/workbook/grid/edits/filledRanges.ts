import { FormulaType, type IRange } from "@univerjs/core"
import { FormulaDataModel } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"
import {
  haveCommonCells,
  isRangeWithin,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/** Of the formulas that fill more than their own cell, which is the first one of each range. */
export function listFilledRanges(workbook: FWorkbook, sheetId: string): readonly IRange[] {
  const formulas = getGridService(workbook, FormulaDataModel)
  const ranges = formulas.getArrayFormulaRange()[workbook.getId()]?.[sheetId]
  const rows: readonly Readonly<Record<string, IRange>>[] = Object.values(ranges ?? {})
  return rows.flatMap((cells) => Object.values(cells))
}

/** Only those that formulas were entered for. None of their cells can change alone. */
const listFixedRanges = (workbook: FWorkbook, sheetId: string): readonly IRange[] => {
  const sheet = workbook.getSheetBySheetId(sheetId)?.getSheet()
  return listFilledRanges(workbook, sheetId).filter(
    ({ startRow, startColumn }) =>
      sheet?.getCellRaw(startRow, startColumn)?.ft === FormulaType.ARRAY
  )
}

/** Whether some cells of a range would change without all others that their formula was entered for. */
export const cutsFixedRange = (
  workbook: FWorkbook,
  sheetId: string,
  edited: readonly SpreadsheetRange[]
): boolean =>
  listFixedRanges(workbook, sheetId).some((fixed) =>
    edited.some((range) => haveCommonCells(fixed, range) && !isRangeWithin(fixed, range))
  )
