/*
 * Checks the way of a chart from XML to display model, and from there to live values from cells.
 * Small builders put together chart XML of the standard and the newer form, which the cases vary
 * by a fragment or a replacement. Tests that resolve formulas pass in a function that answers for
 * the sheet, so they state themselves which values, format and column count the cells have. The
 * last table checks how references turn into areas.
 */
import { describe, expect, it } from "vitest"
import { createSpreadsheetChartsFromDisplayMetadata } from "./createSpreadsheetCharts.ts"
import { parseChartReference } from "./parseChartReference.ts"
import { parseChartXmlForDisplay } from "./parseChartXmlForDisplay.ts"
import { resolveSpreadsheetChartFormulas } from "./resolveSpreadsheetChartFormulas.ts"
import { isCategorySeries } from "./SpreadsheetChart.ts"

const C = "http://schemas.openxmlformats.org/drawingml/2006/chart"
const CX = "http://schemas.microsoft.com/office/drawing/2014/chartex"
const A = "http://schemas.openxmlformats.org/drawingml/2006/main"

const points = (values: readonly string[]) =>
  values.map((value, idx) => `<c:pt idx="${idx}"><c:v>${value}</c:v></c:pt>`).join("")
const names = `<c:cat><c:strRef><c:f>Data!$A$2:$A$3</c:f><c:strCache>${points(["North", "South"])}</c:strCache></c:strRef></c:cat>`
/**
 * The spaces in the first value show whether text is kept as written. The format code 0.0 is also
 * what later tests replace to try other codes.
 */
const numbers = `<c:val><c:numRef><c:f>Data!$B$2:$B$3</c:f><c:numCache><c:formatCode>0.0</c:formatCode>${points([" 1 ", "2"])}</c:numCache></c:numRef></c:val>`
const heading = `<c:tx><c:strRef><c:f>Data!$B$1</c:f><c:strCache>${points(["Sold"])}</c:strCache></c:strRef></c:tx>`
/**
 * What is passed in stands between the name and the categories, where a test can add a style, a
 * marker or smoothing.
 */
const series = (more = "") => `<c:ser><c:idx val="0"/>${heading}${more}${names}${numbers}</c:ser>`
const titled = (text: string) =>
  `<c:title><c:tx><c:rich><a:p><a:r><a:t>${text}</a:t></a:r></a:p></c:rich></c:tx></c:title>`
const standard = (plot: string, title = "") =>
  `<c:chartSpace xmlns:c="${C}" xmlns:a="${A}"><c:chart>${title}<c:plotArea>${plot}</c:plotArea></c:chart></c:chartSpace>`
/**
 * The one data block has the id 0, and the series names it by its dataId; without that match the
 * series would have no dimensions.
 */
const chartEx = (layout: string, data: string, more = "") =>
  `<cx:chartSpace xmlns:cx="${CX}"><cx:chartData><cx:data id="0">${data}</cx:data></cx:chartData><cx:chart><cx:plotArea><cx:plotAreaRegion><cx:series layoutId="${layout}"><cx:dataId val="0"/>${more}</cx:series></cx:plotAreaRegion></cx:plotArea></cx:chart></cx:chartSpace>`
const dimension = (kind: "num" | "str", type: string, value: string) =>
  `<cx:${kind}Dim type="${type}"><cx:f>_xlchart.v1.0</cx:f><cx:lvl><cx:pt idx="0">${value}</cx:pt></cx:lvl></cx:${kind}Dim>`

const read = (xml: string) => parseChartXmlForDisplay(xml, "chart.xml").displayModel
/**
 * Series with x and y values have no plot of their own, so they come back whole.
 */
const readPlots = (xml: string) =>
  read(standard(xml))?.series.map((one) => (isCategorySeries(one) ? one.plot : one))
/** On the other side than usual. */
const axis = (id: number): string =>
  `<c:valAx><c:axId val="${id}"/><c:crosses val="max"/></c:valAx>`
/**
 * There is a formula but no cache, so values can come only from the function that resolves it.
 */
const cells = (name: string): string =>
  `<c:${name}><c:numRef><c:f>Data!A1:A2</c:f></c:numRef></c:${name}>`

