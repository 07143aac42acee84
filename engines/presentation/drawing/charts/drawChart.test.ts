import { expect, it } from "vitest"
import { parseXml } from "../../../office-files/index.ts"
import type { ChartType } from "../../reading/charts/ChartModel.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import type { RendererChart } from "../model/RendererChart.ts"
import { drawChart } from "./drawChart.ts"
import { aChart, aSeries } from "./fixtures/aChart.ts"

const context = createRendererContext()
const draw = (chart: RendererChart, frame = { w: 600, h: 400 }) => {
  const svg = drawChart(chart, frame, context)
  parseXml(`<g>${svg}</g>`)
  expect(svg).not.toMatch(/NaN|Infinity|undefined/)
  return svg
}
/** Of all drawn elements of that name, one attribute. */
const numbers = (svg: string, element: string, attribute: string) =>
  [...svg.matchAll(new RegExp(`<${element} [^>]*?\\b${attribute}="([^"]*)"`, "g"))].map(
    ([, text]) => Number(text)
  )

const types: readonly ChartType[] = [
  "bar",
  "line",
  "area",
  "pie",
  "doughnut",
  "ofPie",
  "radar",
  "scatter",
  "bubble",
  "surface",
  "combo"
]

it.each(types)("draws odd numbers in a %s chart", (chartType) => {
  const odd = [1.7e308, -1.7e308, 5e-324, 0.1 + 0.2, 1e17, 1e17 + 16, -0, null]
  const series = [odd, odd.map(() => 0), odd.map(() => null), []].map((values) =>
    aSeries(values, { xValues: odd, bubbleSizes: odd })
  )
  const axes = [
    { id: "1", min: 1e17, max: 1e17 + 1, majorUnit: 1e-9, majorGridlines: {} },
    { id: "2" }
  ]
  for (const valueAxes of [axes, axes.slice(1)]) {
    draw(
      aChart([odd], {
        chartType,
        series,
        valueAxes,
        title: "Odd",
        legend: { position: "r", overlay: false }
      })
    )
  }
  draw(aChart([], { chartType }))
  draw(aChart([[]], { chartType, categoryAxis: { majorGridlines: {} } }))
  draw(aChart([odd], { chartType, title: "Odd" }), { w: 0.5, h: 1e9 })
})

it("draws bars as high as their values", () => {
  const [one = 0, two = 0, none] = numbers(draw(aChart([[1, 2, null]])), "rect", "height")
  expect(two / one).toBeCloseTo(2, 1)
  expect(none).toBeUndefined()
})

it.each(["pie", "doughnut", "ofPie"] as const)("gives a loss in a %s its slice", (chartType) => {
  const slices = (values: readonly number[]) =>
    draw(aChart([values], { chartType })).match(/ d="[^"]*"/g)
  expect(slices([4, -3, 2])).toEqual(slices([4, 3, 2]))
})

const barPlaces = (reversed?: true) =>
  numbers(draw(aChart([[1, 2]], { categoryAxis: reversed ? { reversed } : {} })), "rect", "x")

it("puts the first category last on a reversed axis", () => {
  expect(barPlaces()[0]).toBeLessThan(barPlaces()[1]!)
  expect(barPlaces(true)[0]).toBeGreaterThan(barPlaces(true)[1]!)
})

it.each(["l", "r"] as const)("draws lines against a second axis at %s", (position) => {
  const bars = aSeries([400, 200], { chartType: "bar", valueAxisId: "1" })
  const line = aSeries([0.4, 0.2], { chartType: "line", valueAxisId: "2" })
  const valueAxes = [{ id: "1" }, { id: "2", position }]
  const svg = draw(aChart([[1, 2]], { chartType: "combo", series: [bars, line], valueAxes }))
  const tops = numbers(svg, "rect", "y")
  for (const [index, y] of numbers(svg, "circle", "cy").entries())
    expect(y).toBeCloseTo(tops[index]!, 0)
  // Its labels stand on the free side, or they would lie over those of the first.
  expect(Math.max(...numbers(svg, "text", "x"))).toBeGreaterThan(550)
})

it("draws each power as high as the one before on a logarithmic axis", () => {
  const chart = aChart([[10, 100, 1000, 0]], { valueAxes: [{ id: "", logBase: 10 }] })
  const svg = draw(chart)
  const [ten = 0, hundred = 0, thousand = 0, none] = numbers(svg, "rect", "height")
  expect([hundred / ten, thousand / ten, none]).toEqual([
    expect.closeTo(2, 1),
    expect.closeTo(3, 1),
    0
  ])
  expect(svg).toContain(">1000<")
})

it("marks how far prices went, and where they ended", () => {
  const marks = { highLowLines: {}, upDownBars: {}, chartType: "line" } as const
  const svg = draw(
    aChart(
      [
        [10, 12],
        [14, 13],
        [12, 11]
      ],
      marks
    )
  )
  expect([...svg.matchAll(/<rect [^>]*fill="(#\w+)"/g)].map(([, fill]) => fill)).toEqual([
    "#FFFFFF",
    "#404040"
  ])
})

it("draws some slices of a pie as a bar beside it, and one for them all", () => {
  const secondPlot = { type: "bar", pointIndexes: [2, 3], size: 50 } as const
  const svg = draw(aChart([[4, 3, 2, 1]], { chartType: "ofPie", secondPlot }))
  expect(svg.match(/<path/g)).toHaveLength(3)
  const [two = 0, one = 0] = numbers(svg, "rect", "height")
  expect(two / one).toBeCloseTo(2, 1)
})

it("draws markers as the file has them", () => {
  const white = { hex: "#FFFFFF", alpha: 1 }
  const series = ["diamond", "constructor"].map((symbol) =>
    aSeries([1], { marker: { symbol, size: 9, fill: white, line: { color: white } } })
  )
  const svg = draw(aChart([[1]], { chartType: "line", series }))
  expect(svg).toMatch(/<polygon points="[^"]*" fill="#FFFFFF" stroke="#FFFFFF"/)
  expect(numbers(svg, "circle", "r")).toEqual([6])
})

it("keeps a chart of very many points small", () => {
  const many = Array.from({ length: 100_000 }, (_, index) => index)
  expect(draw(aChart([many])).length).toBeLessThan(2_000_000)
  const texts = aChart([[1]], { categories: ["word ".repeat(100_000)], title: "w".repeat(100_000) })
  expect(draw(texts).length).toBeLessThan(20_000)
})
