/*
 * Checks which moves would tear a table or a colouring rule apart, with one set of fixed ranges
 * for all cases.
 */
import { expect, it } from "vitest"
import { parseRangeReference } from "#engines/spreadsheet/index.ts"
import { findTornRange } from "./findTornRange.ts"

const cells = (reference: string) => parseRangeReference(reference)!
/**
 * The two rules overlap in E2:E9, so a move there has to suit both.
 */
const fixed = {
  tables: [cells("A1:C9")],
  rules: [[cells("E2:E9")], [cells("E1:G99")]],
  readByRules: [cells("J1")]
}

// A5:C9 to A3:C7 stays whole within the table. A5:C9 to A6:C10 pushes row 10 out of it, so the
// moved part no longer matches what lands inside.
it.each([
  ["rows of a table elsewhere", "A3:C4", "A20:C21", null],
  ["rows within a table", "A5:C9", "A3:C7", null],
  ["cells into a table", "A20:C20", "A3:C3", null],
  ["a whole table", "A1:C9", "A11:C19", "table"],
  ["the last rows out of a table, for others above them", "A5:C9", "A6:C10", "table"],
  ["cells below a table into it", "A5:C20", "A4:C19", "table"],
  ["a coloured cell", "E3", "H3", null],
  ["coloured cells up, also those beside them", "E5:H9", "E4:H8", null],
  ["all cells of a rule", "E2:E9", "H2:H9", "rule"],
  ["the last cell out of a rule", "E5:E9", "E6:E10", "rule"],
  ["what a rule compares with", "J1", "J5", "rule"]
])("knows what stays behind of %s", (_, from, to, torn) => {
  // Both sides share a sheet, as crossing is only looked at within one.
  const sides = [from, to].map((reference) => ({ sheetId: "1", range: cells(reference) }))
  expect(findTornRange(fixed, sides[0]!, sides[1]!)).toBe(torn)
})
