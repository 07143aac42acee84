/*
 * Checks what becomes of dropdowns, links and notes when the cells under them are moved, inserted
 * or deleted. Commands run on the grid through the mounted API, while the expected places are read
 * from patchSource, so the two must agree after an edit and again after its undo. The tests share
 * one mounted workbook and one list of rejection reasons, so they undo their edits, and the later
 * ones empty the list before they begin.
 */
import {
  DeleteRangeMoveUpCommand,
  InsertRangeMoveDownCommand,
  MoveRangeCommand
} from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, expect, it } from "vitest"
import { formatRangeReference } from "#engines/spreadsheet/index.ts"
import {
  writeRelationships,
  writeWorkbook
} from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { mountForTest } from "./fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "./MountedSpreadsheet.ts"
import "../../../base/design-system/styles.css"

const rows = [1, 2, 3, 4].map(
  (row) =>
    `<row r="${row}">${["A", "B", "C"].map((at) => `<c r="${at}${row}"><v>${row}</v></c>`).join("")}</row>`
)
/** The dropdown shows what stands in C1:C2, and C4 has a note. */
const xml = `<sheetData>${rows.join("")}</sheetData><dataValidations><dataValidation type="list" sqref="A1:A3"><formula1>$C$1:$C$2</formula1></dataValidation></dataValidations><hyperlinks><hyperlink ref="B2" location="A1"/><hyperlink ref="B3" location="A1"/></hyperlinks>`

/**
 * In the order of getAnnotatedRanges: the dropdown, the two links, then the note. Edits change the
 * places but not this order.
 */
const atFirst = ["A1:A3", "B2", "B3", "C4"]

let mounted: MountedSpreadsheet
const rejected: string[] = []
beforeAll(async () => {
  const workbook = writeWorkbook({
    sheets: [{ xml }, { name: "Other" }],
    parts: {
      "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([["../comments1.xml", "comments"]]),
      "xl/comments1.xml": `<comments><commentList><comment ref="C4"/></commentList></comments>`
    }
  })
  ;({ mounted } = await mountForTest(workbook, {
    listener: { onWorkbookChangeRejected: (reason) => rejected.push(reason) }
  }))
})
afterAll(() => mounted.dispose())

const cells = (place: string, sheetName = "Sheet1") =>
  mounted.api.getActiveWorkbook()!.getSheetByName(sheetName)!.getRange(place)
const move = (from: string, to: string, sheetName?: string) => {
  const [source, target] = [cells(from), cells(to, sheetName)]
  return mounted.api.executeCommand(MoveRangeCommand.id, {
    fromSubUnitId: source.getSheetId(),
    fromRange: source.getRange(),
    toSubUnitId: target.getSheetId(),
    toRange: target.getRange()
  })
}
const listAnnotated = () =>
  mounted.patchSource
    .getWorksheet("Sheet1")!
    .getAnnotatedRanges()
    .map((ranges) => ranges.map(formatRangeReference).join(" "))

it("lets links and dropdowns go with their cells, and back", async () => {
  // All that moves goes four rows down and four columns right, so A1:A3 becomes E5:E7 and B2
  // becomes F6. C4 lies outside the block and stays.
  await move("A1:B3", "E5:F7")
  expect(listAnnotated()).toEqual(["E5:E7", "F6", "F7", "C4"])
  mounted.undo()
  expect(listAnnotated()).toEqual(atFirst)
  const range = cells("A2:C2").getRange()
  await mounted.api.executeCommand(InsertRangeMoveDownCommand.id, { range })
  expect(listAnnotated()).toEqual(["A1:A4", "B3", "B4", "C5"])
  // The new cell lands inside C1:C2, so the range that feeds the dropdown grows to three rows.
  expect(mounted.patchSource.getPartFormulas().at(-1)!.formulas).toEqual(["$C$1:$C$3"])
  mounted.undo()
  expect(mounted.patchSource.getPartFormulas().at(-1)!.formulas).toEqual(["$C$1:$C$2"])
  await move("A2", "E2")
  // Taking the middle cell out of A1:A3 leaves two single cells beside the new place.
  expect(listAnnotated()[0]).toBe("A1 A3 E2")
  mounted.undo()
  // A dropdown cell may leave for another sheet without a rejection, and the ranges of Sheet1 stay
  // as they were. A link that does the same is rejected in the next test.
  await move("A2", "A2", "Other")
  expect(listAnnotated()).toEqual(atFirst)
  mounted.undo()
  expect(rejected).toEqual([])
})

it.each([
  ["a link to another sheet", "B2", "B2", "Other"],
  ["a link to where one is", "B2", "B3", "Sheet1"]
])("takes no cell away from %s", async (_, from, to, sheetName) => {
  // The listener pushes into this same array, so a reason from an earlier case would still be in
  // it.
  rejected.length = 0
  await move(from, to, sheetName)
  expect(rejected).toEqual(["annotation-move"])
  mounted.undo()
  expect(listAnnotated()).toEqual(atFirst)
})

it.each([
  ["a note", "C4"],
  ["a link", "B3"],
  ["what a dropdown shows", "C1:C2"]
])("removes no cell with %s", async (_, place) => {
  rejected.length = 0
  const range = cells(place).getRange()
  await mounted.api.executeCommand(DeleteRangeMoveUpCommand.id, { range })
  expect(rejected).toEqual(["annotation-move"])
  mounted.undo()
  expect(listAnnotated()).toEqual(atFirst)
})
