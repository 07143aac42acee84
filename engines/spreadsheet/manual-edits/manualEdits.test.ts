/*
 * Hands changes and an invented cell reader to `getManualChangeActions` and compares the actions
 * that come back. The cells in the changes are all undefined, so the kind can come only from the
 * reader, while range and count follow from the shape of the change. A second test counts how
 * often the reader is called.
 */
import { expect, it } from "vitest"
import type { SpreadsheetCellContent } from "../changes/SpreadsheetWorkbookChange.ts"
import { getManualChangeActions } from "./getManualEditAction.ts"

const blank: SpreadsheetCellContent = { type: "blank" }
const aValue = (value: string | number | boolean) => ({ type: "value", value }) as const

// The range spans the widest row, but the count adds up the real lengths: rows of 1, 3 and 2 cells
// give `B2:D4`, which has room for 9, and a count of 6.
it.each([
  {
    when: "they hold one number and blanks",
    contents: [
      [aValue(5), blank],
      [blank, blank]
    ],
    action: { range_ref: "B2:C3", cell_count: 4, value_kind: "mixed" }
  },
  {
    when: "their rows have different lengths",
    contents: [
      [aValue("a")],
      [aValue("b"), { type: "rich-text", runs: [] }, aValue("c")],
      [aValue("d"), aValue("e")]
    ],
    action: { range_ref: "B2:D4", cell_count: 6, value_kind: "string" }
  },
  {
    when: "there is one formula",
    contents: [[{ type: "formula", formula: "=1", cachedValue: 1 }]],
    action: { range_ref: "B2", cell_count: 1, value_kind: "formula" }
  }
] satisfies { when: string; contents: SpreadsheetCellContent[][]; action: object }[])(
  "tells where cells were changed and of what kind they are when $when",
  ({ contents, action }) => {
    const change = {
      type: "set-cell-content",
      sheetName: "Plan",
      startRow: 1,
      startColumn: 1,
      cells: contents.map((row) => row.map(() => undefined))
    } as const
    // Positions count from zero and the change starts at row 1, column 1, which is `B2`. Taking
    // off 1 leads back to the index in `contents`.
    const read = (row: number, column: number) => contents[row - 1]![column - 1]!
    expect(getManualChangeActions([change], () => read)).toEqual([
      { action: "manual_edit", sheet_name: "Plan", ...action }
    ])
  }
)

it("reads a thousand cells of an edit at most, and tells nothing of one without cells", () => {
  const change = {
    type: "set-cell-content",
    sheetName: "Plan",
    startRow: 0,
    startColumn: 0
  } as const
  let reads = 0
  const read = () => {
    reads++
    return blank
  }
  // 500 times 500 gives the 250,000 cells expected below, and the 500th column is SF.
  const cells = Array.from({ length: 500 }, () => Array.from({ length: 500 }, () => undefined))
  const actions = getManualChangeActions(
    [
      { ...change, cells },
      { ...change, cells: [] }
    ],
    () => read
  )
  expect(actions).toMatchObject([
    { range_ref: "A1:SF500", cell_count: 250_000, value_kind: "blank" }
  ])
  // This total covers both changes, so the one without cells caused no read.
  expect(reads).toBe(1000)
})
