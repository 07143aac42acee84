/*
 * Opens a workbook written by hand and checks that it shows what its file says, then that typing,
 * pasting, filling, merging and computing work on it as people expect. Keyboard tests go through
 * the real editor, others through commands or the sheet API, and computed values are polled
 * because they arrive later. All tests share one sheet and many edits stay, so their order
 * matters. The ones that expect no changes must run before the first edit.
 */
import {
  AutoFillCommand,
  FontCache,
  SetRangeValuesMutation,
  SheetPasteShortKeyCommand,
  SheetSkeletonManagerService
} from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import {
  writeRelationships,
  writeWorkbook
} from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { getRenderUnit } from "../univer/renderUnit.ts"
import { calculation, mountForTest } from "./fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "./MountedSpreadsheet.ts"
import "../../../base/design-system/styles.css"

const MAIN = "http://schemas.openxmlformats.org/spreadsheetml/2006/main"
/**
 * D2 and E2 store 7 and 8, though SORT(A3:B3) comes to 3 and 3. Seeing 7 and 8 therefore shows
 * that the stored results were taken over. The cm of D2 points into the metadata part, which marks
 * the formula as a dynamic array.
 */
const cells = [
  '<c r="A1" t="str"><v>Unit</v></c><c r="B1" t="str"><v>Total</v></c><c r="D1"><f>SUM(Sales[Total])</f><v>5</v></c><c r="F1"><v>7.25</v></c>',
  '<c r="A2"><v>2</v></c><c r="B2"><f>Sales[[#This Row],[Unit]]</f><v>2</v></c><c r="D2" cm="1"><f t="array" ref="D2:E2">_xlfn._xlws.SORT(A3:B3)</f><v>7</v></c><c r="E2"><v>8</v></c>',
  '<c r="A3"><v>3</v></c><c r="B3"><f>Sales[[#This Row],[Unit]]</f><v>3</v></c>',
  '<c r="A4" s="1" t="str"><v>A text with more words than a line of its column can take</v></c>',
  '<c r="B5" s="2"><v>46068</v></c><c r="C5" s="3"><v>5</v></c><c r="D5" s="3"><f>C5*2</f><v>10</v></c><c r="E5" s="4" t="str"><v>007</v></c><c r="F5" s="5"><f>C5/10</f><v>0.5</v></c><c r="G5" s="5"/>'
]
const rule = `<conditionalFormatting sqref="D1:F1"><cfRule type="cellIs" priority="1" operator="greaterThan" dxfId="0"><formula>2</formula></cfRule></conditionalFormatting>`
const bars = `<conditionalFormatting sqref="P1:P2"><cfRule type="dataBar" priority="2"><dataBar><cfvo type="num" val="0"/><cfvo type="num" val="1"/><color rgb="FF70AD47"/></dataBar></cfRule></conditionalFormatting>`
/**
 * Cells choose a look by their position in cellXfs, counted from 0: 1 wraps text, 2 is a date, 3 a
 * number with a yellow fill, 4 text and 5 a percentage. Columns J and K carry styles 4 and 2
 * themselves, so cells there have a format even where the file has no cell.
 */
const workbook = writeWorkbook({
  sheets: [
    {
      xml: `<cols><col min="10" max="10" style="4"/><col min="11" max="11" style="2"/></cols><sheetData>${cells.map((row, index) => `<row r="${index + 1}">${row}</row>`).join("")}</sheetData>${rule}${bars}`
    }
  ],
  styles: `<fonts><font><sz val="11"/><color rgb="FF000000"/><name val="Calibri"/></font></fonts><fills><fill/><fill><patternFill patternType="solid"><fgColor rgb="FFFFFF00"/></patternFill></fill></fills><cellXfs><xf/><xf><alignment wrapText="1"/></xf><xf numFmtId="14"/><xf numFmtId="4" fillId="1"/><xf numFmtId="49"/><xf numFmtId="9"/></cellXfs><dxfs><dxf><numFmt numFmtId="164" formatCode="0.0"/><fill><patternFill><bgColor rgb="FFFFC7CE"/></patternFill></fill></dxf></dxfs>`,
  parts: {
    "xl/_rels/workbook.xml.rels": writeRelationships([
      ["worksheets/sheet1.xml", "worksheet"],
      ["styles.xml", "styles"],
      ["metadata.xml", "sheetMetadata"]
    ]),
    "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([["../tables/table1.xml", "table"]]),
    "xl/tables/table1.xml": `<table xmlns="${MAIN}" displayName="Sales" ref="A1:B3"><tableColumns><tableColumn name="Unit"/><tableColumn name="Total"/></tableColumns></table>`,
    "xl/metadata.xml": `<metadata xmlns="${MAIN}"><metadataTypes><metadataType name="XLDAPR"/></metadataTypes><futureMetadata name="XLDAPR"><bk><dynamicArrayProperties fDynamic="1"/></bk></futureMetadata><cellMetadata><bk><rc t="1" v="0"/></bk></cellMetadata></metadata>`
  }
})

