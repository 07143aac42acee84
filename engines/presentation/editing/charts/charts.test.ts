/*
 * Runs chart commands through an editor session on small decks, saves them, and compares the text
 * of the chart part and of the sheet in its workbook. Commands that can't be carried out are
 * compared by their message instead. The last cases call the formula parser directly.
 */
import { strFromU8, unzipSync } from "fflate"
import { expect, it } from "vitest"
import { chartWithWorkbook, columnChart, reference } from "../../fixtures/chartWithWorkbook.ts"
import { type DeckElement, writeDeck } from "../../fixtures/writeDeck.ts"
import { readPptx } from "../../reading/deck/readPptx.ts"
import type { EditorCommand } from "../commands/runCommand.ts"
import { createEditorSession } from "../session/EditorSession.ts"
import { parseRangeFormula } from "./rangeFormula.ts"

/**
 * Each deck built here has one slide with one chart, so a single handle serves all commands.
 */
const handle = { partPath: "ppt/slides/slide1.xml", nodeId: "2" }

/** The chart's part and its sheet after some commands, or why they were refused. */
function edit(chart: DeckElement, command: EditorCommand) {
  const session = createEditorSession(
    readPptx(writeDeck({ slides: [[chart]] }), { isEditable: true })
  )
  // The command runs as a batch of one, and a refusal comes back as a result with a message, not
  // as an exception.
  const result = session.applyAll([command])
  if (!result.ok) return { refusal: result.message, chart: "", sheet: "" }
  const parts = unzipSync(session.save())
  // Takes the first part whose path matches, which is enough with one chart and one workbook in
  // the deck.
  const find = (path: RegExp) => parts[Object.keys(parts).find((name) => path.test(name))!]!
  const workbook = unzipSync(find(/embeddings/))
  return {
    refusal: null,
    chart: strFromU8(find(/charts/)),
    sheet: strFromU8(workbook["xl/worksheets/sheet1.xml"]!)
  }
}

/**
 * The first group of each match. The pattern needs its g flag, as matchAll throws without it.
 */
const namesIn = (xml: string, pattern: RegExp): readonly string[] =>
  Array.from(xml.matchAll(pattern), ([, text]) => text!)

