import type { Emu } from "../../../office-files/index.ts"
import type { ComputedFill, ComputedOutline } from "../inherited/ComputedPaint.ts"
import type { ComputedTextBody } from "../inherited/ComputedText.ts"
import type { TableCell, TableColumn, TableRow, TableSide } from "../shapes/ShapeNode.ts"

export interface ComputedTable {
  readonly columns: readonly TableColumn[]
  readonly rows: readonly ComputedTableRow[]
}

export interface ComputedTableRow {
  readonly source: TableRow
  /** What the file says; the text may need more. */
  readonly height: Emu
  /** One for each source cell, covered ones included. */
  readonly cells: readonly ComputedTableCell[]
}

/** A cell with the formatting of the table's style under its own. */
export interface ComputedTableCell {
  readonly source: TableCell
  readonly gridSpan?: number
  readonly rowSpan?: number
  readonly hMerge?: boolean
  readonly vMerge?: boolean
  /** On the whole length of a side. */
  readonly borders?: TableBorders<ComputedOutline>
  /** Of the style, where a neighbour's own border takes a part of the side. */
  readonly borderSegments?: TableBorderSegments<ComputedOutline>
  readonly fill?: ComputedFill
  /** With the cell's margins and anchor among its properties. */
  readonly textBody?: ComputedTextBody
}

export type TableBorders<Outline> = { readonly [side in TableSide]?: Outline }

export type TableBorderSegments<Outline> = {
  readonly [side in TableSide]?: readonly TableBorderSegment<Outline>[]
}

/** Tracks are the columns along a horizontal side and the rows along a vertical one, from the cell's first. */
export interface TableBorderSegment<Outline> {
  readonly startTrack: number
  /** One past the last. */
  readonly endTrack: number
  readonly outline: Outline
}
