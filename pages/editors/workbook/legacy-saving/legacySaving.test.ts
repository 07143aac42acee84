/*
 * Checks the older way of saving on two levels. Most tests send single changes to
 * `applySpreadsheetWorkbookChange` and look at the workbook in memory; the last one sends a batch
 * through `exportLegacyAutosaveBatch` and reads the saved file again. They share one `workbook`
 * variable, which is filled anew before each test with a sheet that has B2:C3 merged. Rows and
 * columns in changes count from zero, while addresses and `getRow` count from one.
 */
import { Workbook } from "@cj-tech-master/excelts"
import { beforeEach, expect, it } from "vitest"
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import { encodeWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import { applySpreadsheetWorkbookChange } from "./applySpreadsheetWorkbookChange.ts"
import { exportLegacyAutosaveBatch } from "./exportLegacyAutosaveBatch.ts"

const sheetName = "Stock"
let workbook = new Workbook()
beforeEach(() => {
  workbook = new Workbook()
  workbook.addWorksheet(sheetName).mergeCells("B2:C3")
})

/**
 * Looks the sheet up at each call, because `beforeEach` puts another workbook into the variable.
 */
const sheet = () => workbook.getWorksheet(sheetName)!
const apply = (change: SpreadsheetWorkbookChange) =>
  applySpreadsheetWorkbookChange(workbook, change)
/**
 * Each further argument is one cell of a single row, from `startColumn` to the right. The cast
 * lets tests write cells as plain objects.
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
  // Row 1, column 2 is C2, which the merge covers from B2. The write is refused, and the next line
  // shows that a refused write doesn't ask for a recalculation either.
  expect(write(1, 2, { type: "value", value: "hidden" })).toBe(false)
  expect(workbook.calcProperties.fullCalcOnLoad).not.toBe(true)
  expect(
    write(
      0,
      0,
      { type: "formula", formula: "=SUM(A2:A3)", cachedValue: 3 },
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
  // Once contents were written, the file asks whoever opens it to compute everything again, so
  // cached results such as the 3 above aren't relied upon.
  expect(workbook.calcProperties.fullCalcOnLoad).toBe(true)
  // The formula loses its equals sign, a blank becomes null, and a run with an empty style gets no
  // `font` at all, whereas `bold: false` is kept.
  expect(["A1", "B1", "C1", "D1"].map((address) => sheet().getCell(address).value)).toEqual([
    { formula: "SUM(A2:A3)", result: 3 },
    { error: "#N/A" },
    { richText: [{ text: "a", font: { bold: false } }, { text: "b" }] },
    null
  ])
})

it("gives a merged cell its look as a whole, and takes back what is null", () => {
  const side = { style: "thin", color: "#ff0000" }
  // Row 2, column 2 is C3, a covered cell: styling it is refused. The merge takes its look through
  // B2, which is row 1, column 1.
  expect(style(2, 2, { bold: true })).toBe(false)
  style(1, 1, { bold: true, fontSize: 20, border: { diagonalUp: side, diagonalDown: side } })
  style(1, 1, { fontSize: null })
  // Read from C3 although the style was given to B2, to show that it reaches the far corner of the
  // merge.
  const { font, border } = sheet().getCell("C3")
  expect(font).toMatchObject({ bold: true })
  // The second change named only the size, so bold from the first one has to survive it.
  expect(font?.size).toBeUndefined()
  // Two diagonal sides end up as one `diagonal` with a flag for each direction. The color gains a
  // full alpha in front: #ff0000 becomes FFFF0000.
  expect(border?.diagonal).toMatchObject({ up: true, down: true, color: { argb: "FFFF0000" } })
})

// The merge case covers partial success. A1:B2 meets the existing B2:C3 in B2, but A6:A7 is free,
// and one range that could be merged is enough for true. A marker such as `clear-all` gives false
// here, and the export has to tell that from a failure.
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
  expect(apply(change)).toBe(isApplied)
})

it("keeps hidden rows that hold nothing, and one view for the lines", () => {
  apply({ type: "set-row-visibility", sheetName, startRow: 7, endRow: 8, visible: false })
  apply({ type: "set-sheet-gridlines", sheetName, showGridlines: false })
  // `startRow: 7` is row 8 here. The row has no cells, and is expected to carry a height beside
  // its hidden flag.
  expect(sheet().getRow(8)).toMatchObject({ hidden: true, height: 15 })
  expect(sheet().views).toMatchObject([{ showGridLines: false }])
})

it("saves a workbook of which it loses nothing, and leaves the others alone", async () => {
  const save = async () => {
    const baseWorkbookBase64 = encodeWorkbookBase64(
      new Uint8Array(await workbook.xlsx.writeBuffer())
    )
    const folder = {
      kind: "spreadsheet",
      entryPoint: "a.xlsx",
      files: { "a.xlsx": { content: "" } }
    }
    // The change says only where something happened; its one cell is undefined. The 7 that is
    // expected in A1 can come only from the snapshot's cell data.
    const change = { type: "set-cell-content", sheetName, startRow: 0, startColumn: 0 } as const
    return exportLegacyAutosaveBatch({
      baseWorkbookBase64,
      folder,
      batch: {
        changes: [{ ...change, cells: [[undefined]] }],
        patchSnapshot: {
          dateSystem: "1900",
          unimplementedFunctions: [],
          worksheets: {
            [sheetName]: {
              touched: {
                contents: [],
                styles: [],
                rows: [],
                columns: [],
                hasMerges: false,
                hasGridlines: false
              },
              cells: [{ row: 0, column: 0, data: { v: 7 }, style: null }],
              rows: [],
              columns: [],
              merges: [],
              isGridlinesShown: true,
              arrayFormulas: []
            }
          }
        }
      }
    })
  }
  const saved = await save()
  expect(saved?.applyResult).toMatchObject({ appliedChangeCount: 1, failedChanges: [] })
  const read = new Workbook()
  // Reading the saved bytes with a new workbook proves that the value is in the file, not just in
  // memory.
  await read.xlsx.load(Buffer.from(saved!.folder.files["a.xlsx"]!.content, "base64"))
  expect(read.getWorksheet(sheetName)?.getCell("A1").value).toBe(7)
})
