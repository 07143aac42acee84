/*
 * Checks the geometry and text helpers of the chart series with small numbers that can be worked
 * out by hand: bar stacks and slots, label places, line runs, pie slices and heatmap colours. Most
 * expected values are plain coordinates or short strings, so a change in rounding or in the order
 * of SVG attributes shows up here too.
 */
import { describe, expect, it } from "vitest"
import type { ChartDataLabel } from "../../reading/charts/ChartModel.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import { aChart, aSeries } from "./fixtures/aChart.ts"
import { barSlotLayout } from "./series/barSlotLayout.ts"
import { barStacks } from "./series/barStacks.ts"
import { barLabelCenter, pointDataLabel, renderPieDataLabels } from "./series/dataLabels.ts"
import { heatmapColor } from "./series/heatmapColor.ts"
import { labelZeroLineRatio } from "./series/labelZeroLineRatio.ts"
import { linePolylines } from "./series/linePolylines.ts"
import { pieSlice } from "./series/pieSlice.ts"

const context = createRendererContext()
/**
 * Every part is off, so each test names just the parts it wants shown.
 */
const label = (more: Partial<ChartDataLabel> = {}): ChartDataLabel => ({
  showCategoryName: false,
  showValue: false,
  showPercent: false,
  separator: ", ",
  ...more
})

/**
 * Reduces each stack to pairs of start and end, with null for a blank point.
 */
const stackedBars = (...args: Parameters<typeof barStacks>) =>
  barStacks(...args).map(({ bars }) => bars.map((bar) => bar && [bar.start, bar.end]))

const labelRatio = (values: number[], categoryLabelsAtZero = true) =>
  labelZeroLineRatio(aChart([values], { categoryLabelsAtZero }))

describe("bars", () => {
  const stacked = { barLayout: { grouping: "stacked" } } as const
  const percent = { barLayout: { grouping: "percentStacked" } } as const

  it("stand beside or upon each other", () => {
    expect(stackedBars(aChart([[2, null]]))).toEqual([[[0, 2], null]])
    // Gains and losses grow apart from zero; with `separateSigns` false, the loss goes back from 2
    // to 1.
    expect(stackedBars(aChart([[2], [-1]], stacked))).toEqual([[[0, 2]], [[0, -1]]])
    expect(stackedBars(aChart([[2], [-1]], stacked), false)).toEqual([[[0, 2]], [[2, 1]]])
    // The categories total 4 and 2 in absolute values, so 1 becomes 0.25 and -1 becomes -0.5.
    const shares = [
      [
        [0, 0.25],
        [0, -0.5]
      ],
      [
        [0.25, 1],
        [0, 0.5]
      ]
    ]
    expect(
      stackedBars(
        aChart(
          [
            [1, -1],
            [3, 1]
          ],
          percent
        )
      )
    ).toEqual(shares)
    // A total of zero must not turn the bar into NaN.
    expect(stackedBars(aChart([[0]], percent))).toEqual([[[0, 0]]])
  })

  // In the first case the default gap of 150 gives 70 / (2 + 1.5) = 20 for a bar, with half the
  // gap, 15, before it. In the second, an overlap of 50 gives 120 / (3 - 1 + 0.5) = 48. The third
  // gap is cut to 500, and a stack counts as one bar.
  it.each([
    [70, 2, {}, { offset: 15, size: 20, step: 20 }],
    [120, 3, { gapWidth: 50, overlap: 50 }, { offset: 12, size: 48, step: 24 }],
    [70, 2, { gapWidth: 600, overlap: 100 }, { offset: 175 / 6, size: 70 / 6, step: 0 }],
    [70, 2, { gapWidth: 250, grouping: "stacked" as const }, { offset: 25, size: 20, step: 0 }]
  ])("share %d pixels: %d with %j", (slot, count, barLayout, expected) => {
    const chart = aChart(
      Array.from({ length: count }, () => [1]),
      { barLayout }
    )
    const { offset, size, step } = barSlotLayout(chart, slot)
    expect(offset).toBeCloseTo(expected.offset)
    expect(size).toBeCloseTo(expected.size)
    expect(step).toBeCloseTo(expected.step)
  })

  it("have their labels where they end, or within a stack", () => {
    // The bar runs from 100 up to 20, so the pad of 5 + 3 is negative: inside the end is 28,
    // outside it 12.
    const centers = [undefined, "ctr", "inEnd", "inBase", "outEnd"].map((position) => [
      barLabelCenter(position, 100, 20, 5, false),
      barLabelCenter(position, 100, 20, 5, true)
    ])
    expect(centers).toEqual([
      [12, 60],
      [60, 60],
      [28, 28],
      [92, 92],
      [12, 12]
    ])
  })

  it("carry the categories at zero when some hang down", () => {
    // There is no ratio without a value below zero, nor with the setting off.
    expect([labelRatio([1, 2]), labelRatio([-1, 2], false)]).toEqual([undefined, undefined])
    expect(labelRatio([-2, 2])).toBeCloseTo(0.5)
  })
})

