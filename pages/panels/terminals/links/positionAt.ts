/** A row of the buffer within the text of its whole line. */
export interface RowBoundary {
  readonly row: number
  /** Where the row begins in the text. */
  readonly textStart: number
  /** For each unit of the row's text, its column. */
  readonly colOf: readonly number[]
}

/** A column and a row of the buffer, counted from 0. */
export interface LinkPosition {
  readonly x: number
  readonly y: number
}

/** The cell that shows a place of the text. */
export function positionAt(rows: readonly RowBoundary[], offset: number): LinkPosition {
  const boundary = rows.findLast(({ textStart }) => textStart <= offset) ?? rows[0]
  if (!boundary) return { x: 0, y: 0 }
  const { row, textStart, colOf } = boundary
  return { x: colOf[offset - textStart] ?? colOf.at(-1) ?? 0, y: row }
}
