/*
 * Checks the cell library's way of saving, first change by change on a workbook in memory, then as
 * a whole through a file that is written and read again. Small helpers build changes for the sheet
 * "Stock" and pass them to the same function that the export uses. Their positions count from 0,
 * while the addresses in the expectations are those of the sheet, so (1, 2) is C2.
 */
import { Workbook } from "@cj-tech-master/excelts"
import { beforeEach, expect, it } from "vitest"
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import { encodeWorkbookBase64 } from "../../../../documents/canvas-records/index.ts"
import { applySpreadsheetWorkbookChange } from "./applySpreadsheetWorkbookChange.ts"
import { exportLegacyAutosaveBatch } from "./exportLegacyAutosaveBatch.ts"

const sheetName = "Stock"
let workbook = new Workbook()
// Each test starts from a fresh sheet with B2:C3 merged, and several of them rely on that range.
beforeEach(() => {
  workbook = new Workbook()
  workbook.addWorksheet(sheetName).mergeCells("B2:C3")
})

const sheet = () => workbook.getWorksheet(sheetName)!
const apply = (change: SpreadsheetWorkbookChange) =>
  applySpreadsheetWorkbookChange(workbook, change)
/**
 * The contents become one row of the matrix, going right from the start cell.
 */
const write = (startRow: number, startColumn: number, ...row: readonly object[]) =>
  apply({ type: "set-cell-content", sheetName, startRow, startColumn, cells: [row] as never })
const style = (startRow: number, startColumn: number, cell: object) =>
  apply({ type: "set-cell-style", sheetName, startRow, startColumn, cells: [[cell]] as never })
const range = (startRow: number, startColumn: number, endRow: number, endColumn: number) => ({
  startRow,
  startColumn,
  endRow,
  endColumn
})

it("writes what cells hold, and nothing below a merged one", () => {
  // C2 lies under the merged B2. As nothing is written, the workbook isn't marked for
  // recalculation either.
  expect(write(1, 2, { type: "value", value: "hidden" })).toBe(false)
  expect(workbook.calcProperties.fullCalcOnLoad).not.toBe(true)
  expect(
    write(
      0,
      0,
      { type: "formula", formula: "=XLOOKUP(A2,A3,A4)", cachedValue: 3 },
      { type: "error", code: "#N/A" },
      {
        type: "rich-text",
        runs: [
          { text: "a", style: { bold: false } },
          { text: "b", style: {} }
        ]
      },
      { type: "blank" }
    )
  ).toBe(true)
  expect(workbook.calcProperties.fullCalcOnLoad).toBe(true)
  // The formula loses its "=" and gets the prefix under which files store newer functions. The run
  // with bold: false keeps a font, and the one with an empty style has none.
  expect(["A1", "B1", "C1", "D1"].map((address) => sheet().getCell(address).value)).toEqual([
    { formula: "_xlfn.XLOOKUP(A2,A3,A4)", result: 3 },
    { error: "#N/A" },
    { richText: [{ text: "a", font: { bold: false } }, { text: "b" }] },
    null
  ])
})

it("gives a merged cell its look as a whole, and takes back what is null", () => {
  const side = { style: "thin", color: "#ff0000" }
  // C3 is covered, so a style sent to it is refused. Sent to B2, the first cell of the range, it
  // shows up in C3 too.
  expect(style(2, 2, { bold: true })).toBe(false)
  style(1, 1, { bold: true, fontSize: 20, border: { diagonalUp: side, diagonalDown: side } })
  style(1, 1, { fontSize: null })
  const { font, border } = sheet().getCell("C3")
  expect(font).toMatchObject({ bold: true })
  // Nothing is inherited for the size here, so null removes the 20 without putting another in its
  // place.
  expect(font?.size).toBeUndefined()
  expect(border?.diagonal).toMatchObject({ up: true, down: true, color: { argb: "FFFF0000" } })
})

