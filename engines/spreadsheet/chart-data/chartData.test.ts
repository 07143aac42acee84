/*
 * Checks how series as a file describes them become rows, points, names, units and colours for
 * drawing. The helpers at the top build literal series in memory, starting from a bare one and
 * adding levels, a format code or a plot. The tests hand these straight to the data functions and
 * compare plain results. Many expected values depend on a point's place, so gaps and the order of
 * series in the inputs matter.
 */
import { describe, expect, it } from "vitest"
import type {
  CategoryChartSeries,
  ChartDataSource,
  XyChartSeries
} from "../charts/SpreadsheetChart.ts"
import {
  createSpreadsheetCategoryRows,
  createSpreadsheetStockData,
  createSpreadsheetWaterfallData
} from "./categoryRows.ts"
import { createSpreadsheetBoxPlotData, createSpreadsheetPieChartData } from "./namedValues.ts"
import { readSpreadsheetChartDataSourceValues } from "./readDataSourceValues.ts"
import { getAutomaticSeriesColor, getColorOnDark, getSupportedSeriesColor } from "./seriesColors.ts"
import { createUniqueSeriesNames } from "./seriesNames.ts"
import { createSpreadsheetTreemapChartData } from "./treemapData.ts"
import { createMeasuredScatterChartData, createXyPoints } from "./xyData.ts"

/** An empty text stands for a point that the file leaves out. */
const source = (...levels: readonly (readonly string[])[]): ChartDataSource => ({
  kind: "literal",
  levels: levels.map((values) => ({
    points: values.flatMap((value, index) => (value === "" ? [] : [{ index, value }]))
  }))
})
/**
 * With no name here, results fall back to "Series 1" and so on by place. With no style, no colour
 * is found.
 */
const base = {
  index: undefined,
  order: undefined,
  name: undefined,
  style: { fill: undefined, line: undefined }
}
/**
 * What is in more replaces what the lists made, so a test can pass an empty list and give values
 * with a format code instead.
 */
const series = (
  categories: readonly string[],
  values: readonly string[],
  more: Partial<CategoryChartSeries> = {}
): CategoryChartSeries => ({
  ...base,
  categories: source(categories),
  values: source(values),
  ...more
})

/**
 * The format code belongs to the level, which is where units are read from.
 */
const one = (formatCode: string, value: string): ChartDataSource => ({
  kind: "literal",
  levels: [{ formatCode, points: [{ index: 0, value }] }]
})
const half = (formatCode: string): ChartDataSource => one(formatCode, "0.5")

/**
 * The y values have a gap at index 1, so no more than two points can come of them.
 */
const xy = (xValues: readonly string[]): XyChartSeries => ({
  ...base,
  xValues: source(xValues),
  yValues: source(["7", "", "9"]),
  isJoined: false,
  isSmooth: false,
  hasMarks: true
})
const named = (text: string) => ({ name: { kind: "literal", text } as const })