let mounted: MountedSpreadsheet
/**
 * Takes both accepted changes and reasons for rejection, so an empty list means that neither has
 * happened.
 */
const changes: unknown[] = []

beforeAll(async () => {
  ;({ mounted } = await mountForTest(workbook, {
    listener: {
      onWorkbookChange: (found) => changes.push(...found),
      onWorkbookChangeRejected: (reason) => changes.push(reason)
    }
  }))
})
afterAll(() => mounted.dispose())

const sheet = () => mounted.api.getActiveWorkbook()!.getActiveSheet()
const styleAt = (column: number) => sheet().getSheet().getCell(0, column)?.s
const look = (place: string) => sheet().getRange(place).getCellStyleData()

it("shows what formulas came to that fill their neighbours", async () => {
  await expect.poll(() => sheet().getRange("D2:E2").getValues()).toEqual([[7, 8]])
})

it("colours cells by the rules of the file, which is no edit", async () => {
  const red = { bg: { rgb: "#FFC7CE" } }
  await expect.poll(() => styleAt(3), calculation).toMatchObject(red)
  // E1 is empty and lies in the range of the rule, but does not pass its test of being greater
  // than 2.
  expect(styleAt(4) ?? {}).not.toMatchObject(red)
  expect(changes).toEqual([])
})

it("makes rows as high as their texts, which is no edit", async () => {
  await expect.poll(() => sheet().getRowHeight(3), calculation).toBeGreaterThan(50)
  expect(sheet().getRowHeight(2)).toBe(20)
  expect(changes).toEqual([])
})

it("draws no bar in cells that hold 0", async () => {
  sheet()
    .getRange("P1:P2")
    .setValues([[0], [0.5]])
  // Column 15 is P, and row 0 is P1. The scale of the bar runs from 0 to 1, so 0.5 in P2 gets a
  // bar and 0 in P1 gets none.
  const hasBar = (row: number) => "dataBar" in (sheet().getSheet().getCell(row, 15) ?? {})
  await expect.poll(() => hasBar(1), calculation).toBe(true)
  expect(hasBar(0)).toBe(false)
  mounted.undo()
  // The undo counts as a change too, so the list is emptied after it.
  changes.length = 0
})

it("writes numbers as rules say, and lets people go on from the whole number", async () => {
  const cell = sheet().getRange("F1")
  // The cell has no format of its own: the 0.0 comes from the rule, which applies because 7.25 is
  // greater than 2.
  expect(cell.getDisplayValue()).toBe("7.3")
  const canvas = document.querySelector('canvas[id^="univer-sheet"]')!
  // It takes no key in its first second.
  await expect
    .poll(
      async () => {
        // The click has to hit F1, so this position depends on the widths of the columns before
        // it.
        await userEvent.click(canvas, { position: { x: 398, y: 34 } })
        // F2 opens the editor with the stored 7.25 rather than the shown 7.3, so an added 1 makes
        // 7.251.
        await userEvent.keyboard("{F2}1{Enter}")
        return cell.getValue()
      },
      { timeout: 10_000 }
    )
    .toBe(7.251)
})

it.each([
  [12.3456789123, /^12\.3\d+$/],
  [-0.66666666666667, /^-0\.6*7$/],
  [2.5, /^2\.5$/]
])("rounds %s to its column, and keeps it as it is", (value, shown) => {
  const cell = sheet().getRange("H1")
  cell.setValue(value)
  expect(cell.getDisplayValue()).toMatch(shown)
  expect(cell.getValue()).toBe(value)
})

