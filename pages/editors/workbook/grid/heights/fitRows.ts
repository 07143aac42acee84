/** How long rows are measured at once. */
const FIT_BUDGET_MS = 8

export interface FittedRow {
  readonly row: number
  readonly autoHeight?: number | undefined
}

export interface FittedSheet {
  isRowVisible(row: number): boolean
  isAutoHeight(row: number): boolean
  /** The last column with something in it. Null in an empty row. */
  getLastColumn(row: number): number | null
}

interface FitOptions {
  readonly currentHeight: (row: number) => number
  readonly measure: (
    range: ReturnType<typeof getRowRangeToMeasure> & object
  ) => readonly FittedRow[]
  /** What still has to be measured. Rows are taken out of it. */
  readonly rows: Set<number>
  readonly worksheet: FittedSheet
}

/** Measures as many rows as time allows, at least one, and gives those that have to become higher or lower. */
export function drainRowsWithinBudget({
  currentHeight,
  measure,
  rows,
  worksheet
}: FitOptions): readonly FittedRow[] {
  const changed: FittedRow[] = []
  const start = performance.now()
  for (const row of rows) {
    rows.delete(row)
    const range = getRowRangeToMeasure(row, worksheet)
    for (const fitted of range ? measure(range) : []) {
      if (fitted.autoHeight !== undefined && fitted.autoHeight !== currentHeight(fitted.row)) {
        changed.push(fitted)
      }
    }
    if (performance.now() - start >= FIT_BUDGET_MS) break
  }
  return changed
}

function getRowRangeToMeasure(row: number, worksheet: FittedSheet) {
  if (!worksheet.isRowVisible(row) || !worksheet.isAutoHeight(row)) return null
  const endColumn = worksheet.getLastColumn(row)
  return endColumn === null ? null : { startRow: row, endRow: row, startColumn: 0, endColumn }
}