describe("what charts are drawn from", () => {
  it("keeps the parts of a pie that can be drawn, under their names", () => {
    // Zero, -2 and "x" give no slice. The id is the place among all five values, so E keeps "4".
    const only = series(["A", "B", "C", "D", "E"], ["3", "0", "-2", "x", "5"])
    expect(createSpreadsheetPieChartData([only])).toEqual([
      { id: "0", name: "A", value: 3 },
      { id: "4", name: "E", value: 5 }
    ])
    // Two series have no single value for a name, and a pie without slices is undefined, not an
    // empty list.
    expect(createSpreadsheetPieChartData([only, only])).toBeUndefined()
    expect(createSpreadsheetPieChartData([series(["A"], ["-1"])])).toBeUndefined()
  })

  it("joins the levels of categories, and makes no list longer than its points are worth", () => {
    // The outer level has one name, so Q2 stands alone, without a separator.
    expect(readSpreadsheetChartDataSourceValues(source(["Q1", "Q2"], ["2023"]))).toEqual([
      "Q1 · 2023",
      "Q2"
    ])
    // One point allows indexes below 1000 + 100 = 1100. This one is dropped before a list of four
    // billion places could be made.
    const far = { levels: [{ points: [{ index: 4_000_000_000, value: "1" }] }] }
    expect(readSpreadsheetChartDataSourceValues({ kind: "literal", ...far })).toEqual([])
  })

  it("leaves out series without numbers, which keep their place in the count", () => {
    const data = [series([], ["1"]), series([], ["x"]), series([], ["2"])]
    expect(createSpreadsheetBoxPlotData(data)).toEqual([
      { name: "Series 1", values: [1] },
      { name: "Series 3", values: [2] }
    ])
  })

  it("pairs numbers, and counts points whose x values are names", () => {
    // The second point lacks y and the third lacks x, which leaves one pair.
    expect(createXyPoints(xy(["1.5", "2"]))).toEqual([{ x: 1.5, y: 7 }])
    // Names make the points count from 1, and the gap still uses up 2.
    expect(createXyPoints(xy(["Jan", "Feb", "Mar"]))).toEqual([
      { x: 1, y: 7 },
      { x: 3, y: 9 }
    ])
  })

  it("gives each series a name of its own", () => {
    // "Sales 2" belongs to the third series already, so the second skips to 3. "category" is the
    // key that rows keep for themselves.
    expect(createUniqueSeriesNames(["Sales", "Sales", "Sales 2", " ", "category"])).toEqual([
      "Sales",
      "Sales 3",
      "Sales 2",
      "Series 4",
      "category 2"
    ])
  })

  it("puts series with the same categories into rows, gaps and all", () => {
    // The longer series sets three rows. Equal categories aren't merged, a gap leaves its key out,
    // and the third row has no category, so it gets its number.
    const data = [
      series(["N", "N"], ["1", "2"], named("a")),
      series([], ["", "4", "5"], named("b"))
    ]
    expect(createSpreadsheetCategoryRows(data)?.rows).toEqual([
      { category: "N", a: 1 },
      { category: "N", a: 2, b: 4 },
      { category: "3", b: 5 }
    ])
  })

  it.each([
    ["0.0%", "%", 7],
    ['0" %"', "%"],
    ["[h]:mm", "h", 1.68],
    ['"$"#,##0.00_);("$"#,##0.00)', "$"],
    ["#,##0.00\\ [$€-407]", "€"],
    ['0" kg"', "kg"],
    ["0\\ \\k\\g", "kg"],
    ["#,##0", undefined],
    ["[Red]0", undefined],
    // The sign is as wide as the room that is left here.
    ["_-* #,##0.00\\ _€_-", undefined],
    ['#,##0,"K"', undefined]
  ])("writes 0.07 in %s with %s", (formatCode, unit, number = 0.07) => {
    // A row of the table without a third entry expects 0.07 unchanged: a quoted percent sign is
    // mere text, while a real one multiplies by 100 and hours by 24.
    const data = createSpreadsheetCategoryRows([
      series(["A"], [], { values: one(formatCode, "0.07") })
    ])
    expect(data?.series[0]?.unit).toBe(unit)
    expect(data?.rows[0]?.["Series 1"]).toBe(number)
  })

  it.each([
    { when: "days lie unevenly", days: ["45292", "45294", "45301"], isMeasured: true },
    { when: "they are months", days: ["45292", "45323", "45352"], isMeasured: false },
    { when: "they go back", days: ["45301", "45292", "45294"], isMeasured: false },
    { when: "one is no day", days: ["45292", "soon", "45301"], isMeasured: false }
  ])("measures time or gives each row its place: $when", ({ days, isMeasured }) => {
    // Steps of 2 and 7 days are uneven, since 7 is at least twice 2. Months step by 31 and 29,
    // which is too even. "soon" leaves two days for three rows.
    const data = createSpreadsheetCategoryRows([
      series(days, ["1", "2", "3"], { dates: source(days) })
    ])
    // These days stay as the cells count them, not moved to 1970.
    expect(data?.days).toEqual(isMeasured ? days.map(Number) : undefined)
  })

  it("draws percentages beside whole numbers as small as they are", () => {
    const second = { plot: { kind: "line", isOnSecondAxis: true } } as const
    // The first two share an axis but not a unit, so the percentage loses its factor. The third is
    // alone on the second axis and becomes 0.5 * 100 = 50.
    const data = createSpreadsheetCategoryRows([
      series(["A"], [], { values: half("0") }),
      series(["A"], [], { values: half("0%") }),
      series(["A"], [], { values: half("0%"), ...second })
    ])
    expect(data?.rows).toEqual([
      { category: "A", "Series 1": 0.5, "Series 2": 0.5, "Series 3": 50 }
    ])
  })

  it("measures tasks by the days on which they begin", () => {
    const plot = { kind: "bar", stacking: "stacked", axis: { min: 45_292, step: 7 } } as const
    // 45,292 - 25,569 = 19,723. A step is a distance, so it stays 7.
    const axis = { min: 19_723, step: 7 }
    // The length of 3 days isn't moved, but its axis is, because the second series puts days on
    // the same one.
    const data = createSpreadsheetCategoryRows([
      series(["Paint"], [], { values: one("General", "3"), plot }),
      series(["Paint"], [], { values: one("d mmm", "45300"), plot })
    ])
    expect(data).toMatchObject({
      rows: [{ category: "Paint", "Series 1": 3, "Series 2": 19_731 }],
      series: [{ plot: { axis } }, { plot: { axis }, areDays: true }]
    })
  })

  it("puts points over the bars that they count to", () => {
    // x = 2 is the second category, B. 2.5 lies between categories and is left out.
    const points = { ...xy(["2", "", "2.5"]), ...named("Goal") }
    const data = createSpreadsheetCategoryRows([series(["A", "B"], ["1", "3"]), points])
    expect(data).toMatchObject({
      rows: [
        { category: "A", "Series 1": 1 },
        { category: "B", "Series 1": 3, Goal: 7 }
      ],
      series: [
        { plot: { kind: "bar" } },
        { plot: { kind: "line", isJoined: false, hasMarks: true } }
      ]
    })
  })

  it("writes the days and shares of points as their cells do", () => {
    const data = createMeasuredScatterChartData([
      { ...xy([]), xValues: one("d mmm", "45300"), yValues: half("0%") }
    ])
    expect(data).toMatchObject({
      data: [{ points: [{ x: 19_731, y: 50 }] }],
      xUnit: { isDay: true },
      yUnit: { sign: "%" }
    })
  })

  it("knows prices by their order, and volumes by their bars", () => {
    const volume = series(["Mon"], ["900"], { plot: { kind: "bar" } })
    // The volume goes first to show that its plot sets it apart. Three prices fill the last three
    // of four members, so none is an opening price.
    const prices = ["9", "5", "7"].map((value) => series(["Mon"], [value]))
    expect(createSpreadsheetStockData([volume, ...prices])).toEqual([
      { name: "Mon", high: 9, low: 5, close: 7, volume: 900 }
    ])
  })

  it("finds the totals of a waterfall, and the groups of a treemap", () => {
    // The sum has no value, yet its category still makes a row.
    const steps = series(["Start", "Sum"], ["5", ""], { totals: new Set([1]) })
    expect(createSpreadsheetWaterfallData([steps])).toEqual([
      { name: "Start", value: 5, isTotal: false },
      { name: "Sum", value: undefined, isTotal: true }
    ])
    // The gap in the outer level continues the group before it, so b falls under Hard.
    const parts: CategoryChartSeries = {
      ...series([], ["1", "2", "3"]),
      categories: source(["a", "b", "c"], ["Hard", "", "Soft"])
    }
    expect(createSpreadsheetTreemapChartData([parts])).toEqual([
      {
        name: "Hard",
        children: [
          { name: "a", value: 1 },
          { name: "b", value: 2 }
        ]
      },
      { name: "Soft", children: [{ name: "c", value: 3 }] }
    ])
  })

  it("takes colours from the file, and those of the theme for all others", () => {
    const theme = { colors: { accent1: { kind: "srgb", hex: "112233" } } } as const
    const style = {
      fill: { kind: "scheme", scheme: "accent1" },
      line: { kind: "srgb", hex: "FF0000", transforms: [{ kind: "alpha", value: 0 }] }
    } as const
    expect(getSupportedSeriesColor({ style }, "fill", theme)).toBe("#112233")
    // Alpha 0 adds "00". A fully opaque colour gets no such ending.
    expect(getSupportedSeriesColor({ style }, "line", theme)).toBe("#FF000000")
    expect(getSupportedSeriesColor(base, "fill", theme)).toBeUndefined()
    // White has lightness 1 and becomes 1 - 0.86 = 0.14. The last colour, at about 0.53, is seen
    // well enough and stays.
    expect(["#1F3864", "#FFFFFF", "#4F81BD"].map(getColorOnDark)).toEqual([
      "#A9BEE4",
      "#242424",
      "#4F81BD"
    ])
    expect(getAutomaticSeriesColor(0, theme)).toBe("#112233")
  })
})
