/*
 * Turns small pieces of workbook XML into the grid's model and checks what comes out: cell values,
 * styles, formulas, table looks, workbook settings and sheet locks. The tests describe a workbook
 * in fragments, which `read` writes as a package, puts through the validation with the projection
 * attached, and returns with shortcuts to the first sheet. The fixtures name rows and cell formats
 * by the file's own numbers, while results count rows and columns from 0, so the cell C1 is
 * `cellAt(0, 2)`.
 */
import type { ICellData } from "@univerjs/core"
import { describe, expect, it } from "vitest"
import { parseRangeReference } from "../base/cellReference.ts"
import { hasLockedCells } from "../cells/cellLocks.ts"
import {
  writeRelationships,
  writeWorkbook,
  type WorkbookOptions
} from "../fixtures/writeWorkbook.ts"
import { validateXlsxPackage } from "../package/validateXlsxPackage.ts"
import {
  createSpreadsheetUniverPreviewProjection,
  type SpreadsheetReadOptions
} from "./createSpreadsheetUniverPreviewProjection.ts"

/**
 * A failure on the way rejects the returned promise, which the tests of refused cells rely on.
 * `data`, `cellAt` and `styleAt` look at the first sheet alone; tests with a second sheet go
 * through `worksheets` or `workbookData`.
 */
async function read(workbook: WorkbookOptions, options?: SpreadsheetReadOptions) {
  const projections = { univer: createSpreadsheetUniverPreviewProjection("Book", options) }
  const { univer } = (await validateXlsxPackage(writeWorkbook(workbook), { projections }))
    .projections
  const { workbookData, worksheets } = univer
  const { data } = worksheets[0]!
  const cellAt = (row: number, column: number): ICellData | undefined =>
    data.cellData[row]?.[column]
  return {
    ...univer,
    data,
    cellAt,
    // A cell holds the key of its style in `s`, not the style itself. The cast is needed because
    // the grid's type also allows a whole style object there.
    styleAt: (row: number, column: number) => workbookData.styles[cellAt(row, column)?.s as string]
  }
}

/**
 * Attributes that are passed replace the default as a whole, so a caller that adds a height or
 * style has to repeat `r`, as in `r="2" ht="15"`.
 */
const row = (cells: string, attributes = 'r="1"') => `<row ${attributes}>${cells}</row>`
const sheetOf = (cells: string) => ({ sheets: [{ xml: `<sheetData>${row(cells)}</sheetData>` }] })

