/*
 * Measures how much longer the page's thread is held by scrolling among many drawings, or typing
 * among many formulas, than by the same in a workbook of ten cells. The workbooks are built once,
 * when the module loads. Each measurement opens the heavy one and then the small one in the same
 * browser page, repeats the action in rounds, and subtracts the two results.
 */
import type { Page } from "playwright"
import { writeRelationships, writeWorkbook } from "#engines/spreadsheet/fixtures/writeWorkbook.ts"
import { openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * Found on the page's global object. `watchThread` begins a watch and returns the function that
 * ends it and gives the number.
 */
interface BenchPage {
  readonly openWorkbook: (base64: string) => Promise<void>
  readonly watchThread: () => () => number
}

const drawingMl = "http://schemas.openxmlformats.org/drawingml/2006"
const links = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"

/** In each row a number, and what a formula makes of it. */
const rows = (count: number): string =>
  Array.from(
    { length: count },
    (_, place) =>
      `<row r="${place + 1}"><c r="A${place + 1}"><v>${place}</v></c><c r="B${place + 1}"><f>A${place + 1}*2</f><v>${2 * place}</v></c></row>`
  ).join("")

/**
 * Drawings count columns and rows from 0, unlike the `r` of cells: column 3, row 0 is the corner
 * of D1.
 */
const marker = (column: number, row: number): string =>
  `<xdr:col>${column}</xdr:col><xdr:colOff>0</xdr:colOff><xdr:row>${row}</xdr:row><xdr:rowOff>0</xdr:rowOff>`

/** A chart and a text box beside each other, again and again. */
function withDrawings(count: number): Uint8Array {
  const anchors = Array.from({ length: count }, (_, place) => {
    const isChart = place % 2 === 0
    // Drawings 0 and 1 start in row 0, at columns 3 and 7; drawings 2 and 3 in row 6. Each is 3
    // columns wide and 5 rows high, which leaves one column and one row between neighbours.
    const [column, row] = [isChart ? 3 : 7, 6 * Math.floor(place / 2)]
    const name = `<xdr:cNvPr id="${place + 2}" name="Drawing ${place}"/>`
    // Every chart points to the same `rId1`, so one chart part serves all 25 charts of a workbook
    // with 50 drawings.
    const drawn = isChart
      ? `<xdr:graphicFrame><xdr:nvGraphicFramePr>${name}<xdr:cNvGraphicFramePr/></xdr:nvGraphicFramePr><a:graphic><a:graphicData uri="${drawingMl}/chart"><c:chart xmlns:c="${drawingMl}/chart" r:id="rId1"/></a:graphicData></a:graphic></xdr:graphicFrame>`
      : `<xdr:sp><xdr:nvSpPr>${name}<xdr:cNvSpPr txBox="1"/></xdr:nvSpPr><xdr:spPr/><xdr:txBody><a:bodyPr/><a:p><a:r><a:t>Milk, cheese and ${place} boats</a:t></a:r></a:p></xdr:txBody></xdr:sp>`
    return `<xdr:twoCellAnchor><xdr:from>${marker(column, row)}</xdr:from><xdr:to>${marker(column + 3, row + 5)}</xdr:to>${drawn}<xdr:clientData/></xdr:twoCellAnchor>`
  })
  const values = "<c:val><c:numRef><c:f>Sheet1!$A$1:$A$10</c:f></c:numRef></c:val>"
  return writeWorkbook({
    sheets: [{ xml: `<sheetData>${rows(10)}</sheetData><drawing r:id="rId1"/>` }],
    parts: {
      "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([
        ["../drawings/drawing1.xml", "drawing"]
      ]),
      "xl/drawings/drawing1.xml": `<xdr:wsDr xmlns:xdr="${drawingMl}/spreadsheetDrawing" xmlns:a="${drawingMl}/main" xmlns:r="${links}">${anchors.join("")}</xdr:wsDr>`,
      "xl/drawings/_rels/drawing1.xml.rels": writeRelationships([
        ["../charts/chart1.xml", "chart"]
      ]),
      "xl/charts/chart1.xml": `<c:chartSpace xmlns:c="${drawingMl}/chart"><c:chart><c:plotArea><c:barChart><c:barDir val="col"/><c:ser><c:idx val="0"/>${values}</c:ser></c:barChart></c:plotArea></c:chart></c:chartSpace>`
    }
  })
}

const tenCells = writeWorkbook({ sheets: [{ xml: `<sheetData>${rows(5)}</sheetData>` }] })
const crowded = withDrawings(50)
/**
 * One formula in each row, so 100,000 cells in all.
 */
const manyFormulas = writeWorkbook({
  sheets: [{ xml: `<sheetData>${rows(50_000)}</sheetData>` }]
})

const ROUNDS = 4
/**
 * Kept between measurements, so that the page is opened once and only the workbook in it changes.
 */
let opened: Promise<Page> | undefined

/** How long the thread was held at most while somebody worked in the workbook. */
async function longestTask(
  workbook: Uint8Array,
  act: (page: Page) => Promise<void>
): Promise<number> {
  opened ??= openBenchPage("editors/workbook/bench/index.html", { width: 1400, height: 900 })
  const page = await opened
  await page.evaluate(
    (base64) => (globalThis as unknown as BenchPage).openWorkbook(base64),
    Buffer.from(workbook).toString("base64")
  )
  // The grid takes no key in its first second, and computes many formulas for some more.
  await page.waitForTimeout(workbook === manyFormulas ? 15_000 : 2000)
  // The wheel turns where the mouse is, and keys go to what has the focus, so both actions depend
  // on this click.
  await page.mouse.click(120, 300)
  await page.waitForTimeout(500)
  const longest: number[] = []
  // What other programs take from the thread comes and goes.
  for (let round = 0; round < ROUNDS; round++) {
    // The stop function can't be serialized. A handle leaves it in the page, where it is called
    // after the action.
    const watch = await page.evaluateHandle(() =>
      (globalThis as unknown as BenchPage).watchThread()
    )
    await act(page)
    longest.push(await watch.evaluate((stop) => stop()))
  }
  // Rounds of 80, 52, 55 and 120 give 52, since a disturbance can only lengthen a round.
  return Math.min(...longest)
}

async function scroll(page: Page): Promise<void> {
  // Twenty steps down and twenty up, so that the next round starts from the same place.
  for (let step = 0; step < 40; step++) {
    await page.mouse.wheel(0, step < 20 ? 100 : -100)
    await page.waitForTimeout(30)
  }
}

async function type(page: Page): Promise<void> {
  for (let cell = 0; cell < 5; cell++) {
    await page.keyboard.type("7")
    await page.keyboard.press("Enter")
    await page.waitForTimeout(300)
  }
}

/**
 * The second measurement starts when the first has ended, as both use the one page. The difference
 * can be negative.
 */
const longerThanInTenCells = async (
  workbook: Uint8Array,
  act: (page: Page) => Promise<void>
): Promise<number> => (await longestTask(workbook, act)) - (await longestTask(tenCells, act))

export default [
  {
    name: "the longest task while 50 charts and text boxes are scrolled, beyond that of ten cells",
    measure: () => longerThanInTenCells(crowded, scroll),
    limit: 25,
    runs: 3
  },
  {
    name: "the longest task of a typed edit among 50,000 formulas, beyond that of ten cells",
    measure: () => longerThanInTenCells(manyFormulas, type),
    limit: 25,
    runs: 3
  }
] satisfies readonly Bench[]
