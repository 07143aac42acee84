import type { ICellData, IColumnData, IRange, IRowData, IStyleData } from "@univerjs/core"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { PartFormulas } from "../formulas/partFormulas.ts"

export type DateSystem = "1900" | "1904"

/** What a save reads of a workbook: from the grid while it is open, or from its data. */
export interface WorkbookPatchSource {
  getDateSystem(): DateSystem
  /** Names of the functions that the grid can't compute. */
  getUnimplementedFunctions(): readonly string[]
  /** Those beside the cells, once cells that they name have been moved. */
  getPartFormulas(): readonly PartFormulas[]
  /** As formulas name them now. */
  getTableColumns(): readonly TableColumns[]
  /** Null for a sheet that isn't there. */
  getWorksheet(sheetName: string): WorksheetPatchSource | null
}

export interface TableColumns {
  readonly tableName: string
  readonly columns: readonly string[]
}

/** Rows and columns count from 0. */
export interface WorksheetPatchSource {
  /** With its own formula, also where several cells share one. Null for an empty cell. */
  getCellData(row: number, column: number): ICellData | null
  /** The cell's own style, not what it takes from its row, column or sheet. */
  getCellStyle(row: number, column: number): IStyleData | null
  getMergeData(): readonly Pick<IRange, "startRow" | "startColumn" | "endRow" | "endColumn">[]
  getRowData(row: number): Partial<IRowData> | null
  getColumnData(column: number): Partial<IColumnData> | null
  isGridlinesShown(): boolean
  /** Formulas that fill a range, by the place of their first cell. */
  getArrayFormulas(): readonly ArrayFormula[]
  /** Which cells the sheet's annotations belong to by now, in the order of its part, and then its notes. */
  getAnnotatedRanges(): readonly (readonly SpreadsheetRange[])[]
}

export interface ArrayFormula extends Pick<
  IRange,
  "startRow" | "startColumn" | "endRow" | "endColumn"
> {
  readonly formula: string
  /** What it has put into the cells of its range, row by row. A save needs it only where the formula was computed. */
  readonly results?: readonly (readonly (ICellData | null)[])[]
}