describe("values", () => {
  // The kinds in `t` are 1 for text, 2 for numbers and 3 for booleans. Digits on both sides of an
  // XML comment join to 12. In `a_x0041__x0007_` the first escape becomes A and the control
  // character is dropped. Phonetic text in `rPh` doesn't belong to the value. Dates become serial
  // days: noon on 4 March 2024 is 45,355 and a half. From 28 February 1900 (59) to 1 March (61)
  // the count skips 60, because the format counts a 29 February that year never had.
  it.each([
    { cell: "<v>-12.50</v>", v: -12.5, t: 2 },
    { cell: "<v>1<!-- one -->2</v>", v: 12, t: 2 },
    { cell: "<v>0.30000000000000004</v>", v: 0.30000000000000004, t: 2 },
    { cell: "<v>1E-3</v>", v: 0.001, t: 2 },
    { type: "s", cell: "<v>1</v>", v: "", t: 1 },
    { type: "b", cell: "<v>1</v>", v: 1, t: 3 },
    { type: "str", cell: "<f>A2</f><v>a_x0041__x0007_</v>", v: "aA", t: 1 },
    { type: "inlineStr", cell: "<v>7</v><is><t>in</t><rPh><t>ee</t></rPh></is>", v: "in", t: 1 },
    { type: "d", cell: "<v>2024-03-04T12:00:00Z</v>", v: 45_355.5, t: 2 },
    { type: "d", cell: "<v>1900-02-28</v>", v: 59, t: 2 },
    { type: "d", cell: "<v>1900-03-01</v>", v: 61, t: 2 }
  ])("reads $cell of type $type", async ({ type, cell, v, t }) => {
    // Without a type the attribute is left out, and the value is then read as a number.
    const attribute = type ? ` t="${type}"` : ""
    const { cellAt } = await read({
      ...sheetOf(`<c r="A1"${attribute}>${cell}</c>`),
      sharedStrings: "<si><t>zero</t></si><si><t/></si>"
    })
    // A loose match, because the case with `<f>` gives its cell a formula beside the value and
    // kind.
    expect(cellAt(0, 0)).toMatchObject({ v, t })
  })

  // The cells stand in row 1, as `sheetOf` writes no other, so A2 contradicts its row. The last
  // case has no reference of its own and still gets as far as its formula.
  it.each([
    { cell: '<c r="A1" t="s"><v>2</v></c>', message: "Shared string index is invalid: 2." },
    { cell: '<c r="A1" t="s"><v>-1</v></c>', message: "Shared string index is invalid: -1." },
    { cell: '<c r="A1" t="b"><v>yes</v></c>', message: "Boolean cell value is required." },
    { cell: '<c r="A1" t="x"><v>1</v></c>', message: "Unsupported worksheet cell type: x." },
    { cell: '<c r="A1"><v>1,5</v></c>', message: "Numeric cell value is invalid: 1,5." },
    { cell: '<c r="A2"/>', message: "xl/worksheets/sheet1.xml has the cell A2 in row 1." },
    { cell: '<c r="A1"><v>1</v></c><c r="A1"/>', message: /has the cell A1 twice/ },
    { cell: '<c><f t="shared">A2</f></c>', message: "Shared formula is missing its shared index." }
  ])("refuses $cell", async ({ cell, message }) => {
    await expect(read(sheetOf(cell))).rejects.toThrow(message)
  })

  it("marks errors, so that a text that looks like one stays a text", async () => {
    const { cellAt } = await read(
      sheetOf('<c r="A1" t="e"><v>#N/A</v></c><c r="B1" t="str"><v>#N/A</v></c>')
    )
    // Both cells have the same text and kind, so the mark in `custom` is what tells the error from
    // the text. The strict comparison of B1 shows that no mark is set there.
    expect(cellAt(0, 0)).toEqual({
      v: "#N/A",
      t: 1,
      custom: { oskaError: { version: 1, code: "#N/A" } }
    })
    expect(cellAt(0, 1)).toEqual({ v: "#N/A", t: 1 })
  })
})

/**
 * Cells, rows and columns choose among four formats, counted from 0: 0 is plain, 1 has the number
 * format, 2 is bold, and 3 has fill, border and alignment.
 */
const styles = `<numFmts><numFmt numFmtId="164" formatCode="0.0&quot; kg&quot;"/></numFmts>
<fonts><font><sz val="11"/><color theme="1"/><name val="Calibri"/></font><font><b/><sz val="11"/><color theme="1"/><name val="Calibri"/></font></fonts>
<fills><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="solid"><fgColor theme="4" tint="0.5"/></patternFill></fill></fills>
<borders><border/><border><left style="thick"><color rgb="FF00FF00"/></left><right/></border></borders>
<cellXfs><xf/><xf numFmtId="164"/><xf fontId="1"/><xf fillId="1" borderId="1"><alignment horizontal="right" indent="1" wrapText="1" textRotation="135"/></xf></cellXfs>`

