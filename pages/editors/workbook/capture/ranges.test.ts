/*
 * Checks that scattered cells are described by few ranges, without taking in more cells than
 * needed. Cells are drawn as text or as a sparse matrix, and ranges are compared in a short
 * written form.
 */
import { expect, it } from "vitest"
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { createRowRuns, getWrittenRanges, stackRowRuns } from "./ranges.ts"

const toCells = (rows: readonly string[]) =>
  rows.flatMap((row, place) =>
    row.split("").flatMap((mark, column) => (mark === "x" ? [{ row: place, column }] : []))
  )

const toText = ({ startRow, endRow, startColumn, endColumn }: SpreadsheetRange) =>
  `${startRow}-${endRow} ${startColumn}-${endColumn}`

// Columns 0-1 appear twice in the second case, because row 2 is wider and breaks the stack.
it.each([
  ["a long table", Array.from({ length: 20_000 }, () => "xxx"), ["0-19999 0-2"]],
  [
    "rows of other widths",
    ["xx x", "xx x", "xxx ", "xx  "],
    ["0-1 0-1", "0-1 3-3", "2-2 0-2", "3-3 0-1"]
  ]
])("names the cells of %s in few ranges", (_, rows, expected) => {
  expect(stackRowRuns(createRowRuns(toCells(rows))).map(toText)).toEqual(expected)
})

it("leaves out what lies between cells that were written far apart", () => {
  // These are 40,000 × 41 = 1,640,000 cells, too many for falling back on the whole range.
  const around = { startRow: 0, startColumn: 0, endRow: 39_999, endColumn: 40 }
  // The null at row 5 counts as written, so it joins its neighbour in 39-40.
  const written = { 0: { 0: {} }, 5: { 39: null, 40: {} }, 39_999: { 39: {}, 40: {} } }
  expect(getWrittenRanges(around, written)?.map(toText)).toEqual([
    "0-0 0-0",
    "5-5 39-40",
    "39999-39999 39-40"
  ])
  // Rows 0, 2, … 7998 never touch, which makes 4000 ranges. That is over the limit of 1000, so one
  // span of the column replaces them, gaps included.
  const everySecond = Array.from({ length: 4000 }, (_, row) => [row * 2, { 3: {} }])
  expect(getWrittenRanges(around, Object.fromEntries(everySecond))?.map(toText)).toEqual([
    "0-7998 3-3"
  ])
})