describe("chart parts", () => {
  it.each([
    ["column", `<c:barChart><c:barDir val="col"/>${series()}</c:barChart>`],
    ["bar", `<c:barChart><c:barDir val="bar"/>${series()}</c:barChart>`],
    [
      "combined",
      `<c:barChart><c:barDir val="col"/>${series()}</c:barChart><c:lineChart>${series()}</c:lineChart>`
    ],
    ["doughnut", `<c:doughnutChart>${series()}</c:doughnutChart>`],
    ["radar", `<c:radarChart>${series()}</c:radarChart>`],
    ["stock", `<c:stockChart>${series()}</c:stockChart>`]
  ])("gives a %s chart", (type, plot) => {
    expect(read(standard(plot))?.type).toBe(type)
  })

  it("reads names, cells, what they held, and colours", () => {
    const fill = `<c:spPr><a:solidFill><a:schemeClr val="accent2"/></a:solidFill></c:spPr>`
    const title = `<c:title><c:tx><c:rich><a:p><a:r><a:t>By </a:t></a:r><a:r><a:t>region</a:t></a:r></a:p></c:rich></c:tx></c:title>`
    const model = read(standard(`<c:pieChart>${series(fill)}</c:pieChart>`, title))
    expect(model).toMatchObject({
      title: { kind: "literal", text: "By region" },
      series: [
        {
          name: { kind: "formula", formula: "Data!$B$1", text: "Sold" },
          style: { fill: { scheme: "accent2" } },
          categories: { kind: "formula", formula: "Data!$A$2:$A$3" },
          values: {
            levels: [
              {
                formatCode: "0.0",
                points: [
                  { index: 0, value: " 1 " },
                  { index: 1, value: "2" }
                ]
              }
            ]
          }
        }
      ]
    })
  })

  it("reads what the author fixed of axes, lines and gaps", () => {
    // The line chart names the value axis by the id 7, and so the limits, step and format of that
    // axis reach the plot of the series.
    const axes = `<c:catAx>${titled("Region")}<c:scaling><c:orientation val="maxMin"/></c:scaling></c:catAx><c:valAx>${titled("Sold")}<c:axId val="7"/><c:scaling><c:logBase val="10"/><c:max val="0.5"/><c:min val="0.1"/></c:scaling><c:numFmt formatCode="0%" sourceLinked="0"/><c:majorUnit val="0.2"/></c:valAx>`
    const line = series(`<c:marker><c:symbol val="none"/></c:marker><c:smooth val="1"/>`)
    const xml = standard(`<c:lineChart>${line}<c:axId val="7"/></c:lineChart>${axes}`)
    // The element is put in by replacement because it belongs to the chart, beside the plot area,
    // and the builder closes the chart itself.
    const model = read(xml.replace("</c:chart>", `<c:dispBlanksAs val="span"/></c:chart>`))
    // No title is given for the chart, so its only series lends it the name Sold. The axis has a
    // title with the same text.
    expect(model).toMatchObject({
      isReversed: true,
      gaps: "joined",
      title: { text: "Sold" },
      axisNames: { categories: "Region", values: "Sold" }
    })
    expect(model?.series).toMatchObject([
      {
        plot: {
          kind: "line",
          isSmooth: true,
          axis: { min: 0.1, max: 0.5, step: 0.2, isLogarithmic: true, formatCode: "0%" }
        }
      }
    ])
  })

  it("tells the second axis from a first one on the other side, and dots from lines", () => {
    const dots = series(`<c:spPr><a:ln><a:noFill/></a:ln></c:spPr>`)
    const bars = `<c:barChart><c:varyColors/>${series()}<c:axId val="1"/></c:barChart>`
    // The only value axis crosses at the far end and still isn't a second one. The strict
    // comparison also fails on keys that shouldn't be there, such as isOnSecondAxis.
    expect(readPlots(bars + axis(1))).toEqual([{ kind: "bar", hasManyColors: true }])
    expect(
      readPlots(
        `${bars}<c:lineChart>${dots}<c:axId val="2"/></c:lineChart>${axis(1)}${axis(2)}`
      )?.[1]
    ).toEqual({ kind: "line", isOnSecondAxis: true, isJoined: false, hasMarks: true })
  })

  it("reads newer charts, where the names of categories win over those of places", () => {
    // The place comes first in the block, so taking the first string dimension would give the
    // wrong name. The order of preference has to decide.
    const data =
      dimension("str", "entityId", "place") +
      dimension("str", "cat", "name") +
      dimension("num", "size", "7")
    expect(read(chartEx("treemap", data))).toMatchObject({
      type: "treemap",
      series: [
        {
          categories: { levels: [{ points: [{ index: 0, value: "name" }] }] },
          values: { levels: [{ points: [{ index: 0, value: "7" }] }] }
        }
      ]
    })
    // The same layout without binning is a column chart.
    const binning = "<cx:layoutPr><cx:binning/></cx:layoutPr>"
    expect(read(chartEx("clusteredColumn", data, binning))?.type).toBe("histogram")
  })

  it.each([
    ["a document type", `<!doctype c>${standard("")}`, "chart-parse-failed"],
    ["broken XML", "<c:chartSpace", "chart-parse-failed"],
    ["a map", chartEx("regionMap", ""), "unsupported-chart"],
    ["something else", "<svg/>", "unsupported-chart"]
  ])("warns of %s, and shows nothing", (_, xml, reason) => {
    // A part that can't be shown gives one warning in place of a model. XML that breaks off is a
    // failed parse, while well-formed XML of another kind is unsupported.
    const { displayModel, warnings } = parseChartXmlForDisplay(xml, "chart.xml")
    expect(displayModel).toBeUndefined()
    expect(warnings).toMatchObject([{ reason, partPath: "chart.xml" }])
  })
})

