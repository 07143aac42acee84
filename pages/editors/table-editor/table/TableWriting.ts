/** Where a row stands in the text of a file. */
export interface RowPlace {
  /** Of its lines, with their end. */
  readonly from: number
  readonly to: number
  /** Of its cells. */
  readonly start: number
  readonly end: number
  /** Parts the header from the rows, and holds no texts. */
  readonly isRuler?: boolean
}

/** A row as it is written: joined again, it is the same to the letter. */
export interface WrittenRow {
  /** What stands before the first cell and behind the last one. */
  readonly opening: readonly string[]
  readonly cells: readonly string[]
  readonly closing: readonly string[]
}

/** How a kind of file writes tables. */
export interface TableWriting {
  /** All rows in their order, the header first. */
  readonly places: (text: string) => Iterable<RowPlace>
  readonly split: (row: string) => WrittenRow
  readonly join: (row: WrittenRow) => string
  /** The same for the header, which may tell how the whole file is to be read. */
  readonly joinHeader: (row: WrittenRow) => string
  /** A text as a cell that was written as `before`, if there was one. */
  readonly writeCell: (text: string, before?: string) => string
  /** A new cell of the line that parts the header from the rows. */
  readonly rulerCell: string
}
