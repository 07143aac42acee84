/*
 * Checks the parts that charts are laid out with, one function at a time: ticks and scales, the
 * manual plot area, strokes, gridlines, clipping, legends, plot groups and texts. Most are called
 * directly with small inputs, without drawing a whole chart. Text widths are measured with the
 * shared context instead of being written down, so the expectations don't depend on a font.
 */
import { describe, expect, it } from "vitest"
import type { ChartManualLayout } from "../../reading/charts/ChartModel.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import { autoZeroValueDomain, computeNiceTicks } from "./axes/ticks.ts"
import { renderValueGridlines } from "./axes/valueAxis.ts"
import { createValueScale } from "./axes/valueScale.ts"
import { aChart, aSeries } from "./fixtures/aChart.ts"
import { axisTitleBox } from "./frame/axisTitles.ts"
import { chartStrokeAttr, renderChartArea } from "./frame/chartStrokes.ts"
import { legendEntries, renderLegendLineKey } from "./frame/legend.ts"
import { manualPlotArea } from "./frame/manualPlotArea.ts"
import { plotClipper } from "./frame/plotClipper.ts"
import { inferredComboPlotGroups, lineSeriesIndexes } from "./frame/plotGroups.ts"
import { withFormattedCategories } from "./frame/withFormattedCategories.ts"
import { wrapChartText } from "./texts/chartTextLines.ts"
import { chartText, ellipsize, measureChartText } from "./texts/chartTexts.ts"

const context = createRendererContext()
const red = { hex: "#FF0000", alpha: 1 }

describe("ticks", () => {
  it.each([
    [0, 100, [0, 20, 40, 60, 80, 100]],
    [0, 7, [0, 1, 2, 3, 4, 5, 6, 7]],
    [-3, 12, [-4, -2, 0, 2, 4, 6, 8, 10, 12]],
    [3, 97, [0, 20, 40, 60, 80, 100]],
    [0, 16, [0, 5, 10, 15, 20]],
    [0, 1, [0, 0.2, 0.4, 0.6, 0.8, 1]],
    [5, 5, [5]],
    [0, 3e-12, [0, 5e-13, 1e-12, 1.5e-12, 2e-12, 2.5e-12, 3e-12]],
    [NaN, 1, []],
    [-Infinity, Infinity, []]
  ])("from %d to %d", (min, max, ticks) => {
    // Compares exactly, so steps have to be free of rounding noise: 3 * 0.2 would give
    // 0.6000000000000001. Equal ends give a single tick, and ends that aren't finite give none.
    expect(computeNiceTicks(min, max)).toEqual(ticks)
  })

  it.each([
    [[90, 100], 90, 100],
    [[80, 100], 0, 100],
    [[-100, -90], -100, -90],
    [[-2, 3], -2, 3],
    [[5], 5, 5],
    [[], 0, 0]
  ])("for %j", (values, min, max) => {
    // Values close together far from zero keep their own range, like 90 to 100, while 80 to 100 is
    // spread enough to begin at 0.
    expect(autoZeroValueDomain(values)).toEqual({ min, max })
  })

  it.each([
    [[1.7e308, -1.7e308], {}],
    [[1e17, 1e17 + 32], {}],
    [[1, 2], { min: 0, max: 1e9, majorUnit: 1 }],
    [[1, 2], { min: 1e17, max: 1e17 + 16, majorUnit: 1 }],
    [[5e-324], {}]
  ])("are never too many: %j on %j", (values, axis) => {
    // A unit of 1 up to 1e9 would give a billion ticks, and at 1e17 adding 1 changes nothing. The
    // scale falls back to nice ticks in such cases, and its ends still have to differ.
    const { ticks, start, end } = createValueScale(values, { id: "", ...axis }, false)
    expect(ticks.length).toBeLessThan(50)
    expect(end).toBeGreaterThan(start)
  })
})

it.each<[Partial<ChartManualLayout>, "bar" | "pie", number, number]>([
  [{ xMode: "edge", wMode: "edge", x: 0.1, w: 0.9 }, "bar", 90, 360],
  [{ xMode: "edge", wMode: "edge", x: 0.1, w: 0.9 }, "pie", 50, 400],
  [{ target: "inner", xMode: "edge", x: 0.1, w: 0.5 }, "bar", 50, 250],
  [{ target: "inner", x: 0.1 }, "bar", 60, 300]
])("puts the plot where %j says, in a %s chart", (layout, chartType, x, w) => {
  const factor = { xMode: "factor", yMode: "factor", wMode: "factor", hMode: "factor" } as const
  const auto = { x: 10, y: 20, w: 300, h: 200 }
  const place = { target: "outer", ...factor, ...layout } as const
  // In a frame 500 wide, edges at 0.1 and 0.9 are 50 and 450. An outer area of a bar chart gives
  // 40 of that to the labels, so 90 and 360 remain; a pie keeps 50 and 400. As a factor, 0.1 is a
  // shift from the automatic place: 10 + 50 = 60.
  expect(manualPlotArea(place, auto, 500, 400, chartType)).toMatchObject({ x, w })
})