it("shows whole numbers in columns that they just fill", async () => {
  sheet().getRange("I1").setValue(2026)
  const workbook = mounted.api.getActiveWorkbook()!
  const skeletons = getRenderUnit(workbook)!.with(SheetSkeletonManagerService)
  // Row 0 and column 8 are I1. This is the text as the skeleton has it for drawing, which may
  // differ from the value of the cell.
  const drawn = () => skeletons.getCurrentSkeleton()?.stylesCache.fontMatrix?.getValue(0, 8)
  await expect.poll(() => drawn()?.displayText).toBe("2026")
  const { width } = FontCache.getMeasureText("2026", drawn()!.fontString)
  // Leaves the column just a few pixels wider than the measured text.
  sheet().setColumnWidth(8, Math.ceil(width) + 4)
  // Without this wait the next check could pass on the text from before the column was narrowed.
  await new Promise(requestAnimationFrame)
  await expect.poll(() => drawn()?.displayText).toBe("2026")
  sheet().getRange("I1").clear()
})

it("keeps the look of cells that somebody writes in", async () => {
  const places = ["B5", "C5", "D5", "E5", "F5", "G5"]
  const before = places.map(look)
  // Each text meets the format of its cell: the text cell E5 keeps the zeros of "0099", and 40 in
  // a percentage cell becomes 0.4. The sign before the third number is the typographic minus, not
  // a hyphen. In the date, 16 cannot be a month, so it reads as 16 February, which is 46069.
  for (const [index, text] of ["16/02/2026", "1.5e3", "−40", "0099", "40", "-12.5"].entries()) {
    sheet().getRange(places[index]!).activate()
    await userEvent.keyboard(`${text}{Enter}`)
  }
  expect(places.map((place) => sheet().getRange(place).getValue())).toEqual([
    46069,
    1500,
    -40,
    "0099",
    0.4,
    -0.125
  ])
  expect(places.map(look)).toEqual(before)
})

it("keeps the look of cells that plain text comes into", async () => {
  const places = ["B5", "C5", "D5", "E5", "F5"]
  const before = places.map(look)
  sheet().getRange("B5").activate()
  // Tabs spread the text over B5 to F5. Here 17 cannot be a month, so the date is 17 March, or
  // 46098.
  const textContent = "3/17/2026\t1,500.5\t-40\t0098\t35%"
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent })
  expect(places.map((place) => sheet().getRange(place).getValue())).toEqual([
    46098,
    1500.5,
    -40,
    "0098",
    0.35
  ])
  expect(places.map(look)).toEqual(before)
  sheet().getRange("C5").activate()
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent: "7.5" })
  expect([sheet().getRange("C5").getValue(), look("C5")]).toEqual([7.5, before[1]])
  // One undo for each paste, so the values typed in the test before are back.
  mounted.undo()
  mounted.undo()
})

it("gives what is typed the number format of its column", async () => {
  // Row 7 is not in the file, so the formats can come only from the columns: J keeps "01067" as
  // text, and K turns the date into 46069.
  for (const [place, text] of Object.entries({ J7: "01067", K7: "16 Feb 2026" })) {
    sheet().getRange(place).activate()
    await userEvent.keyboard(`${text}{Enter}`)
  }
  sheet().getRange("J8").activate()
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent: "01069\t5" })
  expect(sheet().getRange("J7:K8").getValues()).toEqual([
    ["01067", 46069],
    ["01069", 5]
  ])
  expect(look("K7")?.n).toEqual(look("B5")?.n)
})

/**
 * Writes the values from row 20 downwards, drags them to row 23 and returns all four cells, the
 * given ones included. Values left in the same column by an earlier call are written over.
 */
async function fill(place: string, values: readonly (number | string)[], pattern = "General") {
  const source = sheet().getRange(`${place}20:${place}${19 + values.length}`)
  source.setValues(values.map((value) => [value])).setNumberFormat(pattern)
  const filled = sheet().getRange(`${place}20:${place}23`)
  await mounted.api.executeCommand(AutoFillCommand.id, {
    sourceRange: source.getRange(),
    targetRange: filled.getRange()
  })
  return filled.getValues().flat()
}