it("gives a chart other data, and its workbook the same", () => {
  // The ampersand shows whether text is escaped both in the chart and in the sheet.
  const categories = ["a & b", "c"]
  // Gives the values 0, 1 and 2 for the first point, and a blank second point in every series.
  const series = ["One", "New", "Third"].map((name, at) => ({
    name,
    categories,
    values: [at, null]
  }))
  const { chart, sheet } = edit(columnChart(), { kind: "updateChartData", handle, series })
  // The last three formulas belong to the third series: its name in column D, the shared
  // categories in column A, and two points in rows 2 and 3. The quote in the sheet's name stays
  // doubled.
  expect(namesIn(chart, /<c:f>([^<]*)/g).slice(-3)).toEqual([
    "'My ''24'!$D$1",
    "'My ''24'!$A$2:$A$3",
    "'My ''24'!$D$2:$D$3"
  ])
  // Two categories but just one value, since a blank point gets no entry in the cache.
  expect(namesIn(chart, /<c:v>([^<]*)/g).slice(-4)).toEqual(["Third", "a &amp; b", "c", "2"])
  // The third series goes on from the highest idx and order, 1, and its idx of 2 leads to accent3.
  expect(namesIn(chart, /<c:(?:idx|order) val="(\d)"/g)).toEqual(["0", "0", "1", "1", "2", "2"])
  expect(namesIn(chart, /schemeClr val="(\w+)"/g)).toEqual(["accent1", "accent2", "accent3"])
  expect(namesIn(chart, /uniqueId val="{([^}]*)/g).at(-1)).toBe(
    "00000001-0000-4000-8000-00000000000b"
  )
  // One row of names and two of points; one column of categories and three of values.
  expect(sheet).toContain(`<dimension ref="A1:D3"/>`)
  expect(sheet).toContain(
    `<row r="2" ht="20"><c r="A2" t="inlineStr"><is><t>a &amp; b</t></is></c><c r="B2"><v>0</v></c><c r="C2"><v>1</v></c><c r="D2"><v>2</v></c></row>`
  )
  // With one series left, the others must go from the chart and their columns from the sheet.
  const fewer = edit(columnChart(), { kind: "updateChartData", handle, series: series.slice(0, 1) })
  expect(fewer.chart.match(/<c:ser>/g)).toHaveLength(1)
  expect(fewer.sheet).toContain(`<dimension ref="A1:B3"/>`)
})

/**
 * A scatter chart with one series, x in column A and y in column B. Points begin in row 2, so the
 * last one stands in row length + 1.
 */
const scatter = (x: readonly number[], y: readonly number[]): DeckElement => {
  const sheet = "'My ''24'"
  return chartWithWorkbook({
    plot: `<c:scatterChart><c:scatterStyle val="lineMarker"/><c:varyColors val="0"/><c:ser><c:idx val="0"/><c:order val="0"/><c:tx>${reference("str", `${sheet}!$B$1`, ["One"])}</c:tx><c:xVal>${reference("num", `${sheet}!$A$2:$A$${x.length + 1}`, x)}</c:xVal><c:yVal>${reference("num", `${sheet}!$B$2:$B$${x.length + 1}`, y)}</c:yVal></c:ser><c:axId val="1"/><c:axId val="2"/></c:scatterChart>`,
    rows: [["X", "One"], ...x.map((value, at) => [value, y[at]!])]
  })
}

it("puts points of several series below each other", () => {
  // Three points fill rows 2 to 4 and row 5 stays empty, so the second name stands in row 6 and
  // its two points in rows 7 and 8.
  const series = [
    { name: "One", xValues: [1, 2, 3], yValues: [4, 5, 6] },
    { name: "Two", xValues: [7, 8], yValues: [9, 10] }
  ]
  const { chart, sheet } = edit(scatter([1, 2], [3, 4]), {
    kind: "updateScatterChartData",
    handle,
    series
  })
  expect(namesIn(chart, /<c:f>'My ''24'!([^<]*)/g)).toEqual([
    "$B$1",
    "$A$2:$A$4",
    "$B$2:$B$4",
    "$B$6",
    "$A$7:$A$8",
    "$B$7:$B$8"
  ])
  expect(sheet).toContain(`<dimension ref="A1:B8"/>`)
  // Row 5 is not written at all, rather than written without cells.
  expect(namesIn(sheet, /<row r="(\d)"/g)).toEqual(["1", "2", "3", "4", "6", "7", "8"])
  // The heading above the x values belongs to no series, and stays.
  expect(sheet).toContain(`<is><t>X</t></is>`)
})

/**
 * Fits a column chart as it is, so each case below fails for the one thing that it changes.
 */
const one = { name: "One", categories: ["a"], values: [1] }

// The refusals come from several places: the kind of chart, the sheet, and the command's own
// input. In the third case the chart's data end in row 2, so the text in A4 is not part of them.
it.each([
  {
    what: "data of another kind",
    chart: scatter([1], [2]),
    series: [one],
    refusal: "charts of this kind take other data"
  },
  {
    what: "a sheet with merged cells",
    chart: columnChart({ more: `<mergeCells><mergeCell ref="A8:B8"/></mergeCells>` }),
    series: [one],
    refusal: "worksheet mergeCells data layout is not supported"
  },
  {
    what: "a sheet with something else on it",
    chart: chartWithWorkbook({
      plot: `<c:pieChart><c:ser><c:idx val="0"/><c:order val="0"/><c:tx>${reference("str", "'My ''24'!$B$1", ["One"])}</c:tx><c:cat>${reference("str", "'My ''24'!$A$2", ["a"])}</c:cat><c:val>${reference("num", "'My ''24'!$B$2", [1])}</c:val></c:ser></c:pieChart>`,
      rows: [[null, "One"], ["a", 1], [], ["Mine"]]
    }),
    series: [one],
    refusal: "worksheet cell A4 data layout is not supported"
  },
  {
    what: "no series",
    chart: columnChart(),
    series: [],
    refusal: "series must be a non-empty array"
  },
  {
    what: "a name that no file can hold",
    chart: columnChart(),
    series: [{ ...one, name: "a\f" }],
    refusal: "series[0].name contains a forbidden XML character"
  },
  {
    what: "a value too many",
    chart: columnChart(),
    series: [{ ...one, values: [1, 2] }],
    refusal: "series[0] must have a value for each of its points"
  }
])("refuses $what", ({ chart, series, refusal }) => {
  const result = edit(chart, { kind: "updateChartData", handle, series })
  // The message starts with the kind of the command that was refused.
  expect(result.refusal).toBe(`updateChartData: ${refusal}`)
})

// Cases without a sheet name must throw. They have cells without dollar signs, an end left of the
// start, another start than B1, a column in lower case, and an unquoted sheet name that begins
// with a digit.
it.each([
  { formula: "'Q1 ''24'!$B$1", sheetName: "Q1 '24" },
  { formula: "Лист1!$B$1:$B$9", sheetName: "Лист1" },
  { formula: "Sheet1!B1" },
  { formula: "Sheet1!$B$1:$A$9" },
  { formula: "Sheet1!$C$1" },
  { formula: "Sheet1!$b$1" },
  { formula: "1!$B$1" }
])("reads which cells $formula names", ({ formula, sheetName }) => {
  // Column 2 and row 1 are B1, the cell where each formula has to begin.
  const read = () => parseRangeFormula(formula, { column: 2, row: 1 })
  if (sheetName === undefined) expect(read).toThrow("unsupported data layout")
  else expect(read()).toMatchObject({ sheetName })
})
