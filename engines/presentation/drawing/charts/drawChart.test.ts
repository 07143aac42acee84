/*
 * Draws whole charts with drawChart and reads places, sizes and labels back out of the SVG text.
 * Charts come from the aChart and aSeries fixtures and go through draw, which checks the markup
 * itself before a test looks at it. The numbers helper then collects one attribute in drawing
 * order, so tests that pick the first or third element depend on that order. Many expectations
 * compare elements with each other instead of fixed pixels.
 */
import { expect, it } from "vitest"
import { parseXml } from "../../../office-files/index.ts"
import type { ChartType } from "../../reading/charts/ChartModel.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import type { RendererChart } from "../model/RendererChart.ts"
import { drawChart } from "./drawChart.ts"
import { aChart, aSeries } from "./fixtures/aChart.ts"

const context = createRendererContext()
/**
 * Parsing catches markup that isn't well formed, and the pattern catches numbers that were lost on
 * the way, so a test that only calls this still checks something.
 */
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
  // Near the largest and smallest doubles, a sum with a rounding error, two neighbours (doubles
  // near 1e17 are 16 apart), a negative zero and a gap.
  const odd = [1.7e308, -1.7e308, 5e-324, 0.1 + 0.2, 1e17, 1e17 + 16, -0, null]
  // Four series: the odd values, all zeros, all gaps, and none at all. The last is shorter than
  // its xValues and bubbleSizes.
  const series = [odd, odd.map(() => 0), odd.map(() => null), []].map((values) =>
    aSeries(values, { xValues: odd, bubbleSizes: odd })
  )
  // 1e17 + 1 rounds to 1e17, so the first axis has no length and its unit asks for a vast number
  // of steps. The ratio then divides by zero, which tickRatio turns into 0.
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
  // No series, a series without values, and a frame narrower than its two margins, where the room
  // gets a width of 0 and no plot is drawn.
  draw(aChart([], { chartType }))
  draw(aChart([[]], { chartType, categoryAxis: { majorGridlines: {} } }))
  draw(aChart([odd], { chartType, title: "Odd" }), { w: 0.5, h: 1e9 })
})

it("draws bars as high as their values", () => {
  // A gap gets no rect at all, so the third height is undefined. This also shows that nothing but
  // bars is drawn as a rect here.
  const [one = 0, two = 0, none] = numbers(draw(aChart([[1, 2, null]])), "rect", "height")
  expect(two / one).toBeCloseTo(2, 1)
  expect(none).toBeUndefined()
})

