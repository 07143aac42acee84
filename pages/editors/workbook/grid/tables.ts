import { type ISuperTable, ISuperTableService } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { haveCommonCells, type SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { getGridService } from "./renderUnit.ts"

/** By their names, as the formulas of the workbook know them. */
export const getTables = (workbook: FWorkbook): ReadonlyMap<string, ISuperTable> =>
  getGridService(workbook, ISuperTableService).getTableMap(workbook.getId()) ?? new Map()

export const hasTableIn = (
  workbook: FWorkbook,
  sheetId: string,
  range: SpreadsheetRange
): boolean =>
  Array.from(getTables(workbook).values()).some(
    (table) => table.sheetId === sheetId && haveCommonCells(table.range, range)
  )