it("fills cells with the hours and months that follow, and with all digits", async () => {
  expect(await fill("L", [0.000001, 0.000002])).toEqual([1e-6, 2e-6, 3e-6, 4e-6])
  // First days of January and February go on with 1 March and 1 April. A fixed step of 31 days
  // would give 46085 instead of 46082.
  expect(await fill("M", [46023, 46054], "yyyy-mm-dd")).toEqual([46023, 46054, 46082, 46113])
  // A single time goes on by one hour, which is 1/24 of a day: 6:00 is 0.25 and 7:00 is
  // 0.291666666666667.
  expect(await fill("N", [0.25], "hh:mm")).toEqual([
    0.25, 0.291666666666667, 0.333333333333333, 0.375
  ])
  // "Jan 2026" shows no day, and stands for its month.
  expect(await fill("M", [46023], "mmm yyyy")).toEqual([46023, 46054, 46082, 46113])
  expect(await fill("O", ["Aug", "Sept"])).toEqual(["Aug", "Sept", "Oct", "Nov"])
})

it("copies the numbers of a row that is dragged down", async () => {
  sheet().getRange("Q20").setValue("Desk")
  sheet().getRange("R20").setValue(0.19)
  await sheet().getRange("Q20:R20").autoFill(sheet().getRange("Q20:R22"))
  // A lone number beside a text is repeated and not counted up, so the last row still has 0.19.
  expect(sheet().getRange("Q22:R22").getValues()).toEqual([["Desk", 0.19]])
})

it("computes formulas that name columns of a table", async () => {
  sheet().getRange("A2").setValue(40)
  // B2 follows A2 to 40 and B3 is still 3, which makes 43.
  await expect.poll(() => sheet().getRange("D1").getValue(), calculation).toBe(43)
})

it("tells when cells of a table are merged, which no file can hold", () => {
  // The list already has entries from earlier tests, so the checks look at what is added after
  // this point.
  const { length } = changes
  sheet().getRange("G7:H8").merge()
  expect(changes.slice(length)).not.toContain("merge-in-table")
  // B3 is the last cell of the table A1:B3, and overlapping it by that one cell is enough. The
  // first merge lies wholly outside.
  sheet().getRange("B3:C4").merge({ isForceMerge: true })
  expect(changes.slice(length)).toContain("merge-in-table")
  sheet().getRange("B3:C4").breakApart()
})

/**
 * In the text, [[ stands for one typed [, because userEvent.keyboard reads a single one as the
 * start of a key code. Returns an empty string when the entry was not taken for a formula.
 */
async function typeFormula(text: string, place = "H2"): Promise<string> {
  sheet().getRange(place).activate()
  await userEvent.keyboard(`${text}{Enter}`)
  return sheet().getRange(place).getFormula()
}

it.each([
  ["=Sales[[@Unit]*2", "H3"],
  ["=[[@Unit]*2", "B3"]
])("computes %s with the row that it stands in", async (text, place) => {
  sheet().getRange("A3").setValue(3)
  expect(await typeFormula(text, place)).toBe("=Sales[[#This Row],[Unit]]*2")
  await expect.poll(() => sheet().getRange(place).getValue(), calculation).toBe(6)
  // Gives B3 its own formula back, which later tests need: they expect B3 to equal A3.
  mounted.undo()
})

it("leaves nothing behind of a formula that has gone while it was computed", async () => {
  // Row 0 and column 8 are I1, which has been cleared and holds no formula. The mutation below
  // plays the part of a result that comes too late.
  const result = { 0: { 8: { v: 5, t: 2 } } }
  const place = {
    unitId: mounted.api.getActiveWorkbook()!.getId(),
    subUnitId: sheet().getSheetId()
  }
  const params = { ...place, cellValue: result }
  await mounted.api.executeCommand(SetRangeValuesMutation.id, params, {
    applyFormulaCalculationResult: true
  })
  expect(sheet().getRange("I1").getValue()).toBeNull()
})

it("knows a column of a table by the name that somebody has just given it", async () => {
  sheet().getRange("B1").setValue("Sum")
  expect(await typeFormula("=SUM(Sales[[Sum])")).toBe("=SUM(Sales[Sum])")
  await expect.poll(() => sheet().getRange("H2").getValue(), calculation).toBeGreaterThan(0)
  // Those that used its old name go on.
  expect(sheet().getRange("D1").getValue()).toBe(sheet().getRange("H2").getValue())
  sheet().getRange("B1").setValue("Total")
})

