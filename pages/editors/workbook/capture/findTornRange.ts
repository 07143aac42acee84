import {
  formatRangeReference,
  haveCommonCells,
  isRangeWithin,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"

export interface MoveSide {
  readonly sheetId: string
  readonly range: SpreadsheetRange
}

/** What of a sheet stays in its place when cells move. */
export interface FixedRanges {
  /** Also those that pivot tables fill. */
  readonly tables: readonly SpreadsheetRange[]
  /** Of each rule that colours cells. */
  readonly rules: readonly (readonly SpreadsheetRange[])[]
  /** Cells that rules compare with. */
  readonly readByRules: readonly SpreadsheetRange[]
}

/** What cells would leave behind that belongs to them. Null when they can go. */
export function findTornRange(
  { tables, rules, readByRules }: FixedRanges,
  from: MoveSide,
  to: MoveSide
): "table" | "rule" | null {
  const isTorn = (range: SpreadsheetRange): boolean =>
    from.sheetId === to.sheetId && isCrossed(range, from.range, to.range)
  if (tables.some((table) => haveCommonCells(headOf(table), from.range) || isTorn(table))) {
    return "table"
  }
  const isLeft = (rule: readonly SpreadsheetRange[]): boolean =>
    rule.every((range) => isRangeWithin(range, from.range)) || rule.some(isTorn)
  const isRead = readByRules.some((cells) => isRangeWithin(cells, from.range))
  return isRead || rules.some(isLeft) ? "rule" : null
}

const headOf = (table: SpreadsheetRange): SpreadsheetRange => ({
  ...table,
  endRow: table.startRow
})

const intersect = (one: SpreadsheetRange, other: SpreadsheetRange): SpreadsheetRange => ({
  startRow: Math.max(one.startRow, other.startRow),
  startColumn: Math.max(one.startColumn, other.startColumn),
  endRow: Math.min(one.endRow, other.endRow),
  endColumn: Math.min(one.endColumn, other.endColumn)
})

/** Whether some cells leave a range, or come into it, while others move within it. */
function isCrossed(range: SpreadsheetRange, from: SpreadsheetRange, to: SpreadsheetRange): boolean {
  if (!haveCommonCells(range, from) || !haveCommonCells(range, to)) return false
  const [rows, columns] = [to.startRow - from.startRow, to.startColumn - from.startColumn]
  const { startRow, startColumn, endRow, endColumn } = intersect(range, from)
  const moved = {
    startRow: startRow + rows,
    startColumn: startColumn + columns,
    endRow: endRow + rows,
    endColumn: endColumn + columns
  }
  return formatRangeReference(moved) !== formatRangeReference(intersect(range, to))
}
