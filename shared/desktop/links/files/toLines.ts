/** A place in a text file, counted from 1. */
export interface FileLines {
  readonly line: number
  /** Of the first line; null for the line as a whole. */
  readonly column: number | null
  /** At least `line`. */
  readonly endLine: number
}

/** The place that the numbers of a link name. A range may be written backwards. */
export function toLines(line: string, column?: string, endLine?: string): FileLines | null {
  const start = Number(line)
  const startColumn = column === undefined ? null : Number(column)
  if (!(start > 0) || (startColumn !== null && !(startColumn > 0))) return null
  const end = Number(endLine ?? line)
  if (0 < end && end < start) return { line: end, column: null, endLine: start }
  return { line: start, column: startColumn, endLine: Math.max(start, end) }
}
