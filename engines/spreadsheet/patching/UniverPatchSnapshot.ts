import type { ICellData, IColumnData, IRowData, IStyleData } from "@univerjs/core"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { PartFormulas } from "../formulas/partFormulas.ts"
import type { ArrayFormula, DateSystem, TableColumns } from "./PatchSource.ts"

/** Where a sheet was changed. What is there now, the snapshot says. */
export interface TouchedPlaces {
  /** Cells that hold something else. */
  readonly contents: readonly SpreadsheetRange[]
  /** Cells that look otherwise. */
  readonly styles: readonly SpreadsheetRange[]
  /** Of another height, hidden or shown. */
  readonly rows: readonly number[]
  readonly columns: readonly number[]
  readonly hasMerges: boolean
  readonly hasGridlines: boolean
}

/** A cell of the grid, with its own style spelled out. */
export interface CellSnapshot {
  readonly row: number
  readonly column: number
  readonly data: ICellData | null
  readonly style: IStyleData | null
}

export interface WorksheetPatchSnapshot {
  readonly touched: TouchedPlaces
  /** Those of the touched ones that aren't empty. */
  readonly cells: readonly CellSnapshot[]
  readonly rows: readonly (readonly [row: number, data: Partial<IRowData> | null])[]
  readonly columns: readonly (readonly [column: number, data: Partial<IColumnData> | null])[]
  readonly merges: readonly SpreadsheetRange[]
  readonly isGridlinesShown: boolean
  readonly arrayFormulas: readonly ArrayFormula[]
  /** Unsaved edits may be those of an earlier version, which had none. */
  readonly annotatedRanges?: readonly (readonly SpreadsheetRange[])[]
}

/** What a save has to know of the grid: plain data, which goes to the worker that writes the file. */
export interface UniverPatchSnapshot {
  readonly dateSystem: DateSystem
  readonly unimplementedFunctions: readonly string[]
  /** Unsaved edits may be those of an earlier version, which had neither. */
  readonly partFormulas?: readonly PartFormulas[]
  readonly tableColumns?: readonly TableColumns[]
  /** By name, only those that were touched. */
  readonly worksheets: Readonly<Record<string, WorksheetPatchSnapshot>>
}