it("leaves a cell what its column and the workbook give it, for the grid doesn't say it again", () => {
  workbook.defaultFont = { name: "Georgia", size: 22 }
  // Column 5 is E, the column of the cell that is styled below.
  sheet().getColumn(5).numFmt = "0.00"
  sheet().getCell("E7").value = 5
  // Each null falls back to another place: the font to the workbook's default, the number format
  // to the column. The background only shows that a real value may come along with them.
  style(6, 4, { backgroundColor: "#FFFF00", fontFamily: null, fontSize: null, numberFormat: null })
  const { font, numFmt } = sheet().getCell("E7")
  expect([font, numFmt]).toEqual([{ name: "Georgia", size: 22 }, "0.00"])
  // A digit is 18 pixels wide then.
  apply({ type: "set-column-width", sheetName, column: 4, widthPixels: 180 })
  // 180 pixels divided by 18 make 10 digits.
  expect(sheet().getColumn(5).width).toBe(10)
})

it.each<{ when: string; change: SpreadsheetWorkbookChange; isApplied: boolean }>([
  {
    when: "a width is no width",
    change: { type: "set-column-width", sheetName, column: 0, widthPixels: Number.NaN },
    isApplied: false
  },
  {
    when: "there is no such sheet",
    change: { type: "set-sheet-gridlines", sheetName: "Gone", showGridlines: false },
    isApplied: false
  },
  {
    when: "one of two merged ranges overlaps another",
    change: {
      type: "add-merged-cells",
      sheetName,
      ranges: [range(0, 0, 1, 1), range(5, 0, 6, 0)]
    },
    isApplied: true
  },
  {
    when: "it only tells why others are there",
    change: { type: "clear-all", sheetName, ranges: [range(0, 0, 1, 1)] },
    isApplied: false
  }
])("says whether a change was written when $when", ({ change, isApplied }) => {
  // In the case of the two ranges, A1:B2 runs into the merged B2:C3 and is passed over, while
  // A6:A7 is merged, which is enough for true.
  expect(apply(change)).toBe(isApplied)
})

it("keeps hidden rows that hold nothing, and one view for the lines", () => {
  apply({ type: "set-row-visibility", sheetName, startRow: 7, endRow: 8, visible: false })
  apply({ type: "set-sheet-gridlines", sheetName, showGridlines: false })
  // Index 7 is row 8. It holds no values, so it needs the height of 15 to be written to the file
  // as hidden.
  expect(sheet().getRow(8)).toMatchObject({ hidden: true, height: 15 })
  expect(sheet().views).toMatchObject([{ showGridLines: false }])
})

it("writes a workbook anew, with the formulas that others shared with a changed cell", async () => {
  // A2 shares the formula of A1, moved down by one row, so that its D1 stands for D2. The results
  // 2 and 3 are stored with them.
  sheet().fillFormula("A1:A2", 'IF(D1="Q1",2,3)', [2, 3])
  const baseWorkbookBase64 = encodeWorkbookBase64(new Uint8Array(await workbook.xlsx.writeBuffer()))
  const folder = {
    kind: "spreadsheet",
    entryPoint: "a.xlsx",
    files: { "a.xlsx": { content: "" } }
  }
  // Every call starts again from the same base workbook, so the two saves below don't build on
  // each other.
  const save = (change: SpreadsheetWorkbookChange, richTextFontCells: ReadonlySet<string>) =>
    exportLegacyAutosaveBatch({
      baseWorkbookBase64,
      folder,
      batch: { changes: [change], richTextFontCells }
    })
  const place = { sheetName, startRow: 0, startColumn: 0 }
  const saved = await save(
    { type: "set-cell-content", ...place, cells: [[{ type: "value", value: 7 }]] },
    new Set()
  )
  expect(saved).toMatchObject({ applyResult: { appliedChangeCount: 1, failedChanges: [] } })
  const read = new Workbook()
  await read.xlsx.load(Buffer.from(saved.folder.files["a.xlsx"]!.content, "base64"))
  const values = ["A1", "A2"].map((address) => read.getWorksheet(sheetName)?.getCell(address).value)
  // A1 held the shared formula and is now 7. A2 must have its own by then, with D2 in it and its
  // old result of 3.
  expect(values).toEqual([7, { formula: 'IF(D2="Q1",2,3)', result: 3 }])

  const bold = { type: "set-cell-style", ...place, cells: [[{ bold: true }]] } as const
  // The same bold would be accepted with an empty set; it is the cell listed as rich text that
  // makes the export refuse.
  await expect(save(bold, new Set(["A1"]))).rejects.toMatchObject({ code: "legacy-rich-text-font" })
})
