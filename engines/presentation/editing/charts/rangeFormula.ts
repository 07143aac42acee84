import { columnName } from "../../../office-files/index.ts"
import type { Cell } from "./ChartData.ts"

/** What a series names of its sheet: one cell, or the column that goes down from it. */
export interface DataRange {
  readonly sheetName: string
  /** The sheet as its author wrote it, with or without quotes. */
  readonly sheet: string
  readonly end: Cell
}

const CELL = String.raw`\$([A-Z]{1,3})\$([1-9]\d{0,6})`
const RANGE = new RegExp(
  String.raw`^([\p{L}_][\p{L}\p{N}_.]*|'(?:[^']|'')+')!${CELL}(?::${CELL})?$`,
  "u"
)

/** Only for a range that begins there: whatever else a formula says, nobody could put new data in its place. */
export function parseRangeFormula(formula: string, start: Cell): DataRange {
  const [, sheet, column, row, endColumn = column, endRow = row] = RANGE.exec(formula) ?? []
  const isThere = column === columnName(start.column) && Number(row) === start.row
  const end = { column: columnNumber(endColumn ?? ""), row: Number(endRow) }
  if (!sheet || !isThere || end.column < start.column || end.row < start.row) {
    throw new Error("chart formula uses an unsupported data layout")
  }
  const sheetName = sheet.startsWith("'") ? sheet.slice(1, -1).replaceAll("''", "'") : sheet
  return { sheetName, sheet, end }
}

const columnNumber = (name: string): number =>
  Array.from(name).reduce((number, letter) => number * 26 + letter.codePointAt(0)! - 64, 0)

export function rangeFormula(sheet: string, start: Cell, count: number): string {
  const end = { column: start.column, row: start.row + count - 1 }
  return `${sheet}!${absolute(start)}${count > 1 ? `:${absolute(end)}` : ""}`
}

const absolute = ({ column, row }: Cell): string => `$${columnName(column)}$${row}`