describe("styles", () => {
  it("come from the cell's format alone, whatever its column and row have", async () => {
    // Columns B and C are bold and row 2 has format 3. B1 names no format, so it has format 0 and
    // not its column's, and A2 has format 1 in a row with another.
    const xml = `<cols><col min="2" max="3" width="10" style="2"/></cols><sheetData>${row(
      '<c r="A1" s="1"><v>1</v></c><c r="B1"><v>1</v></c><c r="C1" s="2"><v>1</v></c>'
    )}${row('<c r="A2" s="1"/>', 'r="2" s="3" customFormat="1" ht="30" customHeight="1"')}</sheetData>`
    const { data, workbookData, styleAt, cellAt } = await read({ sheets: [{ xml }], styles })
    const styleOf = (record: { s?: unknown } | undefined) =>
      workbookData.styles[record?.s as string]
    expect(styleOf({ s: data.defaultStyle })).toEqual({
      ff: "Calibri",
      fs: 11,
      cl: { rgb: "#000000" }
    })
    // The two columns of one `col` element get equal entries. A width of 10 characters comes to 70
    // pixels.
    expect(data.columnData).toEqual({ 1: data.columnData[2], 2: { w: 70, s: expect.anything() } })
    expect(styleOf(data.columnData[1])).toEqual({ bl: 1 })
    expect(styleAt(0, 0)).toEqual({ n: { pattern: '0.0" kg"' } })
    // B1 is plain in a bold column. Bold has to be switched off explicitly, or the column's style
    // would show through.
    expect(styleAt(0, 1)).toEqual({ bl: 0 })
    // C1 has the same format as its column, so both share one style key.
    expect(cellAt(0, 2)?.s).toBe(data.columnData[2]?.s)

    // Heights are points in the file and pixels here: 30 × 4/3 = 40. The custom height also turns
    // the automatic one off.
    expect(data.rowData[1]).toMatchObject({ h: 40, ia: 0 })
    // A text rotation above 90 means downwards, by what exceeds 90: 135 gives 45 degrees. The
    // indent goes to the right, the side that the text is aligned to, and raises the padding there
    // from 2 to 11. Tint 0.5 takes the theme colour halfway to white in lightness.
    expect(styleOf(data.rowData[1])).toEqual({
      bl: 0,
      bg: { rgb: "#A2B8E2" },
      bd: { l: { s: 13, cl: { rgb: "#00FF00" } } },
      ht: 3,
      tb: 3,
      tr: { a: 45 },
      pd: { t: 0, r: 11, b: 2, l: 2 }
    })
    // A2 has format 1, which lacks the fill, border, alignment and rotation of its row. Each of
    // them is therefore set back by a value that shows nothing, such as the transparent
    // background, since leaving them out would let the row's style through.
    expect(styleAt(1, 0)).toEqual({
      n: { pattern: '0.0" kg"' },
      bg: { rgb: "transparent" },
      bd: { t: { s: 0, cl: { rgb: "#000000" } } },
      ht: 0,
      tb: 0,
      tr: { a: 0 },
      pd: { t: 0, r: 2, b: 2, l: 2 }
    })
  })

  it("within a text are those of its runs, or of the cell", async () => {
    const { cellAt } = await read({
      ...sheetOf('<c r="A1" s="2" t="s"><v>0</v></c>'),
      styles,
      sharedStrings:
        '<si><r><t>bold\n</t></r><r><rPr><i/><sz val="8"/><vertAlign val="superscript"/></rPr><t>2</t></r></si>'
    })
    // The line break becomes `\r` in the stream, and `\r\n` ends it. That puts the paragraph ends
    // at 4 and 6, and the superscript 2 at 5, so its run goes from 5 up to but not including 6.
    // The first run has no properties and stays bold like the cell; the second has some without
    // bold, so it gets `bl: 0`. The plain value in `v` keeps its `\n`.
    expect(cellAt(0, 0)).toMatchObject({
      v: "bold\n2",
      p: {
        documentStyle: { textStyle: { ff: "Calibri", fs: 11, bl: 1 } },
        body: {
          dataStream: "bold\r2\r\n",
          textRuns: [{ st: 5, ed: 6, ts: { bl: 0, it: 1, fs: 8, va: 3 } }],
          paragraphs: [{ startIndex: 4 }, { startIndex: 6 }]
        }
      }
    })
  })
})

