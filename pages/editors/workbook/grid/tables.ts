import { type ISuperTable, ISuperTableService } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { haveCommonCells, type SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { getGridService } from "./renderUnit.ts"

/** By their names, as the formulas of the workbook know them. */
export const getTables = (workbook: FWorkbook): ReadonlyMap<string, ISuperTable> =>
  getGridService(workbook, ISuperTableService).getTableMap(workbook.getId()) ?? new Map()

/** The first one in a range, behind its name. */
export const findTable = (
  workbook: FWorkbook,
  sheetId: string,
  range: SpreadsheetRange
): readonly [string, ISuperTable] | undefined =>
  Array.from(getTables(workbook)).find(
    ([, table]) => table.sheetId === sheetId && haveCommonCells(table.range, range)
  )
