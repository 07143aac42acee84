import type { ICellData } from "@univerjs/core"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { FinishedWorksheet } from "../snapshot/WorksheetSnapshot.ts"

type BySheet<Value> = Readonly<
  Record<string, Readonly<Record<string, Record<number, Record<number, Value>>>>>
>

/**
 * What formulas that fill their neighbours came to, by workbook, sheet, row and column. The grid takes it as the
 * parameters of its mutation `formula.mutation.set-array-formula-data`, and shows nothing in those cells before it
 * has it or has computed them.
 */
export interface ArrayFormulaData {
  /** By the cells with the formulas. */
  readonly arrayFormulaRange: BySheet<SpreadsheetRange>
  readonly arrayFormulaCellData: BySheet<ICellData>
}

/** Nothing for a workbook without such formulas. */
export function createArrayFormulaData(
  workbookId: string,
  worksheets: readonly FinishedWorksheet[]
): ArrayFormulaData | undefined {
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
  return {
    arrayFormulaRange: { [workbookId]: ranges },
    arrayFormulaCellData: { [workbookId]: cells }
  }
}

function put<Value>(
  matrix: Record<number, Record<number, Value>>,
  cellKey: string,
  value: Value
): void {
  const [row, column] = cellKey.split(":").map(Number)
  ;(matrix[row!] ??= {})[column!] = value
}
