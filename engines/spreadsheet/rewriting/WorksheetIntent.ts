import type { CellAnnotation } from "../cells/AnnotationReading.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { FinalCellContent, FinalScalar } from "../contents/FinalCellContent.ts"
import type { CellFormatEdits } from "../formats/CellFormatEdits.ts"

/** What a save writes of a cell. */
export interface CellIntent {
  /** All that the cell says from now on; with null it says nothing. */
  readonly content?: FinalCellContent | null
  /** What a formula has come to, its own or a neighbour's. The formula stays as it is written; null empties the result. */
  readonly result?: FinalScalar | null
  readonly format?: CellFormatEdits
}

export interface RowIntent {
  /** In points; null leaves it to what is in the row. */
  readonly height?: number | null
  readonly hasCustomHeight?: boolean
  readonly isHidden?: boolean
}

export interface ColumnIntent {
  /** In digits of the workbook's font. */
  readonly width?: number
  readonly isHidden?: boolean
}

/** What a save writes of a sheet. Rows and columns count from 0. */
export interface WorksheetIntent {
  /** By row and column. */
  readonly cells: ReadonlyMap<number, ReadonlyMap<number, CellIntent>>
  /** Formulas that no longer fill the range that they name in the file, by their `cellKey`. */
  readonly releasedArrays: ReadonlySet<string>
  readonly rows: ReadonlyMap<number, RowIntent>
  readonly columns: ReadonlyMap<number, ColumnIntent>
  readonly addedMerges: readonly SpreadsheetRange[]
  readonly removedMerges: readonly SpreadsheetRange[]
  readonly movedAnnotations: readonly CellAnnotation[]
  readonly showGridLines?: boolean
}

export const isEmptyIntent = ({
  cells,
  rows,
  columns,
  addedMerges,
  removedMerges,
  movedAnnotations,
  showGridLines
}: WorksheetIntent): boolean =>
  cells.size === 0 &&
  rows.size === 0 &&
  columns.size === 0 &&
  addedMerges.length === 0 &&
  removedMerges.length === 0 &&
  movedAnnotations.length === 0 &&
  showGridLines === undefined
