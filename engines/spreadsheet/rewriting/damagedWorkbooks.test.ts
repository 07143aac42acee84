/*
 * Checks how saving edits copes with broken input. One workbook with many linked features is built
 * and saved undamaged, then damaged in 200 seeded ways and saved again each time. Whatever
 * changeAndSave rejects with is gathered as a failure, and the list must end up empty.
 */
import { expect, it } from "vitest"
import { changeAndSave } from "../fixtures/changeAndSave.ts"
import { damageWorkbook } from "../fixtures/damageWorkbook.ts"
import { writeRelationships, writeWorkbook } from "../fixtures/writeWorkbook.ts"

const DRAWING = "http://schemas.openxmlformats.org/drawingml/2006"

/**
 * The features depend on each other, so that damage in one place can reach another: A3 takes its
 * formula from A2 through a shared index, the chart reads B2:B3, and Rate names a cell of Sales
 * that states no position of its own.
 */
const workbook = writeWorkbook({
  sheets: [
    {
      xml: `<cols><col min="1" max="2" width="20" style="1"/></cols><sheetData><row r="1" ht="20" customHeight="1"><c r="A1" s="1" t="s"><v>0</v></c><c r="B1" t="b"><v>1</v></c></row><row r="2"><c r="A2"><f t="shared" ref="A2:A3" si="0">B2*2</f><v>4</v></c><c r="B2" s="2"><v>2.5</v></c></row><row r="3"><c r="A3"><f t="shared" si="0"/><v>6</v></c><c r="B3"><v>3</v></c><c r="D3" t="inlineStr"><is><t>own</t></is></c></row></sheetData><mergeCells count="1"><mergeCell ref="D1:E2"/></mergeCells><conditionalFormatting sqref="B2:B3"><cfRule type="cellIs" dxfId="0" priority="1" operator="greaterThan"><formula>2</formula></cfRule></conditionalFormatting><drawing r:id="rId1"/>`
    },
    { name: "Sales", xml: `<sheetData><row><c><v>1</v></c></row></sheetData>` }
  ],
  workbookXml: `<definedNames><definedName name="Rate">Sales!$A$1</definedName></definedNames>`,
  sharedStrings: `<si><r><t>Un</t></r><r><rPr><b/></rPr><t>it</t></r></si>`,
  styles: `<fonts><font><sz val="11"/><name val="Calibri"/></font><font><i/></font></fonts><fills><fill/><fill/></fills><borders><border/></borders><cellXfs><xf/><xf fontId="1"/><xf numFmtId="10"/></cellXfs><dxfs><dxf><font><b/></font></dxf></dxfs>`,
  parts: {
    "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([["../drawings/d.xml", "drawing"]]),
    "xl/drawings/_rels/d.xml.rels": writeRelationships([["../charts/chart1.xml", "chart"]]),
    "xl/drawings/d.xml": `<xdr:wsDr xmlns:xdr="${DRAWING}/spreadsheetDrawing" xmlns:a="${DRAWING}/main" xmlns:c="${DRAWING}/chart" xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships"><xdr:twoCellAnchor><xdr:from><xdr:col>5</xdr:col><xdr:colOff>0</xdr:colOff><xdr:row>1</xdr:row><xdr:rowOff>0</xdr:rowOff></xdr:from><xdr:to><xdr:col>9</xdr:col><xdr:colOff>0</xdr:colOff><xdr:row>9</xdr:row><xdr:rowOff>0</xdr:rowOff></xdr:to><xdr:graphicFrame><a:graphic><a:graphicData><c:chart r:id="rId1"/></a:graphicData></a:graphic></xdr:graphicFrame></xdr:twoCellAnchor></xdr:wsDr>`,
    "xl/charts/chart1.xml": `<c:chartSpace xmlns:c="${DRAWING}/chart"><c:chart><c:plotArea><c:pieChart><c:ser><c:val><c:numRef><c:f>Sheet1!$B$2:$B$3</c:f><c:numCache><c:pt idx="0"><c:v>2.5</c:v></c:pt></c:numCache></c:numRef></c:val></c:ser></c:pieChart></c:plotArea></c:chart></c:chartSpace>`
  }
})

it("refuses damaged workbooks with a code, or saves edits in them and harms nothing else", async () => {
  // Shows first that the whole workbook can be saved; otherwise the damaged ones would prove
  // little.
  expect(await changeAndSave(workbook)).toBe("saved")
  const failures: string[] = []
  for (let seed = 0; seed < 200; seed++) {
    // The outcome of a save that resolves isn't looked at here, only rejections count. They are
    // collected instead of thrown, so one run names each failing seed, which can then be tried
    // alone.
    await changeAndSave(damageWorkbook(workbook, seed)).catch((error: unknown) => {
      failures.push(`seed ${seed}: ${String(error)}`)
    })
  }
  expect(failures).toEqual([])
})
