/*
 * Checks that whatever refers to cells follows them when they move, and returns on undo: formulas,
 * defined names, conditional formatting and references to table columns. Edits go through commands
 * or the sheet API, then results are read both from the grid and from patchSource, which also
 * covers formulas that stand beside the cells. One workbook serves all tests in order. Edits that
 * later tests depend on are undone, but some stay, so a new test must look at what the earlier
 * ones leave behind.
 */
import {
  AutoFillCommand,
  ClearSelectionContentCommand,
  InsertRangeMoveDownCommand,
  MoveRangeCommand,
  SheetPasteShortKeyCommand
} from "@univerjs/preset-sheets-core"
import { ConditionalFormattingRuleModel } from "@univerjs/sheets-conditional-formatting"
import { afterAll, beforeAll, beforeEach, expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import { formatRangeReference, listPartFormulas } from "#engines/spreadsheet/index.ts"
import {
  writeRelationships,
  writeWorkbook
} from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { getGridService } from "../univer/renderUnit.ts"
import { calculation, mountForTest } from "./fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "./MountedSpreadsheet.ts"
import "../../../base/design-system/styles.css"

/**
 * Tests read these by position: the workbook is the first part in getPartFormulas, and Totals is
 * the last of its names.
 */
const names = `<definedNames><definedName name="_xlnm.Print_Area" localSheetId="0">Sheet1!$A$1:$A$3</definedName><definedName name="Rate">Sheet1!$A$2</definedName><definedName name="Totals">Sales[Total]</definedName></definedNames>`
/**
 * D2 and D3 hold no text of their own but share that of D1 through si, so A1*2 reads as A2*2 and
 * A3*2 there. The space between the two ranges in B1 is the intersection operator and must survive
 * a rewrite.
 */
const rows = [
  `<c r="B1"><f>SUM(A1:A3 A2:A3)</f></c><c r="D1"><f t="shared" ref="D1:D3" si="0">A1*2</f></c>`,
  `<c r="B2"><f>A1 &amp; " ""x"" " &amp; A2</f></c><c r="D2"><f t="shared" si="0"/></c>`,
  `<c r="B3"><f>Rate*2</f></c><c r="D3"><f t="shared" si="0"/></c>`
]
/**
 * Column A gets 5, 6 and 7 in rows 1 to 3.
 */
const sheetData = rows.map(
  (cells, at) => `<row r="${at + 1}"><c r="A${at + 1}"><v>${at + 5}</v></c>${cells}</row>`
)
/**
 * $A1 follows the row of the cell being coloured, while $H$9 is one fixed cell. Both the range and
 * the formula therefore have to change when rows shift.
 */
const rule = `<conditionalFormatting sqref="A1:D9"><cfRule type="expression" priority="1" dxfId="0"><formula>$A1&gt;$H$9</formula></cfRule></conditionalFormatting>`
const table = `<table id="1" name="Sales" displayName="Sales" ref="J1:K2"><tableColumns count="2"><tableColumn id="1" name="Unit"/><tableColumn id="2" name="Total"/></tableColumns></table>`
const tableCells = `<row r="1"><c r="J1" t="str"><v>Unit</v></c><c r="K1" t="str"><v>Total</v></c></row><row r="2"><c r="J2"><v>3</v></c><c r="K2"><f>Sales[[#This Row],[Unit]]*2</f></c></row>`
const bytes = writeWorkbook({
  sheets: [
    { xml: `<sheetData>${sheetData.join("")}</sheetData>${rule}` },
    {
      name: "Sales",
      xml: `<sheetData>${tableCells}</sheetData><tableParts count="1"><tablePart r:id="rId1"/></tableParts>`
    }
  ],
  parts: {
    "xl/worksheets/_rels/sheet2.xml.rels": writeRelationships([["../tables/table1.xml", "table"]]),
    "xl/tables/table1.xml": table
  },
  styles: `<dxfs><dxf><font><b/></font></dxf></dxfs>`,
  workbookXml: names
})

let mounted: MountedSpreadsheet
let container: HTMLElement
const rejected: string[] = []
beforeAll(async () => {
  const { promise, resolve } = Promise.withResolvers<void>()
  ;({ mounted, container } = await mountForTest(bytes, {
    listener: { onRendered: resolve, onWorkbookChangeRejected: (reason) => rejected.push(reason) }
  }))
  // No test starts before onRendered has been called.
  await promise
})
afterAll(() => mounted.dispose())
beforeEach(() => void rejected.splice(0))

/**
 * Looked up at each call, so it follows the active sheet. The later table tests switch to Sales
 * and do not switch back.
 */
const sheet = () => mounted.api.getActiveWorkbook()!.getActiveSheet()
/**
 * Takes the first column of each row, so it suits ranges that are one column wide.
 */
const formulasOf = (range: string) =>
  sheet()
    .getRange(range)
    .getFormulas()
    .map(([formula]) => formula)
const move = (from: string, to: string) =>
  mounted.api.executeCommand(MoveRangeCommand.id, {
    fromRange: sheet().getRange(from).getRange(),
    toRange: sheet().getRange(to).getRange()
  })

it("moves cells with all that names them, also beside the sheet, and back", async () => {
  const before = formulasOf("B1:B3")
  await move("A1:A3", "F5:F7")
  // B3 keeps its text because it refers to the name Rate, and it is the name that changes, from
  // $A$2 to $F$6.
  expect(formulasOf("B1:B3")).toEqual(["=SUM(F5:F7 F6:F7)", '=F5 & " ""x"" " & F6', "=Rate*2"])
  expect(formulasOf("D1:D3")).toEqual(["=F5*2", "=F6*2", "=F7*2"])
  const [workbookPart] = mounted.patchSource.getPartFormulas()
  expect(workbookPart!.formulas).toEqual(["Sheet1!$F$5:$F$7", "Sheet1!$F$6", "Sales[Total]"])
  mounted.undo()
  expect(formulasOf("B1:B3")).toEqual(before)
  expect(mounted.patchSource.getPartFormulas()[0]!.formulas).toEqual(listPartFormulas(names))
  expect(rejected).toEqual([])
})

it("takes a cell back from where a rule reads it", async () => {
  // The rule compares with $H$9, so this move writes over a cell that the rule reads. The undo
  // must bring A1 back without a rejection.
  await move("A1", "H9")
  mounted.undo()
  expect(rejected).toEqual([])
  expect(sheet().getRange("A1").getValue()).toBe(5)
})

it("lets a rule colour the cells that it coloured, and back", async () => {
  // Fetched once and read again after each step, so a change shows here if it is made to this same
  // object.
  const [rule] = getGridService(mounted.api, ConditionalFormattingRuleModel).getSubunitRules(
    mounted.api.getActiveWorkbook()!.getId(),
    sheet().getSheetId()
  )!
  // Puts the grid's range and formula beside the ranges of patchSource, so one comparison shows
  // whether they have drifted apart. The pattern cuts the formula out of the JSON, from its equals
  // sign to the closing quote.
  const read = () => [
    formatRangeReference(rule!.ranges[0]!),
    JSON.stringify(rule!.rule).match(/=[^"]*/)?.[0],
    ...mounted.patchSource
      .getWorksheet("Sheet1")!
      .getAnnotatedRanges()
      .flat()
      .map(formatRangeReference)
  ]
  const before = read()
  expect(before).toEqual(["A1:D9", "=$A1>$H$9", "A1:D9"])
  const range = sheet().getRange("A1:H1").getRange()
  await mounted.api.executeCommand(InsertRangeMoveDownCommand.id, { range })
  // The inserted cells span A to H, so H9 is pushed down as well and $H$9 becomes $H$10.
  expect(read()).toEqual(["A2:D10", "=$A2>$H$10", "A2:D10"])
  mounted.undo()
  expect(read()).toEqual(before)
  expect(rejected).toEqual([])
})

it("keeps a formula that others share when its first cell is written over", async () => {
  // A9 is empty. Moving it onto D1 wipes the cell that holds the shared text, and D2 and D3 must
  // still have their formulas.
  await move("A9", "D1")
  expect(formulasOf("D2:D3")).toEqual(["=A2*2", "=A3*2"])
  mounted.undo()
  expect(formulasOf("D1:D3")).toEqual(["=A1*2", "=A2*2", "=A3*2"])
})

it("fills cells with a formula whose texts have quotes and spaces", async () => {
  // The target includes its source. The fill is not undone, so B3 no longer holds =Rate*2
  // afterwards.
  await mounted.api.executeCommand(AutoFillCommand.id, {
    sourceRange: sheet().getRange("B2").getRange(),
    targetRange: sheet().getRange("B2:B4").getRange(),
    unitId: mounted.api.getActiveWorkbook()!.getId(),
    subUnitId: sheet().getSheetId()
  })
  expect(formulasOf("B3:B4")).toEqual(['=A2 & " ""x"" " & A3', '=A3 & " ""x"" " & A4'])
})

it("lets people choose cells for a formula with such texts", async () => {
  // The grid takes no key in its first second.
  await expect
    .poll(
      async () => {
        await userEvent.click(container.querySelector('canvas[id^="univer-sheet"]')!)
        sheet().getRange("G3").activate()
        // The arrow starts from B2, the reference typed last, and not from G3 where the formula
        // stands, so it picks A2.
        await userEvent.keyboard('=B2 & "a""b" & {ArrowLeft}{Enter}')
        return formulasOf("G3")
      },
      { timeout: 25_000 }
    )
    .toEqual(['=B2 & "a""b" & A2'])
})

it("lets formulas follow when a column of a table gets another name, and back", () => {
  const sales = mounted.api.getActiveWorkbook()!.getSheetByName("Sales")!
  sales.getRange("J1").setValue("Price")
  expect(sales.getRange("K2").getFormula()).toBe("=Sales[[#This Row],[Price]]*2")
  expect(mounted.patchSource.getTableColumns()).toEqual([
    { tableName: "Sales", columns: ["Price", "Total"] }
  ])
  mounted.undo()
  expect(sales.getRange("K2").getFormula()).toBe("=Sales[[#This Row],[Unit]]*2")
  expect(mounted.patchSource.getTableColumns()[0]!.columns).toEqual(["Unit", "Total"])
})

it("names a column whose head is emptied, or says what another one says", async () => {
  const sales = mounted.api.getActiveWorkbook()!.getSheetByName("Sales")!
  // The clear command works on the selection, so the sheet and the cell must be active first.
  mounted.api.getActiveWorkbook()!.setActiveSheet(sales)
  sales.getRange("J1").activate()
  await mounted.api.executeCommand(ClearSelectionContentCommand.id)
  expect(sales.getRange("J1").getValue()).toBe("Column1")
  expect(sales.getRange("K2").getFormula()).toBe("=Sales[[#This Row],[Column1]]*2")
  mounted.undo()
  expect(sales.getRange("K2").getFormula()).toBe("=Sales[[#This Row],[Unit]]*2")
  sales.getRange("J1").setValue("total")
  // Heads are compared without regard to case: "total" clashes with "Total" in K1 and gets a
  // number.
  expect(sales.getRange("J1").getValue()).toBe("total2")
  mounted.undo()
})

it("lets a name follow when the head of its column is pasted over, and back", async () => {
  const readName = () => mounted.patchSource.getPartFormulas()[0]!.formulas.at(-1)
  mounted.api.getActiveWorkbook()!.setActiveSheet("sheet-2-sales")
  sheet().getRange("K1").activate()
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent: "Sum" })
  expect(readName()).toBe("Sales[Sum]")
  mounted.undo()
  expect(readName()).toBe("Sales[Total]")
})

it("computes with a column whose name has signs that formulas use", async () => {
  const sales = mounted.api.getActiveWorkbook()!.getSheetByName("Sales")!
  // Brackets, # and the apostrophe have a meaning inside a column reference. K2 has to find the
  // column all the same and double the new 4 into 8.
  sales.getRange("J1").setValue("Unit's price [#]")
  sales.getRange("J2").setValue(4)
  await expect.poll(() => sales.getRange("K2").getValue(), calculation).toBe(8)
})
