import type { ICellData } from "@univerjs/core"
import type { ReadWorksheet } from "../cells/readWorksheet.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"

/** Something that the grid has to do when it has opened a workbook, since the workbook's data has no place for it. */
export interface GridMutation {
  readonly id: string
  readonly params: object
}

/** So that formulas know the tables, and those that fill their neighbours show what they came to. */
export function createGridMutations(
  unitId: string,
  worksheets: readonly ReadWorksheet[]
): readonly GridMutation[] {
  const tables = worksheets.flatMap(({ data, tables }) =>
    tables.map(({ name, range, columns, hasHeader, hasTotals }) => ({
      id: "formula.mutation.set-super-table",
      params: {
        unitId,
        tableName: name,
        reference: {
          sheetId: data.id,
          range,
          titleMap: new Map(columns.map((column, index) => [column, index])),
          showHeader: hasHeader,
          showFooter: hasTotals
        }
      }
    }))
  )
  const arrays = createArrayFormulaData(unitId, worksheets)
  return arrays
    ? [...tables, { id: "formula.mutation.set-array-formula-data", params: arrays }]
    : tables
}

/** By workbook, sheet, row and column: the ranges by the cells with the formulas, and the values of all cells. */
function createArrayFormulaData(
  unitId: string,
  worksheets: readonly ReadWorksheet[]
): object | undefined {
  const ranges: Record<string, Record<number, Record<number, SpreadsheetRange>>> = {}
  const cells: Record<string, Record<number, Record<number, ICellData>>> = {}
  for (const { data, dynamicArrays } of worksheets) {
    for (const [key, { range, master, spilledCells }] of Object.entries(dynamicArrays)) {
      if (Object.keys(spilledCells).length === 0) continue
      put((ranges[data.id] ??= {}), key, range)
      for (const [place, cell] of Object.entries({ ...spilledCells, [key]: master })) {
        if (cell) put((cells[data.id] ??= {}), place, { v: cell.v, t: cell.t })
      }
    }
  }
  if (Object.keys(ranges).length === 0) return undefined
  return { arrayFormulaRange: { [unitId]: ranges }, arrayFormulaCellData: { [unitId]: cells } }
}

function put<Value>(
  matrix: Record<number, Record<number, Value>>,
  cellKey: string,
  value: Value
): void {
  const [row, column] = cellKey.split(":").map(Number)
  ;(matrix[row!] ??= {})[column!] = value
}