describe("formulas", () => {
  it("are shared by their first cell, and left out where it never comes", async () => {
    const { cellAt } = await read(
      sheetOf(
        '<c r="A1"><f t="shared" si="0" ref="A1:B1">_xlfn.DAYS(A2,A3)</f><v>1</v></c><c r="B1"><f t="shared" si="0"/><v>2</v></c><c r="C1"><f t="shared" si="7"/><v>3</v></c><c r="D1"><f t="shared" si="0">A9</f></c><c r="E1"><f t="shared" si="0"/></c>'
      )
    )
    // The first cell keeps both the formula, without the file's prefix, and the index by which
    // others find it.
    expect(cellAt(0, 0)).toEqual({ v: 1, t: 2, f: "=DAYS(A2,A3)", si: "0" })
    expect(cellAt(0, 1)).toEqual({ v: 2, t: 2, si: "0" })
    // No cell gives the formula for index 7, so C1 keeps its result and loses the reference.
    expect(cellAt(0, 2)).toEqual({ v: 3, t: 2 })
    expect(cellAt(0, 3)).toMatchObject({ f: "=A9" })
    // D1 uses index 0 again for another formula. It gets a new index, and E1, which comes after
    // it, follows D1 and not A1. Had the index stayed 0, E1 would have been tied to the formula of
    // A1.
    expect(cellAt(0, 4)).toEqual({ si: cellAt(0, 3)?.si })
    expect(cellAt(0, 4)?.si).not.toBe("0")
  })

  // The `cm="1"` of a cell counts from 1 and leads to the first block of `cellMetadata`. There
  // `t="1"` names the first type, counted from 1, and `v="0"` the first future block, counted from
  // 0, which says that the array is dynamic.
  const metadata =
    '<metadata xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main" xmlns:x="a"><metadataTypes><metadataType name="XLDAPR"/></metadataTypes><futureMetadata name="XLDAPR"><bk><x:dynamicArrayProperties fDynamic="1"/></bk></futureMetadata><cellMetadata><bk><rc t="1" v="0"/></bk></cellMetadata></metadata>'
  const links = writeRelationships([
    ["worksheets/sheet1.xml", "worksheet"],
    ["metadata.xml", "sheetMetadata"]
  ])
  // Three kinds of array formula: A1 is dynamic and fills B1, C1 covers just itself, and D1 has
  // the fixed range D1:E1 without the mark for dynamic ones.
  const arrays = {
    ...sheetOf(
      '<c r="A1" cm="1"><f t="array" ref="A1:B1">_xlfn._xlws.SORT(A3:B3)</f><v>1</v></c><c r="B1"><v>2</v></c><c r="C1"><f t="array" ref="C1">SUM(A3:B3*2)</f><v>3</v></c><c r="D1"><f t="array" ref="D1:E1">A3:B3</f><v>4</v></c><c r="E1"><v>5</v></c>'
    ),
    parts: { "xl/metadata.xml": metadata, "xl/_rels/workbook.xml.rels": links }
  }

  it("that fill their neighbours are computed by the grid", async () => {
    const options = { isImplementedFunction: () => true, recordDynamicArrays: true }
    const { cellAt, worksheets, formulaData, data } = await read(arrays, options)
    expect(cellAt(0, 0)).toEqual({ v: 1, t: 2, f: "=SORT(A3:B3)" })
    // The value that A1 put into B1 leaves the sheet's cells, as it would block the formula from
    // filling the place again. It is kept among the spilled cells instead.
    expect(cellAt(0, 1)).toBeUndefined()
    // An array of one cell has no neighbours to fill, so it becomes an ordinary formula.
    expect(cellAt(0, 2)).toMatchObject({ f: "=SUM(A3:B3*2)" })
    expect(cellAt(0, 3)).toEqual({ v: 4, t: 2, f: "=A3:B3", ft: 2, ref: "D1:E1" })
    expect(worksheets[0]!.dynamicArrays["0:0"]?.spilledCells).toEqual({ "0:1": { v: 2, t: 2 } })
    // Values by column: A1 and B1 from the first array, D1 and E1 from the last. Column 2 is
    // absent because the formula in C1 spills into no cell, and such arrays are passed over.
    const filled = { 0: 1, 1: 2, 3: 4, 4: 5 }
    const results = {
      0: Object.fromEntries(Object.entries(filled).map(([column, v]) => [column, { v, t: 2 }]))
    }
    expect(formulaData.arrays?.arrayFormulaCellData).toEqual({ workbook: { [data.id]: results } })
  })

  it("know the tables that they name", async () => {
    // The table has no `headerRowCount`, which means that it has a header. The escape `_x000a_` in
    // the first column's name is a line break, as the title map below shows.
    const table =
      '<table xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main" displayName="Sales" ref="A1:B3" totalsRowCount="1"><tableColumns><tableColumn name="Unit_x000a_price"/><tableColumn name="Total"/></tableColumns></table>'
    const { cellAt, formulaData, data } = await read({
      ...sheetOf('<c r="B1"><f>SUM([Total],[1]Old!A1)</f></c><c r="C1"><f>SUM([2]Old!A1)</f></c>'),
      parts: {
        "xl/tables/table1.xml": table,
        "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([
          ["../tables/table1.xml", "table"]
        ])
      }
    })
    // B1 lies within the table, so `[Total]`, which names no table, gets the name of its own. The
    // bracket of `[1]Old!A1` stands for another file and has to stay as it is.
    expect(cellAt(0, 1)?.f).toBe("=SUM(Sales[Total],[1]Old!A1)")
    expect(cellAt(0, 2)?.f).toBe("=SUM([2]Old!A1)")
    const reference = {
      sheetId: data.id,
      range: { startRow: 0, startColumn: 0, endRow: 2, endColumn: 1 },
      titleMap: new Map([
        ["Unit\nprice", 0],
        ["Total", 1]
      ]),
      showHeader: true,
      showFooter: true
    }
    expect(formulaData.tables).toEqual([{ unitId: "workbook", tableName: "Sales", reference }])
  })

  it("keep the file's results where the grid lacks a function", async () => {
    const options = {
      isImplementedFunction: (name: string) => name !== "SORT",
      recordDynamicArrays: true
    }
    const { cellAt, worksheets, unimplementedFunctions } = await read(arrays, options)
    // Without SORT the grid could not compute A1, so the formula is dropped and both cells keep
    // the file's values. B1 is an ordinary cell again, unlike in the test where the grid fills it.
    expect([cellAt(0, 0), cellAt(0, 1)]).toEqual([
      { v: 1, t: 2 },
      { v: 2, t: 2 }
    ])
    expect(unimplementedFunctions).toEqual(["SORT"])
    expect(worksheets[0]!.cachedDynamicArrays).toMatchObject({
      "0:0": { functions: ["SORT"], refersOutside: false }
    })
    // With no options the outcome for A1 is the same: the value stays and the formula is left out.
    const { cellAt: cellWithoutAnswer } = await read(arrays)
    expect(cellWithoutAnswer(0, 0)).toEqual({ v: 1, t: 2 })
  })
})

