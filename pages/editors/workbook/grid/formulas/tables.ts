import { type ISuperTable, ISuperTableService } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"
import {
  haveCommonCells,
  type SpreadsheetRange,
  type TableColumns
} from "#engines/spreadsheet/index.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/** By their names, as the formulas of the workbook know them. */
export const getTables = (workbook: FWorkbook): ReadonlyMap<string, ISuperTable> =>
  getGridService(workbook, ISuperTableService).getTableMap(workbook.getId()) ?? new Map()

export const getTableRanges = (workbook: FWorkbook, sheetId: string): readonly SpreadsheetRange[] =>
  Array.from(getTables(workbook).values()).flatMap((table) =>
    table.sheetId === sheetId ? table.range : []
  )

/** The first one in a range, behind its name. */
export const findTable = (
  workbook: FWorkbook,
  sheetId: string,
  range: SpreadsheetRange
): readonly [string, ISuperTable] | undefined =>
  Array.from(getTables(workbook)).find(
    ([, table]) => table.sheetId === sheetId && haveCommonCells(table.range, range)
  )

/** While formulas name a column by an old name, it keeps that beside the new one, and the file has to. */
export const listTableColumns = (workbook: FWorkbook): readonly TableColumns[] =>
  Array.from(getTables(workbook)).flatMap(([tableName, { titleMap }]) => {
    const columns = Array.from(titleMap).toSorted(([, one], [, other]) => one - other)
    const isPlain = columns.every(([, place], index) => place === index)
    return isPlain ? [{ tableName, columns: columns.map(([name]) => name) }] : []
  })
