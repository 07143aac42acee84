export const MAX_TABLE_ROWS = 200_000
export const MAX_TABLE_COLUMNS = 100

/** As much of a table as is shown. */
export interface ParsedTable {
  /** Each has `columnCount` fields. */
  readonly rows: readonly (readonly string[])[]
  readonly columnCount: number
  /** Those that are left out, too. */
  readonly totalRows: number
  readonly rowsTruncated: boolean
  readonly columnsTruncated: boolean
}

/** Evens out rows of any length, and leaves out what is too much. */
export function limitTable(
  rows: readonly (readonly string[])[],
  totalRows = rows.length
): ParsedTable {
  const widest = rows.reduce((width, row) => Math.max(width, row.length), 0)
  const columnCount = Math.min(widest, MAX_TABLE_COLUMNS)
  return {
    rows: rows
      .slice(0, MAX_TABLE_ROWS)
      .map((row) =>
        row.length === columnCount
          ? row
          : Array.from({ length: columnCount }, (_, column) => row[column] ?? "")
      ),
    columnCount,
    totalRows,
    rowsTruncated: totalRows > MAX_TABLE_ROWS,
    columnsTruncated: widest > MAX_TABLE_COLUMNS
  }
}