const anchor = { startRow: 0, startColumn: 0, endRow: 9, endColumn: 5 }
/**
 * Of the three references one gives a chart: the second has no anchor, and the third names a part
 * that isn't there.
 */
const makeCharts = (plot: string, more = "") =>
  createSpreadsheetChartsFromDisplayMetadata({
    chartParts: [
      { partPath: "a.xml", xml: standard(plot).replace("</c:chart>", `${more}</c:chart>`) }
    ],
    chartBearingDrawings: [
      {
        attachment: { worksheet: { name: "Data" } },
        references: [
          { id: "1", zIndex: 0, anchor, chartPartPath: "a.xml" },
          { id: "2", zIndex: 1, chartPartPath: "a.xml" },
          { id: "3", zIndex: 2, anchor, chartPartPath: "gone.xml" }
        ]
      }
    ]
  }).charts

it("shows what the cells hold now, and the same chart when they hold the same", async () => {
  const charts = makeCharts(`<c:lineChart>${series()}</c:lineChart>`)
  expect(charts.map(({ id, dataState }) => [id, dataState])).toEqual([["1", "fallback"]])
  const asked: string[] = []
  // The cells have one row more than the cache, which ends at South, so the live chart must grow.
  // The answer for the name is empty, and the text Sold from the file has to stay.
  const answers: Readonly<Record<string, readonly string[]>> = {
    "Data!$A$2:$A$3": ["North", "South", "East"],
    "Data!$B$2:$B$3": ["1", "2", "5"],
    "Data!$B$1": []
  }
  const refresh = (shown: typeof charts) =>
    resolveSpreadsheetChartFormulas(shown, ({ formula, valueType }) => {
      asked.push(`${valueType} ${formula}`)
      return { type: "resolved", values: answers[formula]! }
    })
  const { charts: live } = await refresh(charts)
  expect(asked).toEqual([
    // The only series names the chart, too.
    "display Data!$B$1",
    "display Data!$A$2:$A$3",
    "display Data!$B$1",
    "raw Data!$B$2:$B$3"
  ])
  expect(live).toMatchObject([
    {
      dataState: "live",
      displayModel: {
        series: [{ name: { text: "Sold" }, values: { levels: [{ formatCode: "0.0" }] } }]
      }
    }
  ])
  const [{ displayModel }] = live as [(typeof live)[number]]
  // The first value had spaces around it in the cache and now reads as the cells give it. The
  // third point is new.
  expect(displayModel.series).toMatchObject([
    { values: { levels: [{ points: [{ value: "1" }, { value: "2" }, { value: "5" }] }] } }
  ])
  // This asks for the very same object, so a refresh without changes gives callers nothing new to
  // draw.
  expect((await refresh(live)).charts[0]).toBe(live[0])
  // Cells that can't be found take the chart back to what the file held, even after it was live.
  const gone = await resolveSpreadsheetChartFormulas(live, () => ({ type: "unresolved" }))
  expect(gone.charts).toMatchObject([
    { dataState: "fallback", displayModel: charts[0]!.fallbackDisplayModel }
  ])
})

it("joins the points of a scatter chart, and keeps bubbles as large as their cells say", async () => {
  const points = `<c:ser>${cells("xVal")}${cells("yVal")}</c:ser>`
  // No style or marker is given, so this is what a scatter chart does by default. Bubbles, below,
  // stay apart.
  expect(read(standard(`<c:scatterChart>${points}</c:scatterChart>`))?.series).toMatchObject([
    { isJoined: true }
  ])
  const bubbles = points.replace("</c:ser>", `${cells("bubbleSize")}</c:ser>`)
  // Every formula gets the same answer, so the size 3 shows that bubble sizes are resolved too.
  const { charts } = await resolveSpreadsheetChartFormulas(
    makeCharts(`<c:bubbleChart>${bubbles}</c:bubbleChart>`),
    () => ({ type: "resolved", values: ["3"] })
  )
  expect(charts[0]?.displayModel.series).toMatchObject([
    { isJoined: false, bubbleSize: { levels: [{ points: [{ index: 0, value: "3" }] }] } }
  ])
})

