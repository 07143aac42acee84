import type { ICellData } from "@univerjs/core"
import { CELL_TEXT } from "../base/univerValues.ts"
import type { ReadWorksheet } from "../cells/readWorksheet.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"

type BySheet<Value> = Readonly<
  Record<string, Readonly<Record<string, Record<number, Record<number, Value>>>>>
>

/** What the grid's formulas need beside the workbook's data, which has no place for it. */
export interface UniverFormulaData {
  /** Tables that formulas name. */
  readonly tables: readonly {
    readonly unitId: string
    readonly tableName: string
    readonly reference: {
      readonly sheetId: string
      readonly range: SpreadsheetRange
      /** The places of the columns, by their names. */
      readonly titleMap: ReadonlyMap<string, number>
      readonly showHeader: boolean
      readonly showFooter: boolean
    }
  }[]
  /** What formulas that fill their neighbours came to: by workbook, sheet, row and column. */
  readonly arrays:
    | {
        /** By the cells with the formulas. */
        readonly arrayFormulaRange: BySheet<SpreadsheetRange>
        readonly arrayFormulaCellData: BySheet<ICellData>
      }
    | undefined
  /** Cells with formulas that would fill their neighbours, had something else not been there. */
  readonly blocked: readonly { readonly sheetId: string; readonly range: SpreadsheetRange }[]
}

export function createUniverFormulaData(
  unitId: string,
  worksheets: readonly ReadWorksheet[]
): UniverFormulaData {
  const tables = worksheets.flatMap(({ data, tables }) =>
    tables.map(({ name, range, columns, hasHeader, hasTotals }) => ({
      unitId,
      tableName: name,
      reference: {
        sheetId: data.id,
        range,
        titleMap: new Map(columns.map((column, index) => [column, index])),
        showHeader: hasHeader,
        showFooter: hasTotals
      }
    }))
  )
  const blocked = worksheets.flatMap(({ data, dynamicArrays }) =>
    Object.values(dynamicArrays).flatMap(({ master, range }) =>
      master?.v === "#SPILL!" ? [{ sheetId: data.id, range }] : []
    )
  )
  return { tables, arrays: createArrays(unitId, worksheets), blocked }
}

function createArrays(
  unitId: string,
  worksheets: readonly ReadWorksheet[]
): UniverFormulaData["arrays"] {
  const ranges: Record<string, Record<number, Record<number, SpreadsheetRange>>> = {}
  const cells: Record<string, Record<number, Record<number, ICellData>>> = {}
  for (const { data, dynamicArrays } of worksheets) {
    for (const [key, { range, master, spilledCells }] of Object.entries(dynamicArrays)) {
      if (Object.keys(spilledCells).length === 0) continue
      put((ranges[data.id] ??= {}), key, range)
      for (const [place, cell] of Object.entries({ ...spilledCells, [key]: master })) {
        // Of a cell without a value, the grid would make 0. The file has an empty text there.
        if (cell) put((cells[data.id] ??= {}), place, { v: cell.v ?? "", t: cell.t ?? CELL_TEXT })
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
