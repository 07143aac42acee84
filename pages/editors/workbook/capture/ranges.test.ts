import { expect, it } from "vitest"
import { createRowRuns, stackRowRuns } from "./ranges.ts"

const toCells = (rows: readonly string[]) =>
  rows.flatMap((row, place) =>
    row.split("").flatMap((mark, column) => (mark === "x" ? [{ row: place, column }] : []))
  )

it.each([
  ["a long table", Array.from({ length: 20_000 }, () => "xxx"), ["0-19999 0-2"]],
  [
    "rows of other widths",
    ["xx x", "xx x", "xxx ", "xx  "],
    ["0-1 0-1", "0-1 3-3", "2-2 0-2", "3-3 0-1"]
  ]
])("names the cells of %s in few ranges", (_, rows, expected) => {
  const ranges = stackRowRuns(createRowRuns(toCells(rows)))
  expect(
    ranges.map(
      ({ startRow, endRow, startColumn, endColumn }) =>
        `${startRow}-${endRow} ${startColumn}-${endColumn}`
    )
  ).toEqual(expected)
})
