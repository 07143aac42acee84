export const MAX_TABLE_ROWS = 200_000
export const MAX_TABLE_COLUMNS = 100

/** As much of a table as is shown. */
export interface ParsedTable {
  /** Each has `columnCount` fields. */
  readonly rows: readonly (readonly string[])[]
  readonly columnCount: number
  readonly rowsTruncated: boolean
  readonly columnsTruncated: boolean
}

/** Evens out rows of any length, and leaves out what is too much. */
export function limitTable(rows: readonly (readonly string[])[]): ParsedTable {
  const widest = rows.reduce((width, row) => Math.max(width, row.length), 0)
  const columnCount = Math.min(widest, MAX_TABLE_COLUMNS)
  return {
    rows: rows
      .slice(0, MAX_TABLE_ROWS)
      .map((row) => Array.from({ length: columnCount }, (_, column) => row[column] ?? "")),
    columnCount,
    rowsTruncated: rows.length > MAX_TABLE_ROWS,
    columnsTruncated: widest > MAX_TABLE_COLUMNS
  }
}