it("strokes lines, unless they say that they have no colour", () => {
  const axis = { color: red, width: 1 }
  // A missing colour is taken from the fallback, while null says that there is no line and wins
  // over it.
  expect(chartStrokeAttr({ width: 1 }, axis)).toBe(' stroke="#FF0000" stroke-width="0.5"')
  expect(chartStrokeAttr({ color: { ...red, alpha: 0.5 } })).toBe(
    ' stroke="#FF0000" stroke-opacity="0.5" stroke-width="1"'
  )
  expect(chartStrokeAttr({ color: null }, axis)).toBe("")
  expect(renderChartArea({ fill: null, line: { color: null } }, 9, 9)).toBe("")
  // Without any word about the line, the area gets a grey one. Only an explicit null above removes
  // it.
  expect(renderChartArea({ fill: null }, 9, 9)).toContain('fill="none" stroke="#D9D9D9"')
})

const drawGridlines = (ticks: readonly number[], line = {}) =>
  renderValueGridlines(aChart([]), { id: "", majorGridlines: { line } }, ticks, 0, 1, 0, 0, 9, 9)

it("draws gridlines within the scale only", () => {
  // The scale goes from 0 to 1. A tick just past the end, like 1.0005, still counts as on it, so
  // that rounding can't take the last line away; 1.002 doesn't.
  expect(drawGridlines([0, 1.0005, 1.002]).match(/<line/g)).toHaveLength(2)
  expect(drawGridlines([0], { color: null })).toBe("")
})

it("clips a plot whose axis ends where the file says", () => {
  // An axis without ends of its own needs no clipping, and the content comes back as it was.
  expect(plotClipper([{ id: "" }], 0, 0, 9, 9).clip("a")).toBe("a")
  const { defs, clip } = plotClipper([{ id: "", max: 5 }], 0, 0, 9, 9)
  // The id is generated, so it is read from the definition and then looked for in the reference.
  // Empty content gets no group.
  const id = /id="(chart-plot-[^"]+)"/.exec(defs)![1]
  expect([clip("a"), clip("")]).toEqual([`<g clip-path="url(#${id})">a</g>`, ""])
})

it("names the series or slices in the legend", () => {
  const chart = aChart([[1], [2]], { chartType: "line" })
  const line = ' stroke="#4472C4" stroke-width="3"'
  const color = { hex: "#4472C4", alpha: 1 }
  expect(legendEntries(chart)).toEqual([
    { label: "Series 1", color, line },
    { label: "Series 2", color, line }
  ])
  // Slices are named after categories, not after series. Only the second has its own colour, so
  // the first falls back to the palette.
  const slices = [{ index: 1, color: red }]
  const pie = aChart([], {
    chartType: "pie",
    categories: ["a", "b"],
    series: [aSeries([1, 2], { pointColors: slices })]
  })
  expect(legendEntries(pie)).toEqual([
    { label: "a", color },
    { label: "b", color: red }
  ])
  expect(renderLegendLineKey({ label: "", color, line: "", noMarkers: true }, 0, 0, 9)).toBe("")
})

it("tells the lines of a combination", () => {
  const plotGroups = [
    { chartType: "bar", seriesIndexes: [0], axisIds: [] },
    { chartType: "line", seriesIndexes: [1], axisIds: [] }
  ] as const
  expect(lineSeriesIndexes(aChart([[1], [2]], { chartType: "combo", plotGroups }))).toEqual([1])
  // Series of one type form one group even when they aren't neighbours, in the order in which the
  // types first appear. A series without a type joins none.
  const types = ["line", "bar", undefined, "line"] as const
  const series = types.map((chartType) => aSeries([1], chartType && { chartType }))
  expect(inferredComboPlotGroups(series)).toEqual([
    { chartType: "line", seriesIndexes: [0, 3], axisIds: [] },
    { chartType: "bar", seriesIndexes: [1], axisIds: [] }
  ])
  // The series of a radar chart count as lines until the chart is filled.
  const radar = aChart([[1], [2]], { chartType: "radar" })
  expect(lineSeriesIndexes(radar)).toEqual([0, 1])
  expect(lineSeriesIndexes({ ...radar, radarStyle: "filled" })).toEqual([])
})

it("formats categories that are numbers", () => {
  const chart = aChart([], { categories: ["1", " ", "x"], categoryFormatCode: "0.0" })
  // Number(" ") is 0 in JavaScript, so a blank name needs its own check, or it would turn into
  // "0.0".
  expect(withFormattedCategories(chart).categories).toEqual(["1.0", " ", "x"])
})

it("tells where an emoji in a text stands", () => {
  const place = { x: 100, y: 9, anchor: "end" }
  // The text ends at 100 and the emoji is its last sign, so it begins at 100 minus its own width,
  // whatever stands before it.
  const x = (100 - measureChartText(undefined, "📈", context)).toFixed(2)
  const drawn = chartText("Sales 📈", place, context, undefined)
  expect(drawn).toMatch(new RegExp(`<tspan x="${x}" y="9" text-anchor="start" [^>]*>📈<`))
})

it("wraps and shortens texts to their room", () => {
  const width = (text: string) => measureChartText(undefined, text, context)
  expect(wrapChartText("a bb ccc", width("a bb"), undefined, context)).toEqual(["a bb", "ccc"])
  // A word wider than the room stays whole on its line, and a line break at the end gives an empty
  // line.
  expect(wrapChartText("long\n", 1, undefined, context)).toEqual(["long", ""])
  expect(ellipsize(undefined, "Quarterly", width("Quart…"), context)).toBe("Quart…")
  // When not even the ellipsis fits, nothing is left.
  expect(ellipsize(undefined, "Quarterly", 1, context)).toBe("")
  const turned = axisTitleBox({ text: "Sales", rotation: -90 }, context)
  // A quarter turn makes the height of the text the width of its box.
  expect(turned.w).toBe(turned.textH)
})
