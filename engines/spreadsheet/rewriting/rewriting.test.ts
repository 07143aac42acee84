/*
 * Checks edits all the way from a workbook made in memory to the parts of the saved file. Most
 * tests open it as an `EditedWorkbook`, change the state of the grid by hand, describe the touched
 * places as changes and compare the XML that `rewriteUniverEdits` writes. State and changes are
 * separate on purpose: the changes say where to look, and the state says what is there now. Some
 * tests open the result again, where the look of a cell matters more than its XML, and others
 * expect a refusal with a certain code.
 */
import { strFromU8, unzipSync, zipSync } from "fflate"
import { describe, expect, it } from "vitest"
import { parseRangeReference } from "../base/cellReference.ts"
import { NO, YES } from "../base/univerValues.ts"
import type { SpreadsheetWorkbookChange } from "../changes/SpreadsheetWorkbookChange.ts"
import { EditedWorkbook, readPreview } from "../fixtures/EditedWorkbook.ts"
import {
  type WorkbookOptions,
  writeRelationships,
  writeWorkbook
} from "../fixtures/writeWorkbook.ts"
import { createUniverPatchSnapshot } from "../patching/createUniverPatchSnapshot.ts"
import { createDynamicArrayMetadataPart } from "./DynamicArrayMetadata.ts"
import { rewriteUniverEdits } from "./rewriteUniverEdits.ts"

/**
 * Format 0 is plain and format 1 shows `0.000`. With one font, two fills and two formats here, the
 * first ones added get the indexes 1, 2 and 2.
 */
const STYLES = `<numFmts count="1"><numFmt numFmtId="164" formatCode="0.000"/></numFmts><fonts count="1"><font><sz val="11"/><name val="Calibri"/><family val="2"/><scheme val="minor"/></font></fonts><fills count="2"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill></fills><borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders><cellXfs count="2"><xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/><xf numFmtId="164" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/></cellXfs><cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles>`

/**
 * Names a rectangle counted from 0: `cells(0, 0, 4, 3)` is A1:C4. Its contents are left undefined,
 * since what gets written is taken from the state of the grid.
 */
const cells = (startRow: number, startColumn: number, rows = 1, columns = 1) => ({
  sheetName: "Sheet1",
  startRow,
  startColumn,
  cells: Array.from({ length: rows }, () => Array.from({ length: columns }, () => undefined))
})

/** Gives the text of a part after the edits. */
async function rewrite(
  options: WorkbookOptions,
  edit: (workbook: EditedWorkbook) => void,
  changes: readonly SpreadsheetWorkbookChange[]
) {
  // The same bytes are opened as the grid and handed to the rewriter, as a save needs both to
  // agree.
  const source = writeWorkbook(options)
  const workbook = await EditedWorkbook.open(source)
  edit(workbook)
  const written = await rewriteUniverEdits(source, createUniverPatchSnapshot(workbook, changes))
  const parts = unzipSync(written)
  return {
    source: unzipSync(source),
    parts,
    written,
    // `sheet` below it is the first sheet without its opening tag, so that expectations needn't
    // repeat the namespaces.
    textOf: (path: string) => strFromU8(parts[path]!),
    sheet: strFromU8(parts["xl/worksheets/sheet1.xml"]!).replace(/^<worksheet[^>]*>/, "")
  }
}

/**
 * One range for each reference, so "A1:A10 F7" gives two.
 */
const cellsOf = (references: string) =>
  references.split(" ").map((reference) => parseRangeReference(reference)!)

const inSheet = (xml: string): WorkbookOptions => ({ sheets: [{ xml }], styles: STYLES })

/** Of a sheet with a formula that fills its neighbours. */
const inArray: WorkbookOptions = {
  sheets: [
    {
      xml: `<sheetData><row r="1"><c r="A1" cm="1"><f t="array" ref="A1:A3">_xlfn.UNIQUE(C1:C3)</f><v>1</v></c></row><row r="2"><c r="A2"><v>2</v></c></row><row r="3"><c r="A3"><v>3</v></c></row></sheetData>`
    }
  ],
  parts: {
    "xl/metadata.xml": createDynamicArrayMetadataPart(
      "http://schemas.openxmlformats.org/spreadsheetml/2006/main"
    ),
    "xl/_rels/workbook.xml.rels": writeRelationships([
      ["worksheets/sheet1.xml", "worksheet"],
      ["metadata.xml", "sheetMetadata"]
    ])
  }
}

/**
 * A table on A1:B2 with the heads Unit and Total and a formula in A2. `column` changes the name in
 * the table part alone, while the cell B1 still says Total.
 */
const inTable = (formula: string, column = "Total"): WorkbookOptions => ({
  sheets: [
    {
      xml: `<sheetData><row r="1"><c r="A1" t="str"><v>Unit</v></c><c r="B1" t="str"><v>Total</v></c></row><row r="2"><c r="A2"><f>${formula}</f></c></row></sheetData>`
    }
  ],
  parts: {
    "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([["../tables/table1.xml", "table"]]),
    "xl/tables/table1.xml": `<table displayName="Sales" ref="A1:B2"><tableColumns count="2"><tableColumn id="1" name="Unit"/><tableColumn id="2" name="${column}"/></tableColumns></table>`
  }
})
/** In which a note on a cell in column B is shown. */
const boxOf = (row: number): string =>
  `<x:ClientData ObjectType="Note"><x:Anchor>2, 15, 0, 4, 4, 15, 3, 9</x:Anchor><x:Row>${row}</x:Row><x:Column>1</x:Column></x:ClientData>`

/**
 * Writes into B1, the head of the table's second column.
 */
const renameHead = (options: WorkbookOptions, name: string | number) =>
  rewrite(options, (workbook) => workbook.setCell("Sheet1", 0, 1, { v: name }), [
    { type: "set-cell-content", ...cells(0, 1) }
  ])