/** Of a table in A1:B3, as the grid keeps it. */
async function lookOf(attributes: string, info: string) {
  // The workbook brings one table style of its own, "Own", whose header takes its fill from the
  // first differential format, number 0. Tests choose it, or a built-in one, through `info`.
  const { workbookData } = await read({
    styles:
      '<dxfs><dxf><fill><patternFill><bgColor rgb="FF112233"/></patternFill></fill></dxf></dxfs><tableStyles><tableStyle name="Own"><tableStyleElement type="headerRow" dxfId="0"/></tableStyle></tableStyles>',
    parts: {
      "xl/tables/table1.xml": `<table xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main" displayName="Sales" ref="A1:B3" ${attributes}><tableColumns/><tableStyleInfo ${info}/></table>`,
      "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([["../tables/table1.xml", "table"]])
    }
  })
  const { data } = workbookData.resources!.find(({ name }) => name.includes("RANGE_THEME"))!
  // The resource holds its data as JSON text. A table whose style is unknown adds no look, so this
  // gives `undefined`, but the resource itself must exist, or the line above would throw.
  return JSON.parse(data).rangeThemeStyleMapJson["look-1"]
}

describe("tables", () => {
  it("have the colours of their style", async () => {
    const look = await lookOf("", 'name="TableStyleMedium2" showRowStripes="1" showLastColumn="1"')
    // The header has the accent colour itself and the first stripe a light tint of it. The second
    // stripe stays empty, so the sheet shows there.
    expect(look).toMatchObject({
      headerRowStyle: { bl: 1, cl: { rgb: "#FFFFFF" }, bg: { rgb: "#4472C4" } },
      firstRowStyle: { bg: { rgb: "#DAE3F3" } },
      secondRowStyle: {},
      lastColumnStyle: { bl: 1, bd: { r: { s: 1 } } },
      lastRowStyle: { bd: { b: { s: 1 } } }
    })
  })

  it("without a header begin with their first stripe", async () => {
    const look = await lookOf('headerRowCount="0"', 'name="TableStyleMedium2" showRowStripes="1"')
    // With `headerRowCount="0"` the coloured stripe moves from `firstRowStyle` to
    // `secondRowStyle`.
    expect(look.secondRowStyle).toEqual({ bg: { rgb: "#DAE3F3" } })
    expect(look.headerRowStyle).not.toHaveProperty("bg")
  })

  it("may have a style of the workbook, or one that nobody knows", async () => {
    expect(await lookOf("", 'name="Own"')).toMatchObject({
      headerRowStyle: { bg: { rgb: "#112233" } }
    })
    // The built-in dark styles end at 11, so this name belongs to neither the format nor the
    // workbook.
    expect(await lookOf("", 'name="TableStyleDark12"')).toBeUndefined()
  })
})