it("follows the format of its cells, and reads hidden ones where its author wants them", async () => {
  // Replacing a string changes its first match only, which here is the format code.
  const plot = `<c:lineChart>${series()}</c:lineChart>`.replace("0.0", "General")
  const asked: unknown[] = []
  const refresh = async (charts: ReturnType<typeof makeCharts>, formatCode: string) => {
    const found = await resolveSpreadsheetChartFormulas(charts, ({ withHidden }) => {
      asked.push(withHidden)
      return { type: "resolved", values: ["0.5"], formatCode }
    })
    return found.charts
  }
  const charts = await refresh(makeCharts(plot, `<c:plotVisOnly val="0"/>`), "0.0")
  // The chart sets plotVisOnly to 0, and each of its requests must then ask for hidden cells as
  // well.
  expect(new Set(asked)).toEqual(new Set([true]))
  expect((await refresh(charts, "0.0"))[0]).toBe(charts[0])
  // The value is 0.5 as before and only the format differs, which must be enough to give a changed
  // chart.
  expect((await refresh(charts, "0%"))[0]?.displayModel.series).toMatchObject([
    { values: { levels: [{ formatCode: "0%" }] } }
  ])
})

// The cells are given row by row. With two columns the outer names fill the first column; with
// three they fill the first row. Both have to end as the same levels.
it.each([
  ["beside each other", ["Fruit", "Apple", "", "Pear", "Nuts", "Almond"], 2],
  ["below each other", ["Fruit", "", "Nuts", "Apple", "Pear", "Almond"], 3]
])("finds the levels of categories in cells that lie %s", async (_, values, columnCount) => {
  const unread = "<c:cat><c:strRef><c:f>Data!A2:B4</c:f></c:strRef></c:cat>"
  const plot = `<c:lineChart>${series().replace(names, unread)}</c:lineChart>`
  const { charts } = await resolveSpreadsheetChartFormulas(makeCharts(plot), () => ({
    type: "resolved",
    values,
    columnCount
  }))
  // Inner names come first, as in a file. The blank after Fruit stays a point with index 1, so
  // places still match.
  const levels = [
    ["Apple", "Pear", "Almond"],
    ["Fruit", "", "Nuts"]
  ].map((level) => ({ points: level.map((value, index) => ({ index, value })) }))
  expect(charts[0]?.displayModel.series).toMatchObject([{ categories: { levels } }])
})

// General says nothing about the form of a number, so the 0% of the cells takes its place; 0.0 is
// a choice of the chart and stays.
it.each([
  { written: "General", shown: "0%" },
  { written: "0.0", shown: "0.0" }
])("writes numbers as the cells do, unless the chart says more than $written", async (codes) => {
  const plot = `<c:lineChart>${series()}</c:lineChart>`.replace("0.0", codes.written)
  const { charts } = await resolveSpreadsheetChartFormulas(makeCharts(plot), () => ({
    type: "resolved",
    values: ["0.5"],
    formatCode: "0%"
  }))
  expect(charts[0]?.displayModel.series).toMatchObject([
    { values: { levels: [{ formatCode: codes.shown }] } }
  ])
})

// Areas are written as sheet, first row, first column, last row and last column, counted from 0,
// so $A$2:$B$3 gives 1, 0, 2, 1.
it.each([
  ["Data!$A$2:$B$3", [["Data", 1, 0, 2, 1]]],
  ["'Jan''s sheet'!C1", [["Jan's sheet", 0, 2, 0, 2]]],
  ["$A$1:$A$2", [["Own", 0, 0, 1, 0]]],
  [
    "(Data!A1:A2,Data!C1)",
    [
      ["Data", 0, 0, 1, 0],
      ["Data", 0, 2, 0, 2]
    ]
  ],
  ["Sales", [["Data", 4, 0, 4, 0]]],
  ["[0]!Sales", [["Data", 4, 0, 4, 0]]],
  ["Ring", undefined],
  ["Data!#REF!", undefined],
  ["[2]Data!A1", undefined],
  ["OFFSET(Data!A1,1,0)", undefined]
])("finds the cells of %s", (formula, expected) => {
  // Ring stands for itself. The count of names left runs from 10 down to 0, and then the search
  // gives up; without it the recursion wouldn't end.
  const meanings: Readonly<Record<string, string>> = { Sales: "=Data!$A$5", Ring: "Ring" }
  const areas = parseChartReference(formula, "Own", (name) => meanings[name])
  expect(
    areas?.map(({ sheetName, range }) => [
      sheetName,
      range.startRow,
      range.startColumn,
      range.endRow,
      range.endColumn
    ])
  ).toEqual(expected)
})
