/*
 * Tries moves on one sheet against a table at A1:C9. In the fifth case A5:C9 goes to A6:C10, but
 * only A6:C9 of that lies in the table, so the two differ and it is torn.
 */
import { expect, it } from "vitest"
import { parseRangeReference } from "#engines/spreadsheet/index.ts"
import { tearsTable } from "./tearsTable.ts"

const cells = (reference: string) => parseRangeReference(reference)!

it.each([
  ["rows elsewhere", "A3:C4", "A20:C21", false],
  ["rows within it", "A5:C9", "A3:C7", false],
  ["other cells into it", "A20:C20", "A3:C3", false],
  ["all of it", "A1:C9", "A11:C19", true],
  ["its last rows out, for others above them", "A5:C9", "A6:C10", true],
  ["cells below it into it", "A5:C20", "A4:C19", true]
])("knows whether a table comes apart with %s", (_, from, to, isTorn) => {
  const [source, target] = [from, to].map((reference) => ({
    sheetId: "1",
    range: cells(reference)
  }))
  expect(tearsTable(cells("A1:C9"), source!, target!)).toBe(isTorn)
})
