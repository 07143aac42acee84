/** A place on the screen, counted from its first row. */
export interface CellPosition {
  readonly col: number
  readonly row: number
}

/** A place in all that can be scrolled to, counted from the oldest row. */
export interface BufferPosition {
  readonly col: number
  readonly absoluteRow: number
}

/** Both ends belong to it. */
export interface SelectionRange {
  readonly start: BufferPosition
  readonly end: BufferPosition
}

export type Granularity = "char" | "word" | "line"

/** By row, then by column. */
export function orderPositions(one: BufferPosition, other: BufferPosition): SelectionRange {
  const isBefore =
    one.absoluteRow === other.absoluteRow
      ? one.col <= other.col
      : one.absoluteRow < other.absoluteRow
  return isBefore ? { start: one, end: other } : { start: other, end: one }
}