describe("edits on their way into a file", () => {
  it("changes the cell that was typed into, and nothing else", async () => {
    const { source, parts, sheet } = await rewrite(
      inSheet(
        `<sheetData><row r="1" spans="1:3"><c r="A1" t='s2'/><c r="B1" s="1" t="n"><v>1</v></c><!-- kept --></row></sheetData><x:odd xmlns:x="urn:x"/>`.replace(
          " t='s2'",
          ""
        )
      ),
      (workbook) => {
        // The types are 1 for text, 2 for numbers and 3 for booleans. C1 and A4 don't exist in the
        // file, so a cell and a row have to be added.
        workbook.setCell("Sheet1", 0, 1, { v: 2.5, t: 2 })
        workbook.setCell("Sheet1", 0, 2, { v: " a<b", t: 1 })
        workbook.setCell("Sheet1", 3, 0, { v: 1, t: 3 })
      },
      [{ type: "set-cell-content", ...cells(0, 0, 4, 3) }]
    )
    // The comment and the unknown element stay. The edited row loses its `spans`, the number its
    // needless `t="n"`, and the text with a leading space gets `xml:space`.
    expect(sheet).toBe(
      `<sheetData><row r="1"><c r="A1"/><c r="B1" s="1"><v>2.5</v></c><!-- kept --><c r="C1" t="inlineStr"><is><t xml:space="preserve"> a&lt;b</t></is></c></row><row r="4"><c r="A4" t="b"><v>1</v></c></row></sheetData><x:odd xmlns:x="urn:x"/></worksheet>`
    )
    const changed = Object.keys(parts).filter(
      (path) => String(parts[path]) !== String(source[path])
    )
    // The workbook part changes as well, because new contents ask for a full calculation on load.
    expect(changed).toEqual(["xl/workbook.xml", "xl/worksheets/sheet1.xml"])
  })

  it("gives a cell a look of its own, made of the one that it had", async () => {
    const { sheet, textOf, written } = await rewrite(
      inSheet(`<sheetData><row r="1"><c r="A1" s="1"><v>1</v></c></row></sheetData>`),
      (workbook) => {
        // A1 had format 1 and B1 none, so the same bold leads to two new formats, 2 and 3.
        workbook.setStyle("Sheet1", 0, 0, { bl: 1, ff: "Georgia", bg: { rgb: "#ffee00" } })
        workbook.setStyle("Sheet1", 0, 1, { bl: 1 })
      },
      [{ type: "set-cell-style", ...cells(0, 0, 1, 2) }]
    )
    expect(sheet).toContain(`<c r="A1" s="2"><v>1</v></c><c r="B1" s="3"/>`)
    const styles = textOf("xl/styles.xml")
    // Georgia goes without the family and scheme of the font that it was made from. The bold font
    // for B1 changes no name and keeps both.
    expect(styles).toContain(
      `<font><b/><sz val="11"/><name val="Georgia"/></font><font><b/><sz val="11"/><name val="Calibri"/><family val="2"/><scheme val="minor"/></font></fonts>`
    )
    expect(styles).toContain(`<cellXfs count="4">`)
    // Number format 164 comes from the old format of A1, while font 1 and fill 2 are the first
    // ones added to their lists.
    expect(styles).toContain(
      `<xf numFmtId="164" fontId="1" fillId="2" borderId="0" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1"/>`
    )
    // Reads the saved file again, so that the indexes are also proved to lead to the right look.
    const { workbookData } = await readPreview(written)
    const [first] = Object.values(workbookData.sheets)
    expect(workbookData.styles[first!.cellData![0]![0]!.s as string]).toMatchObject({
      ff: "Georgia",
      bl: 1,
      n: { pattern: "0.000" }
    })
  })

  it("gives no cell a look by adding the font that its format names and the file lacks", async () => {
    // Format 1 now names font 1, but the list ends at 0.
    const styles = STYLES.replace(`numFmtId="164" fontId="0"`, `numFmtId="164" fontId="1"`)
    const cell = `<sheetData><row r="1"><c r="A1" s="1"><v>1</v></c></row></sheetData>`
    const { textOf } = await rewrite(
      { sheets: [{ xml: cell }], styles },
      (workbook) => workbook.setStyle("Sheet1", 0, 1, { bl: 1 }),
      [{ type: "set-cell-style", ...cells(0, 1) }]
    )
    // The bold font must not land on index 1, or A1 would turn bold without an edit. It gets 2
    // instead.
    expect(textOf("xl/styles.xml")).toContain(`<xf numFmtId="0" fontId="2"`)
  })

  it("adds formats to a list that stands last in the styles part", async () => {
    const { textOf } = await rewrite(
      { sheets: [{}], styles: "<cellXfs><xf/></cellXfs>" },
      (workbook) => workbook.setStyle("Sheet1", 0, 0, { bl: 1 }),
      [{ type: "set-cell-style", ...cells(0, 0) }]
    )
    // The list of formats must still be the last thing before the end tag, though the new format
    // also needs a font.
    expect(textOf("xl/styles.xml")).toMatch(
      /<cellXfs count="2"><xf\/><xf [^<]*><\/cellXfs><\/styleSheet>$/
    )
  })

  it("lets cells that shared a formula keep it when the first one gets another", async () => {
    const { sheet } = await rewrite(
      inSheet(
        `<sheetData><row r="1"><c r="A1"><v>1</v></c><c r="B1"><f t="shared" ref="B1:B3" si="0">A1*2</f><v>2</v></c></row><row r="2"><c r="B2"><f t="shared" si="0"/><v>0</v></c></row><row r="3"><c r="B3"><f t="shared" si="0"/><v>0</v></c></row></sheetData>`
      ),
      (workbook) => {
        // B1 holds the text that B2 and B3 share. Replacing it by 7 would leave them without a
        // formula.
        workbook.setCell("Sheet1", 0, 1, { v: 7, t: 2 })
        workbook.setCell("Sheet1", 2, 1, { f: "=A3*2", v: 8, t: 2 })
      },
      [
        { type: "set-cell-content", ...cells(0, 1) },
        { type: "set-cell-content", ...cells(2, 1) }
      ]
    )
    expect(sheet).toContain(`<c r="B1"><v>7</v></c>`)
    // Nobody edited B2, yet it has to get a text of its own: `A1*2` moved down by one row.
    expect(sheet).toContain(`<c r="B2"><f>A2*2</f><v>0</v></c>`)
    expect(sheet).toContain(`<c r="B3"><f>A3*2</f><v>8</v></c>`)
  })

  it("takes sizes back that the grid no longer names, for they are the usual ones", async () => {
    const { sheet } = await rewrite(
      inSheet(
        `<sheetFormatPr defaultRowHeight="15"/><cols><col min="1" max="1" width="30" customWidth="1"/></cols><sheetData><row r="1" ht="60" customHeight="1"/></sheetData>`
      ),
      (workbook) => {
        // The grid forgets the sizes, so the state holds no width for the column and no height for
        // the row. The changes still name both places.
        workbook.sheet("Sheet1").columnData = {}
        workbook.sheet("Sheet1").rowData = { 0: { ia: NO } }
      },
      [
        { type: "set-column-width", sheetName: "Sheet1", column: 0, widthPixels: 64 },
        { type: "set-row-height", sheetName: "Sheet1", row: 0, heightPixels: 20 }
      ]
    )
    // The old width of 30 must give way to the usual one, which is written out instead of dropping
    // the element.
    expect(sheet).toMatch(/<col min="1" max="1" width="9[.\d]*" customWidth="1"\/>/)
    // The sheet's default height of 15 replaces 60.
    expect(sheet).toContain(`<row r="1" ht="15" customHeight="1"/>`)
  })

  it("writes a number without a format of its own as the grid does, whatever its column says", async () => {
    const { written } = await rewrite(
      inSheet(
        `<cols><col min="1" max="1" style="1"/></cols><sheetData><row r="1"><c r="A1" s="1"><v>1</v></c></row></sheetData>`
      ),
      (workbook) => {
        // A1 and A2 become cells without a style, while A3 is named by a change but has no cell at
        // all.
        const { cellData } = workbook.sheet("Sheet1") as { cellData: Record<number, object> }
        cellData[0] = { 0: { v: 1, t: 2 } }
        cellData[1] = { 0: { v: 2, t: 2 } }
      },
      [
        { type: "set-cell-style", ...cells(0, 0, 3) },
        { type: "set-cell-content", ...cells(1, 0) }
      ]
    )
    const saved = await EditedWorkbook.open(written)
    const patterns = [0, 1, 2].map((row) => saved.getShownStyle("Sheet1", row, 0).n?.pattern)
    // The column shows `0.000`, so the first two need a format that says General outright. Without
    // a cell, A3 goes on taking the column's pattern.
    expect(patterns).toEqual(["General", "General", "0.000"])
  })

  it.each([
    { when: "taken away", changes: [] },
    { when: "moved from", changes: [{ type: "set-cell-style", ...cells(0, 0, 1, 2) }] as const }
  ])("leaves nothing of a merge where it was $when", async ({ changes }) => {
    // Format 1 has a yellow fill and an indent, which makes any rest of the old merge show.
    const styles = `<fills><fill/><fill/><fill><patternFill patternType="solid"><fgColor rgb="FFFFFF00"/></patternFill></fill></fills><cellXfs><xf/><xf fillId="2"><alignment horizontal="left" indent="2"/></xf></cellXfs>`
    const xml = `<sheetData><row r="1"><c r="A1" s="1"><v>1</v></c><c r="B1" s="1"/></row></sheetData><mergeCells><mergeCell ref="A1:B1"/></mergeCells>`
    // Both cases leave the grid without cells and merges. They differ in whether a change of style
    // names the two cells as well, and the outcome must be the same.
    const { written } = await rewrite(
      { sheets: [{ xml }], styles },
      (workbook) => Object.assign(workbook.sheet("Sheet1"), { cellData: {}, mergeData: [] }),
      [
        ...changes,
        {
          type: "remove-merged-cells",
          sheetName: "Sheet1",
          ranges: [{ startRow: 0, startColumn: 0, endRow: 0, endColumn: 1 }]
        }
      ]
    )
    const saved = await EditedWorkbook.open(written)
    const plain = { ff: "Calibri", fs: 11 }
    // Neither the fill nor the alignment may remain, on the first cell or on the covered one.
    expect([0, 1].map((column) => saved.getShownStyle("Sheet1", 0, column))).toEqual([plain, plain])
  })

  it("writes sizes, hidden rows and columns, merges and grid lines", async () => {
    const { sheet } = await rewrite(
      inSheet(
        `<cols><col min="1" max="5" width="20" customWidth="1"/></cols><sheetData/><mergeCells count="1"><mergeCell ref="A1:B1"/></mergeCells><pageMargins left="1" right="1" top="1" bottom="1" header="1" footer="1"/>`
      ),
      (workbook) => {
        const sheet = workbook.sheet("Sheet1")
        // The column lies inside a stretch of five, which has to be split into 1 to 2, 3, and 4 to
        // 5.
        sheet.columnData[2] = { w: 70, hd: YES }
        sheet.rowData[4] = { h: 40, ia: NO }
        // The change below has an empty list of ranges, so the merge that gets written must come
        // from this state.
        sheet.mergeData = [{ startRow: 2, startColumn: 0, endRow: 3, endColumn: 1 }]
        sheet.showGridlines = NO
      },
      [
        { type: "set-column-width", sheetName: "Sheet1", column: 2, widthPixels: 70 },
        { type: "set-row-height", sheetName: "Sheet1", row: 4, heightPixels: 40 },
        { type: "add-merged-cells", sheetName: "Sheet1", ranges: [] },
        { type: "set-sheet-gridlines", sheetName: "Sheet1", showGridlines: false }
      ]
    )
    // 70 pixels become a width of 10 and 40 pixels a height of 30. The view settings are new and
    // must stand before the columns, as the format prescribes an order of elements.
    expect(sheet).toBe(
      `<sheetViews><sheetView showGridLines="0" workbookViewId="0"/></sheetViews><cols><col min="1" max="2" width="20" customWidth="1"/><col min="3" max="3" width="10" customWidth="1" hidden="1"/><col min="4" max="5" width="20" customWidth="1"/></cols><sheetData><row r="5" ht="30" customHeight="1"></row></sheetData><mergeCells count="1"><mergeCell ref="A3:B4"/></mergeCells><pageMargins left="1" right="1" top="1" bottom="1" header="1" footer="1"/></worksheet>`
    )
  })

  it("writes into a sheet that never had a cell", async () => {
    const { sheet } = await rewrite(
      inSheet(`<sheetFormatPr defaultRowHeight="15"/><mergeCells/>`),
      (workbook) => workbook.setCell("Sheet1", 1, 0, { v: 5, t: 2 }),
      [{ type: "set-cell-content", ...cells(1, 0) }]
    )
    // Cells have their place behind the format settings and before the merges, so the new
    // `sheetData` goes between them.
    expect(sheet).toBe(
      `<sheetFormatPr defaultRowHeight="15"/><sheetData><row r="2"><c r="A2"><v>5</v></c></row></sheetData><mergeCells/></worksheet>`
    )
  })

  it("lets a formula fill nobody else's cell, also before the grid has noticed", async () => {
    const { sheet } = await rewrite(
      inSheet("<sheetData/>"),
      (workbook) => {
        workbook.fillDown("Sheet1", "=UNIQUE(B1:B9)", [1, 2, 3])
        // A2 gets a formula of its own right after the fill, so the values 1, 2, 3 no longer
        // describe what the first formula may cover.
        workbook.setCell("Sheet1", 1, 0, { f: "=B1", v: 7, t: 2 })
      },
      [{ type: "set-cell-content", ...cells(0, 0, 3) }]
    )
    // The range shrinks to A1. With A1:A3 it would claim the cell that now holds `=B1`.
    expect(sheet).toContain(`<f t="array" ref="A1">`)
    expect(sheet).toContain(`<c r="A2"><f>B1</f><v>7</v></c>`)
  })

  it("marks a formula that fills its neighbours", async () => {
    const { sheet, textOf } = await rewrite(
      inSheet("<sheetData/>"),
      (workbook) => workbook.setCell("Sheet1", 0, 0, { f: "=UNIQUE(B1:B9)", v: 1, t: 2 }),
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    // `cm="1"` points at the metadata for dynamic arrays, and the function carries the prefix that
    // the file format wants for newer ones.
    expect(sheet).toContain(
      `<c r="A1" cm="1"><f t="array" ref="A1">_xlfn.UNIQUE(B1:B9)</f><v>1</v></c>`
    )
    // The source had no such part, so both the part and its relationship must have been added.
    expect(textOf("xl/metadata.xml")).toContain('fDynamic="1"')
    expect(textOf("xl/_rels/workbook.xml.rels")).toContain('Target="metadata.xml"')
  })

  it("lets the neighbours of a formula be that found no room", async () => {
    const source = writeWorkbook(inSheet("<sheetData/>"))
    const workbook = await EditedWorkbook.open(source)
    // The formula comes to three cells, but the grid reports that it found no room.
    workbook.setCell("Sheet1", 0, 0, { f: "=B1:B3*2", v: "#SPILL!" })
    const snapshot = createUniverPatchSnapshot(workbook, [
      { type: "set-cell-content", ...cells(0, 0) }
    ])
    const sheet = snapshot.worksheets["Sheet1"]!
    // The snapshot is given a range of A1:A3 by hand, as if the grid still claimed the neighbours.
    // The file must say A1 all the same.
    const arrayFormulas = [
      { startRow: 0, startColumn: 0, endRow: 2, endColumn: 0, formula: "=B1:B3*2" }
    ]
    const written = await rewriteUniverEdits(source, {
      ...snapshot,
      worksheets: { Sheet1: { ...sheet, arrayFormulas } }
    })
    expect(strFromU8(unzipSync(written)["xl/worksheets/sheet1.xml"]!)).toContain('ref="A1"')
  })

  it.each([
    ["another value", 0, `<c r="A1"><v>7</v></c>`, `<c r="A2"/>`],
    [
      "no room",
      1,
      `<c r="A1" cm="1" t="e"><f t="array" ref="A1">_xlfn.UNIQUE(C1:C3)</f><v>#VALUE!</v></c>`,
      `<c r="A2"><v>7</v></c>`
    ]
  ])(
    "leaves nothing of a formula in its neighbours when it gets %s",
    async (_, row, one, other) => {
      // Row 0 overwrites the formula itself. Row 1 puts a 7 in the way of its results, so the
      // formula stays but is stored with an error and a range of one cell.
      const { sheet } = await rewrite(
        inArray,
        (workbook) => workbook.setCell("Sheet1", row, 0, { v: 7, t: 2 }),
        [{ type: "set-cell-content", ...cells(row, 0) }]
      )
      expect(sheet).toContain(one)
      expect(sheet).toContain(other)
      // A3 held a result of the old range in both cases and must be emptied, though no change
      // names it.
      expect(sheet).toContain(`<c r="A3"/>`)
    }
  )

  it.each([
    ["as many", [1, "x", 3], "A1:A3"],
    ["more", [1, 2, 3, "x"], "A1:A4"],
    ["fewer", [1, 5], "A1:A2"],
    ["one", [4], "A1"]
  ])("writes all that a formula comes to: %s", async (_, values, range) => {
    // The change names just A1. The cells below must follow because the formula fills them.
    const { sheet } = await rewrite(
      inArray,
      (workbook) => workbook.fillDown("Sheet1", "=UNIQUE(C1:C3)", values),
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    expect(sheet).toContain(`<f t="array" ref="${range}">_xlfn.UNIQUE(C1:C3)</f>`)
    // Picks every cell that has a value, so a result left over from the old range A1:A3 would show
    // up in the comparison.
    const written = sheet.matchAll(/<c r="(\w+)"([^>/]*)>(?:<f.*?<\/f>)?<v>(.*?)<\/v>/g)
    // Only the first cell carries the mark of a dynamic array, and texts among the results are
    // typed as `str`.
    expect(Array.from(written, ([, place, look, value]) => [place, look, value])).toEqual(
      values.map((value, row) => [
        `A${row + 1}`,
        row === 0 ? ' cm="1"' : value === "x" ? ' t="str"' : "",
        String(value)
      ])
    )
  })

  it("writes links as the grid draws them", async () => {
    // The bold run ends before its end index: 0 to 5 covers "At ex". The link includes its end
    // index: 3 to 13 covers "example.org".
    const body = {
      dataStream: "At example.org\r\n",
      textRuns: [{ st: 0, ed: 5, ts: { bl: YES } }],
      customRanges: [{ startIndex: 3, endIndex: 13, rangeId: "1", rangeType: 0 }]
    }
    const { sheet } = await rewrite(
      inSheet("<sheetData/>"),
      (workbook) => workbook.setCell("Sheet1", 0, 0, { p: { body } }),
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    const link = `<color rgb="FF1C64F2"/><u/>`
    // The two overlap, so the text is cut at 3 and at 5: bold alone, bold with the look of a link,
    // and that look alone.
    expect(sheet).toContain(
      `<r><rPr><b/></rPr><t xml:space="preserve">At </t></r><r><rPr><b/>${link}</rPr><t>ex</t></r><r><rPr>${link}</rPr><t>ample.org</t></r>`
    )
  })

  it("finds the places of edits among rows that stay as they are", async () => {
    // Rows 1, 4, 8, 11 and 12 are absent, so edits fall before the first row, into a gap, onto a
    // row and behind the last.
    const rows = [2, 3, 5, 6, 7, 9, 10].map(
      (number) => `<row r="${number}"><c r="A${number}"><v>${number}</v></c></row>`
    )
    const xml = `<sheetData>\n  ${rows.join("\n  ")}</sheetData>`
    const { sheet } = await rewrite(
      inSheet(xml),
      (workbook) => {
        for (const row of [0, 5, 7, 11]) workbook.setCell("Sheet1", row, 0, { v: 0, t: 2 })
      },
      [{ type: "set-cell-content", ...cells(0, 0, 12) }]
    )
    // The expected text is the source with four insertions or replacements. `$&` puts the matched
    // text back behind each new row, and the white space between rows must survive.
    const edited = xml
      .replace('<row r="2">', '<row r="1"><c r="A1"><v>0</v></c></row>$&')
      .replace("<v>6</v>", "<v>0</v>")
      .replace('<row r="9">', '<row r="8"><c r="A8"><v>0</v></c></row>$&')
      .replace("</sheetData>", '<row r="12"><c r="A12"><v>0</v></c></row>$&')
    expect(sheet).toBe(`${edited}</worksheet>`)
  })

  it("finds rows without numbers by their cells", async () => {
    const { sheet } = await rewrite(
      inSheet(
        `<sheetData><row><c r="A2"><v>1</v></c></row><row><c r="A5"><v>1</v></c></row><row><c><v>1</v></c></row></sheetData>`
      ),
      (workbook) => {
        // These are rows 3, 5 and 6 of the sheet.
        for (const row of [2, 4, 5]) workbook.setCell("Sheet1", row, 0, { v: 7, t: 2 })
      },
      [{ type: "set-cell-content", ...cells(2, 0, 4) }]
    )
    // The first two rows are placed by the references of their cells. The last has none and counts
    // as the one after row 5, so it takes the edit for row 6. None of them gets a number added.
    expect(sheet).toContain(
      `<row><c r="A2"><v>1</v></c></row><row r="3"><c r="A3"><v>7</v></c></row><row><c r="A5"><v>7</v></c></row><row><c><v>7</v></c></row>`
    )
  })

  it("gives a workbook without formats all lists that a format names", async () => {
    const { textOf } = await rewrite(
      {},
      (workbook) => workbook.setStyle("Sheet1", 0, 0, { bl: 1 }),
      [{ type: "set-cell-style", ...cells(0, 0) }]
    )
    // A format refers to a font, a fill, a border and a base format, so each list has to exist.
    // Two fonts and two formats mean the plain ones plus the bold ones.
    expect(textOf("xl/styles.xml")).toMatch(
      /<fonts count="2">.*<fills count="2">.*<borders count="1">.*<cellXfs count="2">/
    )
  })

  it("makes no row or column larger than other programs can read", async () => {
    const { sheet } = await rewrite(
      {},
      (workbook) => {
        // Both sizes lie beyond what spreadsheet files allow: 255 characters for a column and
        // 409.5 points for a row. They are cut to those limits, not refused.
        workbook.sheet("Sheet1").columnData[0] = { w: 2500 }
        workbook.sheet("Sheet1").rowData[0] = { h: 900, ia: NO }
      },
      [
        { type: "set-column-width", sheetName: "Sheet1", column: 0, widthPixels: 2500 },
        { type: "set-row-height", sheetName: "Sheet1", row: 0, heightPixels: 900 }
      ]
    )
    expect(sheet).toContain(`width="255"`)
    expect(sheet).toContain(`ht="409.5"`)
  })

  it("shows hidden rows and columns again that had no size", async () => {
    const { sheet, written } = await rewrite(
      inSheet(
        `<sheetFormatPr defaultRowHeight="15" zeroHeight="1"/><cols><col min="2" max="2" width="0" hidden="1" customWidth="1"/></cols><sheetData><row r="1"><c r="A1"><v>1</v></c></row><row r="2" ht="0" hidden="1" customHeight="1"/></sheetData>`
      ),
      (workbook) => {
        const { rowData, columnData } = workbook.sheet("Sheet1")
        // With `zeroHeight`, rows that the file leaves out are hidden, but row 1 is written there
        // and must not count as hidden.
        expect(rowData[0]?.hd).toBeUndefined()
        // Shows rows 2 and 4 again. Row 3 lies within the change too, but the grid says nothing
        // new about it.
        for (const row of [1, 3]) rowData[row] = { ...rowData[row], hd: NO }
        columnData[1] = { ...columnData[1], hd: NO }
      },
      [
        { type: "set-row-visibility", sheetName: "Sheet1", startRow: 1, endRow: 3, visible: true },
        {
          type: "set-column-visibility",
          sheetName: "Sheet1",
          startColumn: 1,
          endColumn: 1,
          visible: true
        }
      ]
    )
    // Dropping `hidden` isn't enough, since a width of 0 would still show nothing.
    expect(sheet).toMatch(/<col min="2" max="2" width="[1-9][^"]*" customWidth="1"\/>/)
    // Row 4 is written although it is empty, because a row that the file leaves out would stay
    // hidden.
    expect(sheet).toContain(`<row r="2"/><row r="4"></row>`)
    const { worksheets } = await readPreview(written)
    const { rowData } = worksheets[0]!.data
    // Row 3 is the only hidden one that remains.
    expect([1, 2, 3].map((row) => rowData[row]?.hd === YES)).toEqual([false, true, false])
  })

  it("merges no cells of a table", async () => {
    // B2:C4 touches the table on A1:B2 in the single cell B2, which is enough for a refusal.
    const range = { startRow: 1, startColumn: 1, endRow: 3, endColumn: 2 }
    const saved = rewrite(
      inTable("1"),
      (workbook) => {
        workbook.sheet("Sheet1").mergeData = [range]
      },
      [{ type: "add-merged-cells", sheetName: "Sheet1", ranges: [range] }]
    )
    await expect(saved).rejects.toMatchObject({ code: "table_merge" })
  })

  it("keeps what formulas came to that the grid can't compute", async () => {
    // The first formula intersects two ranges and the second joins two. The third is an ordinary
    // sum, for comparison.
    const formulas = ["SUM(A1:C3 B2:D4)", "SUM((A1:A2,A4))", "SUM(A1:A3)"]
    const row = formulas.map((formula, at) => `<c r="${"EFG"[at]}1"><f>${formula}</f><v>27</v></c>`)
    const { sheet } = await rewrite(
      inSheet(`<sheetData><row r="1">${row.join("")}</row></sheetData>`),
      (workbook) => {
        for (const [at, formula] of formulas.entries()) {
          // The grid reports the same error for all three, while the file holds 27.
          workbook.setCell("Sheet1", 0, 4 + at, { f: `=${formula}`, v: "#REF!", t: 1 })
        }
        workbook.setCell("Sheet1", 1, 0, { v: 1, t: 2 })
      },
      [{ type: "set-cell-content", ...cells(0, 0, 2, 7) }]
    )
    expect(sheet).toContain("<f>SUM(A1:C3 B2:D4)</f><v>27</v>")
    expect(sheet).toContain("<f>SUM((A1:A2,A4))</f><v>27</v>")
    // Here the error counts as a true result and replaces the old value.
    expect(sheet).toContain("<f>SUM(A1:A3)</f><v>#REF!</v>")
  })

  // One formula can't be parsed, and the other names a sheet that the workbook doesn't have.
  it.each(["=1+*2", "=Gone!A1"])("refuses %s, which makes a file a damaged one", async (f) => {
    const saved = rewrite(
      inSheet("<sheetData/>"),
      (workbook) => workbook.setCell("Sheet1", 0, 0, { f }),
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    await expect(saved).rejects.toMatchObject({ code: "unstorable_content" })
  })

  it.each([
    [
      "array_formula_part",
      `<sheetData><row r="1"><c r="A1"><f t="array" ref="A1:A2">B1:B2*2</f><v>1</v></c></row><row r="2"><c r="A2"><v>2</v></c></row></sheetData>`
    ],
    [
      "array_formula_part",
      `<sheetData><row r="1"><c r="A1"><f t="dataTable" ref="A1" r1="B1"/><v>1</v></c></row></sheetData>`
    ]
  ])("refuses with %s what would leave half of a formula", async (code, xml) => {
    // Both sources have a formula in A1 that belongs to a range, an array over two cells or a data
    // table. A plain value in A1 alone can't replace either.
    const saved = rewrite(
      inSheet(xml),
      (workbook) => workbook.setCell("Sheet1", 0, 0, { v: 5, t: 2 }),
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    await expect(saved).rejects.toMatchObject({ code })
  })

  it("keeps a formula for the cells that it was entered for, also when it follows others", async () => {
    const { sheet } = await rewrite(
      inSheet(
        `<sheetData><row r="1"><c r="A1"><f t="array" ref="A1:A2">C1:C2*2</f><v>2</v></c></row><row r="2"><c r="A2"><v>4</v></c></row></sheetData>`
      ),
      (workbook) => {
        workbook.fillDown("Sheet1", "=D1:D2*2", [2, 6])
        // Marks the formula as entered for a fixed range, in contrast to one that spills as far as
        // it needs.
        Object.assign(workbook.sheet("Sheet1").cellData[0]![0]!, { ft: 2, ref: "A1:A2" })
      },
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    // The range is kept as it was entered, and there is no `cm`, which would make it a dynamic
    // array.
    expect(sheet).toContain(`<c r="A1"><f t="array" ref="A1:A2">D1:D2*2</f><v>2</v></c>`)
    // The new result reaches A2, though the change names A1 alone.
    expect(sheet).toContain(`<c r="A2"><v>6</v></c>`)
  })

  it("lets links and dropdowns belong to the cells that they are at now", async () => {
    const newer = `<x14:dataValidation><x14:formula1><xm:f>Lists!$A$1:$A$5</xm:f></x14:formula1><xm:sqref>E1</xm:sqref></x14:dataValidation>`
    const { sheet } = await rewrite(
      inSheet(
        `<sheetData/><dataValidations><dataValidation sqref="A1:A9 C1" type="list"/></dataValidations><hyperlinks><hyperlink ref="B1" r:id="rId1"/><hyperlink ref="B2"/></hyperlinks><extLst xmlns:x14="a" xmlns:xm="b"><ext>${newer}</ext></extLst>`
      ),
      (workbook) => {
        // Matched by position with what the sheet holds: the dropdown, the two links, and then the
        // newer dropdown in the extension list.
        workbook.annotatedRanges = [
          cellsOf("A1:A10 F7"),
          cellsOf("F6"),
          cellsOf("B2"),
          cellsOf("G7")
        ]
      },
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    expect(sheet).toContain(`<dataValidation sqref="A1:A10 F7" type="list"/>`)
    // The link that moved keeps its relationship id, so it still leads to the same target. The
    // other one hasn't moved and stays as it was.
    expect(sheet).toContain(`<hyperlink ref="F6" r:id="rId1"/><hyperlink ref="B2"/>`)
    expect(sheet).toContain(`<xm:sqref>G7</xm:sqref>`)
  })

  it("lets notes belong to the cells that they are at now, with their boxes and answers", async () => {
    const { textOf } = await rewrite(
      {
        sheets: [{ xml: `<sheetData/><hyperlinks><hyperlink ref="B2"/></hyperlinks>` }],
        parts: {
          "xl/worksheets/_rels/sheet1.xml.rels": `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId1" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/comments" Target="../comments1.xml"/><Relationship Id="rId2" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/vmlDrawing" Target="../box.vml"/><Relationship Id="rId3" Type="http://schemas.microsoft.com/office/2017/10/relationships/threadedComment" Target="../answers.xml"/></Relationships>`,
          "xl/comments1.xml": `<comments><commentList><comment ref="B2"><text><t>ref="B2"</t></text></comment><comment ref="B4"/></commentList></comments>`,
          "xl/answers.xml": `<ThreadedComments><threadedComment ref="B2"/><threadedComment ref="B2"/></ThreadedComments>`,
          "xl/box.vml": `<xml><br>${boxOf(1)}${boxOf(3)}</xml>`
        }
      },
      (workbook) => {
        // The first entry belongs to the link and the other two to the notes in file order. So the
        // note on B2 now stands on C5, and the one on B4 stays.
        workbook.annotatedRanges = [cellsOf("B2"), cellsOf("C5"), cellsOf("B4")]
      },
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    // The words `ref="B2"` inside the note look like its reference but are text, and must not
    // change.
    expect(textOf("xl/comments1.xml")).toContain(
      `<comment ref="C5"><text><t>ref="B2"</t></text></comment><comment ref="B4"/>`
    )
    // Several answers may hang on one cell, and all of them move with it.
    expect(textOf("xl/answers.xml").match(/ref="C5"/g)).toHaveLength(2)
    // From B2 to C5 is one column and three rows. Both corners move by that: columns 2 and 4
    // become 3 and 5, rows 0 and 3 become 3 and 6, and the pixels between them stay. The lone
    // `<br>` checks that the part needn't be well-formed.
    const moved = `<x:Anchor>3, 15, 3, 4, 5, 15, 6, 9</x:Anchor><x:Row>4</x:Row><x:Column>2</x:Column>`
    expect(textOf("xl/box.vml")).toContain(
      `<br><x:ClientData ObjectType="Note">${moved}</x:ClientData>${boxOf(3)}`
    )
  })

  it("lets dropdowns and rules read cells where they are now, on sheets that nobody has touched", async () => {
    const newer = `<x14:dataValidation><x14:formula1> <xm:f>Lists!$C$9</xm:f> </x14:formula1><xm:sqref>E1</xm:sqref></x14:dataValidation>`
    const bar = `<dataBar><cfvo type="min"/><cfvo type="formula" val="$C$9"/></dataBar>`
    const rules = [`<formula>$C$9&gt;1</formula>`, `<formula>2</formula>`, bar].map(
      (rule) => `<conditionalFormatting sqref="A1"><cfRule>${rule}</cfRule></conditionalFormatting>`
    )
    const options = {
      sheets: [
        {},
        {
          xml: `<sheetData><row r="1"><c r="A1"><f>$C$9</f></c></row></sheetData>${rules.join("")}<dataValidations><dataValidation sqref="A1"/><dataValidation sqref="B1" type="list"><formula1>$C$9:$C$10</formula1></dataValidation></dataValidations><extLst xmlns:x14="a" xmlns:xm="b"><ext>${newer}</ext></extLst>`
        }
      ]
    }
    // Read from the source first, so that the list of formulas has the order and length that the
    // rewriter expects.
    const { annotations } = (await readPreview(writeWorkbook(options))).worksheets[1]!
    const formulas = annotations.flatMap((annotation) => annotation.formulas)
    const { textOf } = await rewrite(
      options,
      (workbook) => {
        // Only the second sheet is described here, while the one edit of a cell is on the first.
        workbook.partFormulas = [
          {
            partPath: "xl/worksheets/sheet2.xml",
            formulas: formulas.map((formula) => formula.replace("$C$9", "$C$8"))
          }
        ]
        workbook.setCell("Sheet1", 0, 0, { v: 1 })
      },
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    expect(textOf("xl/worksheets/sheet1.xml")).toContain(`<v>1</v>`)
    // The formula in the cell must keep `$C$9`, since just the annotations behind the cells were
    // told to follow.
    const [sheetData, ...behind] = textOf("xl/worksheets/sheet2.xml").split("</sheetData>")
    expect(sheetData).toContain(`<f>$C$9</f>`)
    // In file order: the rule, the data bar, both ends of the dropdown's range and the newer
    // dropdown. The end `$C$10` wasn't moved.
    expect(behind.join("").match(/\$C\$\d+/g)).toEqual(["$C$8", "$C$8", "$C$8", "$C$10", "$C$8"])
  })

  it("writes into a file whose parts are named as Windows names files", async () => {
    // Puts backslashes into the names of all parts of a good file.
    const named = Object.entries(unzipSync(writeWorkbook())).map(
      ([path, bytes]) => [path.replaceAll("/", "\\"), bytes] as const
    )
    const source = Uint8Array.from(zipSync(Object.fromEntries(named)))
    const workbook = await EditedWorkbook.open(source)
    workbook.setCell("Sheet1", 0, 0, { v: 7, t: 2 })
    const changes = [{ type: "set-cell-content", ...cells(0, 0) } as const]
    const written = await rewriteUniverEdits(source, createUniverPatchSnapshot(workbook, changes))
    const { cellData } = (await EditedWorkbook.open(written)).sheet("Sheet1")
    expect(cellData[0]![0]!.v).toBe(7)
    // An equal count shows that the changed parts replaced the old ones. Entries added beside them
    // under names with slashes would raise it.
    expect(Object.keys(unzipSync(written))).toHaveLength(named.length)
  })

  it("refuses a sheet whose columns come behind its cells", async () => {
    // The column's format stands behind the cells that take it, an order that the file format
    // doesn't allow.
    const saved = rewrite(
      inSheet(`<sheetData/><cols><col min="1" max="1" style="1"/></cols>`),
      (workbook) => workbook.setCell("Sheet1", 0, 0, { v: 5, t: 2 }),
      [{ type: "set-cell-content", ...cells(0, 0) }]
    )
    await expect(saved).rejects.toMatchObject({ code: "unsupported_source" })
  })

  it("names the columns of a table as its head does", async () => {
    // The formula names Unit, not Total, so nothing keeps the second column from getting another
    // name.
    const { sheet, textOf } = await renameHead(inTable("SUM(Sales[Unit])"), 2026)
    // The number typed into the head is saved as text, equal to the name in the table part.
    expect(sheet).toContain(`<c r="B1" t="inlineStr"><is><t>2026</t></is></c>`)
    expect(textOf("xl/tables/table1.xml")).toContain(
      `name="Unit"/><tableColumn id="2" name="2026"/>`
    )
  })

  // The second case differs from the first column's name only in capitals. In the last, formula
  // and table write the same name with different references for "ö" and different line breaks, and
  // the use must still be found.
  it.each([
    ["an empty one", "1", "", "Total"],
    ["one that another column has", "1", "unit", "Total"],
    ["another one where formulas use it", "SUM(Sales[Total])", "Sum", "Total"],
    [
      "another one where formulas write it otherwise",
      "SUM(Sales[H&#xF6;he\n(m)])",
      "Sum",
      "H&#246;he_x000a_(m)"
    ]
  ])("gives a table's column no other name: %s", async (_, formula, name, column) => {
    await expect(renameHead(inTable(formula, column), name)).rejects.toMatchObject({
      code: "table_head"
    })
  })

  it("gives a column another name in all formulas, once those of the grid have it", async () => {
    // Without `tableColumns` below, this rename would be refused, because the formulas use the old
    // name.
    const options = inTable("SUM(Sales[Total])+Sales[[#This Row],Total]")
    const { textOf, sheet } = await rewrite(
      {
        ...options,
        workbookXml:
          '<definedNames><definedName name="All">Sales[Total]</definedName></definedNames>'
      },
      (workbook) => {
        workbook.setCell("Sheet1", 0, 1, { v: "R&D" })
        // Says that the grid's own formulas have the new name, so those in the file are made to
        // follow before the head is checked.
        workbook.tableColumns = [{ tableName: "Sales", columns: ["Unit", "R&D"] }]
      },
      [{ type: "set-cell-content", ...cells(0, 1) }]
    )
    // The plain `Total` behind `[#This Row]` gets brackets with its new name, because of the "&"
    // in it.
    expect(sheet).toContain("<f>SUM(Sales[R&amp;D])+Sales[[#This Row],[R&amp;D]]</f>")
    expect(textOf("xl/workbook.xml")).toContain(">Sales[R&amp;D]</definedName>")
    expect(textOf("xl/tables/table1.xml")).toContain('<tableColumn id="2" name="R&amp;D"/>')
  })

  it("gives a column no other name that a formula of the same save uses", async () => {
    const saved = rewrite(
      inTable("1"),
      (workbook) => {
        workbook.setCell("Sheet1", 0, 1, { v: "Sum" })
        // No formula in the file uses Total. The conflict lies in this new one alone, which the
        // check has to see before it is written.
        workbook.setCell("Sheet1", 0, 3, { f: "=SUM(Sales[Total])", v: 0, t: 2 })
      },
      [{ type: "set-cell-content", ...cells(0, 1, 1, 3) }]
    )
    await expect(saved).rejects.toMatchObject({ code: "table_head" })
  })

  it("writes where names and charts find their cells now, and leaves the filter where it is", async () => {
    // Two names, but only one formula is given for the workbook part below. The hidden name of the
    // filter isn't counted, so the formula must go to Rate.
    const names = `<definedName name="_xlnm._FilterDatabase" hidden="1">Sheet1!$A$1</definedName><definedName name="Rate">Sheet1!$A$1</definedName>`
    const chart = `<chart><f>'R&amp;D'!$A$1</f><v>3</v></chart>`
    const options: WorkbookOptions = {
      workbookXml: `<definedNames>${names}</definedNames>`,
      parts: { "xl/charts/chart1.xml": chart }
    }
    // Formulas are given as plain text. The chart's part must keep `&amp;` in the sheet's name
    // when it is written.
    const partFormulas = [
      { partPath: "xl/workbook.xml", formulas: ["Sheet1!$B$2"] },
      { partPath: "xl/charts/chart1.xml", formulas: ["'R&D'!$B$2"] }
    ]
    const { textOf } = await rewrite(
      options,
      (workbook) => void Object.assign(workbook, { partFormulas }),
      []
    )
    // The lookahead matches just the last definition, so the expected text leaves the filter's
    // `$A$1` alone.
    expect(textOf("xl/workbook.xml")).toContain(names.replace(/\$A\$1(?=<\/definedName>$)/, "$B$2"))
    // The cached value 3 stays, as only the formula is replaced. No change of a cell was recorded,
    // so this text alone must cause the save.
    expect(textOf("xl/charts/chart1.xml")).toBe(chart.replace("$A$1", "$B$2"))
  })

  it("changes parts whose names begin with a slash, as some programs write them", async () => {
    const cell = `<sheetData><row r="1"><c r="A1"><f>1+1</f></c></row></sheetData>`
    const named = Object.entries(unzipSync(writeWorkbook(inSheet(cell))))
    // Every entry of the archive gets a leading slash. The edit must reach the part under that
    // name, which opening the result again proves.
    const source = zipSync(Object.fromEntries(named.map(([path, bytes]) => [`/${path}`, bytes])))
    const workbook = await EditedWorkbook.open(source)
    workbook.setCell("Sheet1", 0, 0, { v: 3, t: 2 })
    const changes = [{ type: "set-cell-content", ...cells(0, 0) }] as const
    const written = await rewriteUniverEdits(source, createUniverPatchSnapshot(workbook, changes))
    const { workbookData } = await readPreview(written)
    expect(Object.values(workbookData.sheets)[0]!.cellData![0]![0]).toMatchObject({ v: 3 })
  })

  it("gives the very same file back when nothing has changed after all", async () => {
    const source = writeWorkbook(inSheet(`<sheetData><row><c><v>1</v></c></row></sheetData>`))
    const workbook = await EditedWorkbook.open(source)
    // Names 25 cells for both contents and styles, though the grid was never edited. The row and
    // the cell in the file have no references either.
    const snapshot = createUniverPatchSnapshot(workbook, [
      { type: "set-cell-content", ...cells(0, 0, 5, 5) },
      { type: "set-cell-style", ...cells(0, 0, 5, 5) }
    ])
    // Compares identity, not contents: the given array itself is returned and the archive isn't
    // packed again.
    expect(await rewriteUniverEdits(source, snapshot)).toBe(source)
  })
})