it("takes formulas that name no column of a table for texts", async () => {
  expect(await typeFormula("=SUM(Sales[[Unit])")).toBe("=SUM(Sales[Unit])")
  expect(await typeFormula("=SUM(Gone[[Unit])")).toBe("")
})

/**
 * Gives the values as texts, or the type of the answer when the formula cannot be resolved.
 */
async function readChartFormula(formula: string): Promise<readonly string[] | "unresolved"> {
  const question = { formula, sheetName: "Sheet1", valueType: "raw" } as const
  const found = await mounted.resolveChartFormula(question)
  return found.type === "resolved" ? found.values : found.type
}

it("reads the cells that a chart names, whole columns to their end, and nothing hidden", async () => {
  sheet().getRange("A2").setValue(5)
  expect(await readChartFormula("Sheet1!$A$2:$A$3")).toEqual(["5", "3"])
  // Counted from 0, so this hides row 2 with the 5 in A2. It stays hidden for the tests that
  // follow.
  sheet().hideRows(1)
  const shown = ["Unit", "3", expect.stringMatching("A text")]
  // getLastRow counts from 0, so it equals the number of rows down to the last filled one, less
  // the hidden one. With values down to row 23 it gives 22: three are known and 19 are empty.
  const empty = Array.from({ length: sheet().getLastRow() - shown.length }, () => "")
  expect(await readChartFormula("$A:$A")).toEqual(shown.concat(empty))
  expect(await readChartFormula("Gone!$A$1")).toBe("unresolved")
})

it("knows what formulas have put into their neighbours, also where it is hidden", async () => {
  sheet().getRange("A3").setValue(9)
  const source = mounted.patchSource.getWorksheet("Sheet1")!
  await expect
    .poll(() => source.getArrayFormulas(), calculation)
    .toMatchObject([{ startRow: 1, endColumn: 4, results: [[{ v: 9 }, { v: 9 }]] }])
  const question = { formula: "Sheet1!$D$2:$E$2", sheetName: "Sheet1", valueType: "raw" } as const
  // Row 2 is still hidden, so its values are asked for with withHidden.
  expect(await mounted.resolveChartFormula({ ...question, withHidden: true })).toMatchObject({
    values: ["9", "9"]
  })
})

it("computes with all cells that a formula fills", async () => {
  const source = sheet().getRange("A3")
  source.setValue(6)
  await typeFormula("=SUM(D2#)", "H26")
  await typeFormula("=D2#", "H27")
  const read = () => ["H26", "H27", "I27"].map((place) => sheet().getRange(place).getValue())
  // D2# stands for all that D2 fills, here 6 and 6: the sum is 12, and H27 spreads both into I27.
  await expect.poll(read, calculation).toEqual([12, 6, 6])
  source.setValue(7)
  await expect.poll(read, calculation).toEqual([14, 7, 7])
})

it.each([10, 20, 30, 40])(
  "keeps what formulas fill when another one is written %s ms later",
  async (pauseMs) => {
    // A different number in each case, so results left from the case before cannot pass.
    sheet().getRange("A3").setValue(pauseMs)
    await new Promise((resolve) => setTimeout(resolve, pauseMs))
    // Written while the first calculation may still be running, so the two can overlap. The pauses
    // try several moments.
    sheet().getRange("H25").setValue(`=${pauseMs}+1`)
    const filled = () => sheet().getRange("D2:E2").getValues()
    await expect.poll(filled, calculation).toEqual([[pauseMs, pauseMs]])
    await mounted.formulas.waitForResults()
    // Read again once all results are in, since a late one could still empty the filled cells.
    expect(filled()).toEqual([[pauseMs, pauseMs]])
  }
)

it("leaves nothing of a formula that has gone before anybody saw what it fills", async () => {
  const filled = () => sheet().getRange("H30:H32").getValues().flat()
  const source = sheet().getRange("H30")
  source.setValue("=SEQUENCE(3)")
  await new Promise((resolve) => setTimeout(resolve, 20))
  source.clearContent()
  sheet().getRange("H25").setValue("=1+1")
  // H25 held 41 from the last pause, so 2 shows that a calculation begun after the clearing has
  // finished.
  await expect.poll(() => sheet().getRange("H25").getValue(), calculation).toBe(2)
  await mounted.formulas.waitForResults()
  expect(filled()).toEqual([null, null, null])
})
