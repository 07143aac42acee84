/*
 * Writes an XLSX as XML strings and zips them: a sheet, its styles, and a drawing that holds the
 * chart. The parts find each other through relations, where "rId1" is the first target listed, so
 * the order in those lists matters. Rows are styled by their position, and the chart gets the same
 * rows without the last.
 */
import { strToU8, zipSync } from "fflate"
import { escapeXml } from "./escapeXml.ts"
import { contentTypes, links, relations, schemas } from "./officePackage.ts"
import { writeChart } from "./writeChart.ts"

const sheet = `${schemas}/spreadsheetml/2006/main`

type Cell = string | number

/**
 * The column must exist in the rows and be among the first 26, since writeChart addresses it by a
 * single letter.
 */
export interface WorkbookChart {
  readonly title: string
  /** Its bars stand for the numbers of this column, counted from 0; the first column names them. */
  readonly column: number
}

/**
 * An XLSX with one sheet: a heading, rows, and at the end their sum. A text that begins with "=" is a formula. The chart
 * shows the rows between.
 */
export function writeWorkbook(
  name: string,
  rows: readonly (readonly Cell[])[],
  chart: WorkbookChart
): Uint8Array {
  // The index of the sum: a heading, three rows and a sum make 5 rows, so it is 4.
  const last = rows.length - 1
  // Style numbers are places in the cellXfs list of the styles: 0 plain, 1 heading, 2 price, 3
  // sum. Heading and sum style their whole row, and between them only the third column gets 2. The
  // chart's data stops before the sum, which would otherwise stand as one more bar.
  const parts = {
    "[Content_Types].xml": contentTypes([
      ["xl/workbook", "spreadsheetml.sheet.main"],
      ["xl/styles", "spreadsheetml.styles"],
      ["xl/worksheets/sheet1", "spreadsheetml.worksheet"],
      ["xl/drawings/drawing1", "drawing"],
      ["xl/charts/chart1", "drawingml.chart"]
    ]),
    "_rels/.rels": relations([["officeDocument", "xl/workbook.xml"]]),
    "xl/workbook.xml": `<workbook xmlns="${sheet}" xmlns:r="${links}"><sheets><sheet name="${escapeXml(name)}" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    "xl/_rels/workbook.xml.rels": relations([
      ["worksheet", "worksheets/sheet1.xml"],
      ["styles", "styles.xml"]
    ]),
    "xl/styles.xml": styles,
    "xl/worksheets/sheet1.xml": `<worksheet xmlns="${sheet}" xmlns:r="${links}"><sheetData>${rows
      .map((cells, row) => {
        const style = row === 0 ? 1 : row === last ? 3 : 0
        return `<row>${cells.map((value, at) => cell(value, style || (at === 2 ? 2 : 0))).join("")}</row>`
      })
      .join("")}</sheetData><drawing r:id="rId1"/></worksheet>`,
    "xl/worksheets/_rels/sheet1.xml.rels": relations([["drawing", "../drawings/drawing1.xml"]]),
    "xl/drawings/drawing1.xml": drawing(last + 2),
    "xl/drawings/_rels/drawing1.xml.rels": relations([["chart", "../charts/chart1.xml"]]),
    "xl/charts/chart1.xml": writeChart(name, rows.slice(0, last), chart)
  }
  return zipSync(
    Object.fromEntries(Object.entries(parts).map(([path, xml]) => [path, strToU8(xml)]))
  )
}

/** Plain cells, headings, prices and sums. */
const styles = `<styleSheet xmlns="${sheet}"><numFmts count="1"><numFmt numFmtId="164" formatCode="0.00"/></numFmts><fonts count="3"><font><sz val="11"/><name val="Calibri"/></font><font><b/><sz val="11"/><color rgb="FFFFFFFF"/><name val="Calibri"/></font><font><b/><sz val="11"/><name val="Calibri"/></font></fonts><fills count="3"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill><fill><patternFill patternType="solid"><fgColor rgb="FF1E6E5D"/></patternFill></fill></fills><borders count="2"><border/><border><left/><right/><top style="thin"><color rgb="FF1E6E5D"/></top><bottom/></border></borders><cellStyleXfs count="1"><xf/></cellStyleXfs><cellXfs count="4"><xf/><xf fontId="1" fillId="2" applyFont="1" applyFill="1"/><xf numFmtId="164" applyNumberFormat="1"/><xf fontId="2" borderId="1" applyFont="1" applyBorder="1"/></cellXfs></styleSheet>`

/** Below the cells, from the row on. */
function drawing(row: number): string {
  // The frame's own position and size are zero because the anchor around it decides both.
  const frame = `<xdr:graphicFrame macro=""><xdr:nvGraphicFramePr><xdr:cNvPr id="2" name="Chart 1"/><xdr:cNvGraphicFramePr/></xdr:nvGraphicFramePr><xdr:xfrm><a:off x="0" y="0"/><a:ext cx="0" cy="0"/></xdr:xfrm><a:graphic><a:graphicData uri="${schemas}/drawingml/2006/chart"><c:chart xmlns:c="${schemas}/drawingml/2006/chart" xmlns:r="${links}" r:id="rId1"/></a:graphicData></a:graphic></xdr:graphicFrame>`
  // Rows count from 0 here. If the sum has index 4, the chart begins at 6, which leaves one row
  // empty, and ends at 20.
  return `<xdr:wsDr xmlns:xdr="${schemas}/drawingml/2006/spreadsheetDrawing" xmlns:a="${schemas}/drawingml/2006/main"><xdr:twoCellAnchor><xdr:from>${marker(0, row)}</xdr:from><xdr:to>${marker(6, row + 14)}</xdr:to>${frame}<xdr:clientData/></xdr:twoCellAnchor></xdr:wsDr>`
}

/**
 * Without offsets a marker is the upper left corner of its cell, so an end at column 6 covers A to
 * F.
 */
const marker = (column: number, at: number) =>
  `<xdr:col>${column}</xdr:col><xdr:colOff>0</xdr:colOff><xdr:row>${at}</xdr:row><xdr:rowOff>0</xdr:rowOff>`

/**
 * Texts are written inline, which spares the workbook a part for shared strings.
 */
function cell(value: Cell, style: number): string {
  const format = style > 0 ? ` s="${style}"` : ""
  if (typeof value === "number") return `<c${format}><v>${value}</v></c>`
  // The format keeps formulas without the "=": "=SUM(B2:B4)" is stored as SUM(B2:B4). No result is
  // stored with it, so the program that opens the file has to calculate it.
  return value.startsWith("=")
    ? `<c${format}><f>${escapeXml(value.slice(1))}</f></c>`
    : `<c${format} t="inlineStr"><is><t>${escapeXml(value)}</t></is></c>`
}