it("opens a workbook as its author left it", async () => {
  // Of the two views the first counts: the zoom becomes 0.8, not 2. It is scrolled to A3 and
  // freezes two rows and one column, so rows 3 and 4 are the frozen ones.
  const view =
    '<sheetViews><sheetView zoomScale="80" showGridLines="0" rightToLeft="1" topLeftCell="A3"><pane xSplit="1" ySplit="2" topLeftCell="B9" state="frozen"/></sheetView><sheetView zoomScale="200"/></sheetViews>'
  const { workbookData, worksheets, activeSheetId, metrics } = await read({
    sheets: [
      {
        name: "Sums &amp; more",
        xml: `<sheetPr><tabColor rgb="FF112233"/></sheetPr>${view}<sheetFormatPr defaultRowHeight="30" zeroHeight="1"/><cols><col min="2" max="16384" hidden="1"/></cols><sheetData>${row('<c r="C1"><v>1</v></c>')}${row("", 'r="2" ht="15"')}</sheetData><mergeCells><mergeCell ref="A1:B2"/><mergeCell ref="B2:C3"/></mergeCells>`
      },
      { name: "Away", attributes: 'state="veryHidden"' }
    ],
    workbookXml:
      '<workbookPr date1904="1"/><bookViews><workbookView activeTab="1"/></bookViews><definedNames><definedName name="Rate">0.2</definedName><definedName name="Range" localSheetId="1">Away!$A$1:$B$2</definedName><definedName name="_xlnm.Print_Area" localSheetId="0">Away!$A$1</definedName></definedNames><calcPr iterate="1" iterateCount="7"/>'
  })
  const [first, second] = workbookData.sheetOrder
  expect(workbookData).toMatchObject({
    name: "Book",
    dateSystem: "date1904",
    calculationSettings: { iterativeCalculation: true, maxIterations: 7 }
  })
  // The scrollable part starts at row 2 + 2 = 4 and column 0 + 1 = 1, counted from 0; the pane's
  // own B9 doesn't matter. With `zeroHeight`, rows that the file doesn't list are hidden, such as
  // the one at 2. The second merge shares B2 with the first and is dropped.
  expect(workbookData.sheets[first!]).toMatchObject({
    name: "Sums & more",
    tabColor: "#112233",
    zoomRatio: 0.8,
    showGridlines: 0,
    rightToLeft: 1,
    freeze: { xSplit: 1, ySplit: 2, startRow: 4, startColumn: 1 },
    defaultRowHeight: 40,
    rowData: { 1: { h: 20 }, 2: { hd: 1 } },
    mergeData: [{ startRow: 0, startColumn: 0, endRow: 1, endColumn: 1 }]
  })
  // The hidden columns reach to 16,384 in the file, but 39 entries are made rather than one for
  // each.
  expect(Object.keys(workbookData.sheets[first!]!.columnData!)).toHaveLength(39)
  expect(workbookData.sheets[second!]).toMatchObject({ name: "Away", hidden: 2 })
  // `activeTab` counts from 0, so 1 is the second sheet, even though it is hidden.
  expect(activeSheetId).toBe(second)
  const [names] = workbookData.resources!
  expect(names!.name).toBe("SHEET_DEFINED_NAME_PLUGIN")
  // The array must match in length too, which shows that the print area is left out. A constant
  // gets an equals sign and a plain range doesn't. The sheet's place, 1, has become its id.
  expect(Object.values(JSON.parse(names!.data) as object)).toMatchObject([
    { name: "Rate", formulaOrRefString: "=0.2", localSheetId: "AllDefaultWorkbook" },
    { name: "Range", formulaOrRefString: "Away!$A$1:$B$2", localSheetId: second }
  ])
  expect(metrics).toMatchObject({ sheetCount: 2, totalNonEmptyCells: 1, totalMergeRanges: 1 })
  // The sheet uses two rows, and still gets 200.
  expect(worksheets[0]!.data.rowCount).toBe(200)
})

