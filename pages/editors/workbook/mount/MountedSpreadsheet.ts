import type { FUniver } from "@univerjs/presets"
import type {
  ChartFormulaResolver,
  SpreadsheetRange,
  WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import type { GridFormulas } from "../grid/formulas/gridFormulas.ts"
import type { GridTheme } from "../grid/look/theme.ts"
import type { RangeRectResolver } from "../overlays/rangeRectResolver.ts"
import type { UnfinishedCell } from "../typing/readUnfinishedCell.ts"

/** What somebody looks at. */
export interface GridPosition {
  readonly sheetName: string
  readonly row: number
  readonly column: number
  readonly zoom: number
}

/** A workbook that somebody sees and works in. */
export interface MountedSpreadsheet {
  /** Does what people do in the grid. */
  readonly api: FUniver
  readonly patchSource: WorkbookPatchSource
  /** What a cell of the active sheet shows. */
  readCell(row: number, column: number): string
  /** Null before the grid has drawn. */
  getRangeRectResolver(): RangeRectResolver | null
  /** False when the grid refuses. */
  setActiveCell(
    sheetName: string,
    cell: Pick<SpreadsheetRange, "startRow" | "startColumn">
  ): boolean
  getPosition(): GridPosition
  clearSelection(): void
  readonly resolveChartFormula: ChartFormulaResolver
  setTheme(theme: GridTheme): void
  undo(): void
  /** Null when nobody writes in a cell. */
  readUnfinishedCell(): UnfinishedCell | null
  /** Puts what somebody is writing into its cell. */
  endCellEdit(): void
  readonly formulas: GridFormulas
  dispose(): void
}