it("ends a line at a blank point, or joins it across", () => {
  // The blank at the start must not leave an empty line.
  const points = [null, { px: 1, py: 2 }, null, { px: 3, py: 4.567 }]
  expect(linePolylines(points, "gap")).toEqual(["1,2", "3,4.57"])
  expect(linePolylines(points, "span")).toEqual(["1,2 3,4.57"])
})

it("draws slices, and a circle for one that is all", () => {
  expect(pieSlice(50, 50, 10, 0, 0, "")).toBe("")
  // An SVG arc that ends where it starts draws nothing, hence the circle.
  expect(pieSlice(50, 50, 10, 0, 2 * Math.PI, "a")).toBe('<circle cx="50" cy="50" r="10" a/>')
  expect(pieSlice(50, 50, 10, 0, Math.PI / 2, "a")).toBe(
    '<path d="M 50,50 L 60,50 A 10 10 0 0,1 50,60 Z" a/>'
  )
})

it("labels the slices of a pie in their middle", () => {
  const series = aSeries([1, null, 1], {
    dataLabels: Array.from({ length: 3 }, () => label({ showPercent: true }))
  })
  // From the top, each half has its middle at the right or left, 10 from the centre: 60 and 40.
  // The blank point takes no angle and gets no label.
  const labels = renderPieDataLabels(aChart([]), series, 2, 50, 50, 20, 10, { w: 9, h: 9 }, context)
  expect([...labels.matchAll(/<tspan x="(\d+)"/g)].map(([, x]) => x)).toEqual(["60", "40"])
  expect(labels.match(/50%/g)).toHaveLength(2)
})

/**
 * The share of 0.256 is what the tests see as 26%.
 */
const labelLines = (more: Partial<ChartDataLabel>, value: number | null = 1.234) => {
  const series = aSeries([value], { dataLabels: [label(more)] })
  return pointDataLabel(aChart([[1]]), series, 0, context, 0.256)?.lines
}

it("writes category, value and share into a label", () => {
  const all = { showCategoryName: true, showValue: true, showPercent: true }
  expect(labelLines(all)).toEqual(["C1, 1.23, 26%"])
  // A format without a percent sign applies to the value alone.
  expect(labelLines({ ...all, separator: "\n", formatCode: "0.0" })).toEqual(["C1", "1.2", "26%"])
  expect(labelLines({ showValue: true, formatCode: "General" })).toEqual(["1.23"])
  expect([labelLines({}), labelLines(all, null)]).toEqual([undefined, undefined])
})

it("colours heights from blue to red", () => {
  // 9 shows that heights above 1 stay red. `map` passes an index too, which heatmapColor doesn't
  // take.
  const colors = [0, 0.125, 0.25, 0.5, 0.75, 0.875, 1, 9].map(heatmapColor)
  expect(colors.join(" ")).toBe("#0000ff #0080ff #00ffff #00ff00 #ffff00 #ff8000 #ff0000 #ff0000")
})