it("knows the locked cells of a protected sheet", async () => {
  // Row 2 and column F are unlocked by format 1, but B2 and F3 are there without a format, so they
  // have format 0, which is locked as cells are by default.
  const cells = `<row r="2" s="1" customFormat="1"><c r="A2" s="1"/><c r="B2"/></row><row r="3"><c r="C3" s="1"/><c r="D3" s="1"/><c r="F3"/></row>`
  // The first protected range has no password, so its cells count as unlocked. The second has a
  // hash, and A10 stays locked.
  const xml = `<cols><col min="6" max="6" style="1"/></cols><sheetData>${cells}</sheetData><sheetProtection sheet="1"/><protectedRanges><protectedRange sqref="A9:B9 A11" name="Own"/><protectedRange sqref="A10" name="Others" hashValue="x"/></protectedRanges>`
  const styles = '<cellXfs><xf/><xf><protection locked="0"/></xf></cellXfs>'
  const { worksheets } = await read({ styles, sheets: [{ xml }, { xml: "<sheetData/>" }] })
  const areLocked = (places: string): readonly boolean[] =>
    places.split(" ").map((place) => {
      return hasLockedCells(parseRangeReference(place)!, {
        locks: worksheets[0]!.locks!,
        merges: []
      })
    })
  // One locked cell is enough for a whole range, as in A1:F9 and A:A.
  expect(areLocked("A1 B2 F3 E3 A10 A1:F9 A:A")).not.toContain(false)
  // C2 and F1 aren't in the file, so they take the format of their row and column.
  expect(areLocked("A2 C2 C3:D3 F1 F1:F2 A9:B9 A11")).not.toContain(true)
  expect(worksheets[1]!.locks).toBeUndefined()
})