it.each(["pie", "doughnut", "ofPie"] as const)("gives a loss in a %s its slice", (chartType) => {
  // The path data of the slices alone, so that colours and labels don't matter. A loss of 3 has to
  // give the same shapes as a gain of 3.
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
  // 0.4 is to 0.2 as 400 is to 200, so with a scale for each axis the points lie on the tops of
  // the bars. On a shared scale they would lie near zero.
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

it("draws the second axis of lying bars above them", () => {
  const series = ["1", "2"].map((valueAxisId) => aSeries([4, 2], { chartType: "bar", valueAxisId }))
  const barLayout = { direction: "bar" } as const
  const valueAxes = [
    { id: "1", position: "b" },
    { id: "2", position: "t", max: 40 }
  ] as const
  // The second axis ends at 40, far from the bars' values, so its labels can be told from those of
  // the first.
  const svg = draw(aChart([[1, 2]], { series, barLayout, valueAxes }))
  const top = Math.min(...numbers(svg, "rect", "y"))
  // Takes labels of digits only, which leaves out category names such as C1. Those with a smaller
  // y than the topmost bar stand above the plot.
  const labels = [...svg.matchAll(/<text [^>]*y="([^"]*)"[^>]*><tspan[^>]*>(\d+)</g)]
  const above = labels.filter(([, y]) => Number(y) < top).map(([, , text]) => text)
  expect(above).toEqual(["0", "10", "20", "30", "40"])
})

it("draws points against a second axis, too", () => {
  const series = ["2", "4"].map((valueAxisId, at) =>
    aSeries([0, 1 + 999 * at], { xValues: [0, 1], valueAxisId })
  )
  const valueAxes = [
    { id: "1", position: "b" },
    { id: "2", position: "l", max: 1 },
    { id: "3", position: "b", hidden: true },
    { id: "4", position: "r", max: 1000 }
  ] as const
  const svg = draw(aChart([[1, 2]], { chartType: "scatter", series, valueAxes }))
  // The circles come series by series: 0, 1, 0, 1000. 1 of 1 and 1000 of 1000 are both at the top
  // of their own axis, so they share a height.
  const [, one, , thousand] = numbers(svg, "circle", "cy")
  expect(thousand).toBeCloseTo(one!)
  expect(svg).toContain(">1000<")
})

it.each([
  { when: "their values grow to the left", valueAxes: [{ id: "1", reversed: true as const }] },
  { when: "the file has them there", categoryAxis: { labelsHigh: true as const } }
])(
  "names lying bars at the right when $when",
  ({ valueAxes = [{ id: "1" }], categoryAxis = {} }) => {
    const barLayout = { direction: "bar" } as const
    const svg = draw(aChart([[1, 4]], { barLayout, valueAxes, categoryAxis }))
    expect(Number(/<text x="([^"]*)"[^>]*><tspan[^>]*>C1</.exec(svg)?.[1])).toBeGreaterThan(550)
    // The greatest value is 4, with headroom 4.2, so the axis runs from 0 to 5 and has six labels
    // of one digit. Names like C1 don't match.
    expect(svg.match(/<tspan[^>]*>\d</g)).toHaveLength(6)
  }
)

it.each([
  {
    at: "left",
    valueAxes: [
      { id: "1", max: 5, labelsHidden: true as const },
      { id: "2", max: 50 }
    ]
  },
  {
    at: "right",
    valueAxes: [
      { id: "1", max: 5 },
      { id: "2", max: 50, labelsHidden: true as const }
    ]
  }
])("shows no numbers at the $at where the author took them away", ({ at, valueAxes }) => {
  const series = [
    aSeries([4, 2], { chartType: "bar", valueAxisId: "1" }),
    aSeries([40, 20], { chartType: "line", valueAxisId: "2" })
  ]
  const svg = draw(aChart([[1, 2]], { chartType: "combo", series, valueAxes }))
  // Looks for the end of each axis, 5 at the left and 50 at the right. Just the one whose labels
  // aren't hidden may show up.
  expect([svg.includes(">5<"), svg.includes(">50<")]).toEqual([at === "right", at === "left"])
})

it("puts dates where they lie in time, and labels at even steps", () => {
  // The gaps are 1 and 9 days, so the second distance is nine times the first. From 46027 to 46037
  // there are 11 days with both ends counted, and those without a value get a label, too.
  const dates = { days: [46027, 46028, 46037], baseUnit: "days" } as const
  const svg = draw(aChart([[1, 2, 3]], { chartType: "line", dates, categoryFormatCode: "d.m." }))
  const [one = 0, two = 0, three = 0] = numbers(svg, "circle", "cx")
  expect((three - two) / (two - one)).toBeCloseTo(9, 1)
  expect(svg.match(/\d+\.1\./g)).toHaveLength(11)
})

it("shows a line's dashes", () => {
  const series = [aSeries([4, 2], { outline: { dashStyle: "sysDash" } })]
  expect(draw(aChart([[1, 2]], { chartType: "line", series }))).toContain('stroke-dasharray="9 3"')
})

it.each([
  { when: "one axis is logarithmic", valueAxes: [{ id: "1", logBase: 10 }] },
  { when: "values hang down on the second axis", valueAxes: [{ id: "1" }, { id: "2" }] },
  { when: "values grow downwards", valueAxes: [{ id: "1", reversed: true as const }] }
])("has room for the categories when $when", ({ valueAxes }) => {
  // 0.1 has the exponent -1, so the logarithmic axis begins below 1. With two axes the second
  // series goes down to -5 instead.
  const series = [
    aSeries([0.1, 20], { valueAxisId: "1" }),
    aSeries([valueAxes.length > 1 ? -5 : 5, 5], { valueAxisId: valueAxes.at(-1)!.id })
  ]
  const svg = draw(aChart([[1, 2]], { series, valueAxes, categoryLabelsAtZero: true }))
  const at = [...svg.matchAll(/<text [^>]*y="([^"]*)"[^>]*><tspan[^>]*>C\d</g)].map(([, y]) => +y!)
  expect(at).toHaveLength(2)
  // Only the case with a reversed axis has this key. There zero is at the top, and the names
  // belong above the bars.
  const isAbove = valueAxes[0] && "reversed" in valueAxes[0]
  const tops = numbers(svg, "rect", "y")
  for (const y of at) {
    if (isAbove) expect(y).toBeLessThan(Math.min(...tops))
    expect(y).toBeGreaterThan(10)
    expect(y).toBeLessThan(395)
  }
})

it("draws each power as high as the one before on a logarithmic axis", () => {
  const chart = aChart([[10, 100, 1000, 0]], { valueAxes: [{ id: "", logBase: 10 }] })
  const svg = draw(chart)
  // The bars stand on 1, whose exponent is 0, so 10, 100 and 1000 are 1, 2 and 3 high. Zero has no
  // logarithm and is put at the lowest end: its rect exists, with a height of 0, unlike that of a
  // gap.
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
  // The bars go from the first series to the last: 10 to 12 rises and is white, 12 to 11 falls and
  // is dark. The middle series has no part in this.
  expect([...svg.matchAll(/<rect [^>]*fill="(#\w+)"/g)].map(([, fill]) => fill)).toEqual([
    "#FFFFFF",
    "#404040"
  ])
})

it("draws some slices of a pie as a bar beside it, and one for them all", () => {
  const secondPlot = { type: "bar", pointIndexes: [2, 3], size: 50 } as const
  const svg = draw(aChart([[4, 3, 2, 1]], { chartType: "ofPie", secondPlot }))
  // Slices for 4 and 3, and one for the 2 and 1 that moved to the bar. The two rects are these
  // parts.
  expect(svg.match(/<path/g)).toHaveLength(3)
  const [two = 0, one = 0] = numbers(svg, "rect", "height")
  expect(two / one).toBeCloseTo(2, 1)
})

it("draws markers as the file has them", () => {
  const white = { hex: "#FFFFFF", alpha: 1 }
  // "constructor" is no symbol, but each plain object inherits a property of that name. It has to
  // end as the circle, like other unknown names.
  const series = ["diamond", "constructor"].map((symbol) =>
    aSeries([1], { marker: { symbol, size: 9, fill: white, line: { color: white } } })
  )
  const svg = draw(aChart([[1]], { chartType: "line", series }))
  expect(svg).toMatch(/<polygon points="[^"]*" fill="#FFFFFF" stroke="#FFFFFF"/)
  expect(numbers(svg, "circle", "r")).toEqual([6])
})

it("keeps a chart of very many points small", () => {
  const many = Array.from({ length: 100_000 }, (_, index) => index)
  // Fewer than 20 characters for each value, which is too little for a rect each, so points have
  // to be left out.
  expect(draw(aChart([many])).length).toBeLessThan(2_000_000)
  const texts = aChart([[1]], { categories: ["word ".repeat(100_000)], title: "w".repeat(100_000) })
  expect(draw(texts).length).toBeLessThan(20_000)
})
