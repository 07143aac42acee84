/*
 * Checks the arithmetic behind the charts without drawing one: rows are merged, filled and
 * stacked, then come axis texts, the cursor, legend and colours, and last the shapes of single
 * figures. Widths and positions go in as plain numbers, so nothing has to be measured on a screen.
 * Many cases are tables, in which a row holds the input and what must come out.
 */
import { describe, expect, it } from "vitest"
import { coalesceDataByXAxis } from "./data/coalesceDataByXAxis.ts"
import { preprocessChartData } from "./data/preprocessChartData.ts"
import { getReferenceLineBound, includeReferenceLines } from "./data/referenceLines.ts"
import { getChartStackBounds, stackChartData } from "./data/stackChartData.ts"
import { getBoxPlotSummary } from "./distributions/getBoxPlotSummary.ts"
import { getHistogramBarShapes } from "./distributions/getHistogramBarShapes.ts"
import {
  getCategoryLabelInterval,
  getCategoryLabelOverhang,
  getPossibleTicks
} from "./labels/axisLabels.ts"
import {
  createChartTooltipValueFormatter,
  createTickWriter,
  formatChartAxisTick,
  formatChartTooltipValue
} from "./labels/chartValues.ts"
import { getFractionDigitCount, getTooltipFractionDigits } from "./labels/fractionDigits.ts"
import { makeCategoryFormatter } from "./labels/makeCategoryFormatter.ts"
import { wrapName } from "./labels/wrapName.ts"
import { getVisibleLegendCount } from "./renderer/getVisibleLegendCount.ts"
import { normalizeResolvedChartColor } from "./renderer/normalizeResolvedChartColor.ts"
import {
  findCoveringTimestampIndex,
  findNearestTimestampIndex,
  getSynchronizedTooltipCursor
} from "./renderer/timeCursor.ts"
import { getWaterfallSteps } from "./steps/getWaterfallSteps.ts"
import { getBodySpan } from "./treemap/getBodySpan.ts"
import { layOutTiles } from "./treemap/layOutTiles.ts"

/**
 * Sends rows through the whole preparation and keeps only the x and y of each, so a case lists
 * nothing else. Lines are the default because their gaps are filled, which most of the cases are
 * about.
 */
const prepare = (data: readonly object[], variant: "bar" | "line" = "line", keeps = false) =>
  preprocessChartData({
    data: data as readonly Record<string, unknown>[],
    xAxis: "x",
    yAxisKeys: ["y"],
    variant,
    preserveDataOrder: keeps,
    locale: "en"
  }).map((row) => [row["x"], row["y"]])

describe("rows", () => {
  it("merges what has the same x value, and never takes a value away", () => {
    // The third row adds its z to the first, and its empty y leaves the 1 alone. The last row has
    // no x value and is dropped.
    const rows = [{ x: "a", y: 1 }, { x: "b", y: 2 }, { x: "a", y: null, z: 3 }, { y: 9 }]
    expect(coalesceDataByXAxis(rows, "x", ["y", "z"]).map(({ point }) => point)).toEqual([
      { x: "a", y: 1, z: 3 },
      { x: "b", y: 2 }
    ])
  })

  it.each([
    [
      "sorts dates",
      [
        { x: "2024-03", y: 2 },
        { x: "2024-01-15", y: 1 }
      ],
      [
        ["2024-01-15", 1],
        ["2024-03", 2]
      ]
    ],
    [
      "takes no other text for a date",
      [
        { x: "Item 2", y: 2 },
        { x: "Item 1", y: 1 }
      ],
      [
        ["Item 2", 2],
        ["Item 1", 1]
      ]
    ],
    [
      "fills gaps inside a line, and none at its ends",
      [{ x: "a" }, { x: "b", y: 0 }, { x: "c" }, { x: "d" }, { x: "e", y: "3" }, { x: "f" }],
      [
        ["a", undefined],
        ["b", 0],
        ["c", 1],
        ["d", 2],
        ["e", 3],
        ["f", undefined]
      ]
    ],
    [
      "fills none where something stands that nobody can read",
      [
        { x: "a", y: "4%" },
        { x: "b", y: "n/a" },
        { x: "c", y: "−5%" }
      ],
      [
        ["a", 4],
        ["b", null],
        ["c", -5]
      ]
    ],
    [
      "takes a day that no month has for a text",
      [
        { x: "2024-06-31", y: 2 },
        { x: "2024-05-31", y: 1 }
      ],
      [
        ["2024-06-31", 2],
        ["2024-05-31", 1]
      ]
    ],
    [
      "fills them by the time that passed",
      [{ x: "2024-01-01", y: 0 }, { x: "2024-01-02" }, { x: "2024-01-11", y: 10 }],
      [
        ["2024-01-01", 0],
        ["2024-01-02", 1],
        ["2024-01-11", 10]
      ]
    ]
  ])("%s", (_, rows, expected) => {
    // `toEqual` tells `null` from `undefined` inside these pairs, so a value that can’t be read
    // must stay different from an absent one. In the case of gaps inside a line, c lies a third of
    // the way from 0 at b to 3 at e and becomes 1. By time, the 2nd of January is one day of ten
    // and gets 1, where counting rows would give 5.
    expect(prepare(rows)).toEqual(expected)
  })

  it("loses none of two values for the same month", () => {
    // The rows are Jan 5, Jan 7, Feb 7 and then Jan 7 again. The second January disagrees with the
    // first and gets a row of its own, and later Januaries are compared with that one, so the last
    // merges into it.
    const rows = [5, 7, 7].map((y, index) => ({ x: index < 2 ? "Jan" : "Feb", y }))
    expect(prepare([...rows, { x: "Jan", y: 7 }], "bar")).toEqual([
      ["Jan", 5],
      ["Jan", 7],
      ["Feb", 7]
    ])
  })

  it("leaves the gaps of bars, and rows whose order counts", () => {
    // A line would get 2 here, halfway between 1 and 3, but a bar would show it as if it had been
    // given.
    expect(prepare([{ x: 1, y: 1 }, { x: 2 }, { x: 3, y: 3 }], "bar")[1]).toEqual([2, undefined])
    const rows = [
      { x: "a", y: 1 },
      { x: "a", y: 2 }
    ]
    expect(prepare(rows, "line", true)).toHaveLength(2)
  })

  it("stacks up and down from 0, by value or by share", () => {
    const keys = ["a", "b", "c"]
    // The result is grouped by key and then by row, so `first` is the first row of each series. A
    // 0 stands where the stack has got to, at 5, while −2 starts from 0 again because values below
    // zero are summed apart.
    const segments = stackChartData([{ a: 5, b: 0, c: -2 }, { b: 1 }], keys, "stacked")
    expect(segments.map(([first]) => [first!.start, first!.end])).toEqual([
      [0, 5],
      [5, 5],
      [0, -2]
    ])
    expect(getChartStackBounds(segments)).toEqual({ min: -2, max: 5 })
    // Shares are taken of the sizes without their signs: 60 and 40 make 100, so −40 stays −40
    // percent. The second row adds up to 0, and its share must be 0, not the NaN of 0 / 0.
    const shares = stackChartData([{ a: 60, b: -40 }, { a: 0 }], keys, "percentage")
    expect(shares.map((series) => series.map(({ value }) => value))).toEqual([
      [60, 0],
      [-40, undefined],
      [undefined, undefined]
    ])
  })

  it("shows reference lines beyond the data", () => {
    const extent = { min: 0, max: 100 }
    // The result is a function of the data’s extent. A line at 120 lies past 100 and becomes the
    // bound, one at 50 is in view already and sets none, and "data" gives the end of the data
    // itself.
    expect(getReferenceLineBound("auto", [120], "max")(extent)).toBe(120)
    expect(getReferenceLineBound("auto", [50], "max")(extent)).toBeUndefined()
    expect(getReferenceLineBound("data", [50], "max")(extent)).toBe(100)
    // Only the end that the line lies beyond is moved: −5 takes the place of 0, and the text at
    // the other end stays.
    expect(includeReferenceLines([0, "dataMax"], [{ value: -5 }])).toEqual([-5, "dataMax"])
  })
})

/**
 * The formatter gets all the values first, since what one date has to say depends on the others.
 * `Intl` can put a narrow no-break space before AM and PM, so each kind of space is made a plain
 * one.
 */
const writeDates = (...values: readonly string[]) =>
  values.map(makeCategoryFormatter(values, "en")).map((text) => text.replaceAll(/\s/g, " "))

describe("texts", () => {
  // The minus goes before the currency sign, a percent sign stands right at the number, and a unit
  // such as kg follows a space that doesn’t break. The largest and smallest numbers turn to powers
  // of ten, and a text passes unchanged.
  it.each([
    [1234, {}, "1.23K"],
    [-1234, { prefix: "$" }, "-$1.23K"],
    [-5, {}, "-5"],
    [12, { suffix: "%" }, "12%"],
    [12, { suffix: "kg" }, "12\u00a0kg"],
    [1e308, {}, "1E308"],
    [-5e-324, {}, "-5E-324"],
    ["none", {}, "none"]
  ])("writes %s on an axis", (value, affixes, text) => {
    expect(formatChartAxisTick(value, { locale: "en", ...affixes })).toBe(text)
  })

  it("writes values exactly", () => {
    const format = { locale: "en", maximumFractionDigits: 2, unit: "EUR" }
    expect(formatChartTooltipValue(9999.5, format)).toBe("€9,999.5")
    expect(formatChartTooltipValue(17_863, format)).toBe("€17,863")
    // Rounded to two digits this is 0, and the minus sign has to go with the digits.
    expect(formatChartTooltipValue(-0.001, format)).toBe("€0")
    // The value with the most digits decides: 0.125 has three, so a third is written with three.
    // The text "x" adds none, and "0,125" counts as a number.
    for (const data of [[{ a: 0.5 }, { a: 0.125 }, { a: "x" }], [{ a: "0,125" }]]) {
      const write = createChartTooltipValueFormatter({ data, yAxisKeys: ["a"], locale: "en" })
      expect(write(1 / 3)).toBe("0.333")
    }
  })

  it("counts the digits that tell values apart", () => {
    expect([0.125, 1.5e-7, 3].map(getFractionDigitCount)).toEqual([3, 8, 0])
    // Small whole numbers get digits to spare: two for 1 and 2, one for 50, none for 500. The sum
    // 0.1 + 0.2 is stored as 0.30000000000000004, but the noise at its end doesn’t count.
    // Fractions without a short end are cut to six significant digits, as 17.1429 and 543.975.
    const values = [
      [],
      [1, 2],
      [0.5, 0.125],
      [1.5e-7],
      [50],
      [500],
      [0.1 + 0.2],
      [120 / 7],
      [543.974_776_060_12]
    ]
    expect(values.map(getTooltipFractionDigits)).toEqual([0, 2, 3, 8, 1, 0, 1, 4, 3])
  })

  // With three digits, 17,860 and 17,900 would both be 17.9K, so they are written in full. Steps
  // of 500 stay apart as 1K and 1.5K.
  it.each([
    { locale: "en", ticks: [17_850, 17_860, 17_900], texts: ["17,850", "17,860", "17,900"] },
    { locale: "de", ticks: [17_850, 17_860, 17_900], texts: ["17.850", "17.860", "17.900"] },
    { locale: "en", ticks: [0, 500, 1000, 1500], texts: ["0", "500", "1K", "1.5K"] },
    { locale: "en", ticks: [0.000_014_5, 0.000_014_6], texts: ["0.0000145", "0.0000146"] }
  ])("tells $ticks apart in $locale", ({ locale, ticks, texts }) => {
    const write = createTickWriter(ticks, ticks[1]! - ticks[0]!, { locale })
    expect(ticks.map(write)).toEqual(texts)
  })

  // These ranges are hard to divide: 0.3 and its neighbour have no number between them, and from
  // −1e308 to 1e308 the difference is Infinity. A short list also shows that the search comes to
  // an end.
  it.each([
    [0.3, 0.300_000_000_000_000_04],
    [1e300, 1.000_000_000_000_000_2e300],
    [-1e308, 1e308],
    [0, 5e-324],
    [-7, 993]
  ])("finds a few ticks from %s to %s", (smallest, largest) => {
    expect(getPossibleTicks(smallest, largest).length).toBeLessThan(14)
  })

  it("writes dates as short as tells them apart", () => {
    // On one day only the times differ, so the day is left out. Over several days both are needed,
    // unless the time is the same for all, as in the third case. Months keep their year.
    expect(writeDates("2025-03-01T09:00", "2025-03-01T18:30")).toEqual(["9:00 AM", "6:30 PM"])
    expect(writeDates("2025-03-01T09:00", "2025-03-01T18:00", "2025-03-04T09:00")).toEqual([
      "Mar 1, 9:00 AM",
      "Mar 1, 6:00 PM",
      "Mar 4, 9:00 AM"
    ])
    expect(writeDates("2025-03-08T09:00", "2025-03-09T09:00")).toEqual(["Mar 8", "Mar 9"])
    expect(writeDates("2025-03", "2025-04")).toEqual(["Mar 2025", "Apr 2025"])
  })

  it("leaves out labels that would touch, and keeps room for those at the ends", () => {
    const labelWidths = [100, 100, 100, 100, 100]
    // Five labels share 250 pixels, 50 for each, and are 100 wide. Every second one would touch
    // the next, so two are left out between those shown. In 80 pixels only the first remains.
    expect(getCategoryLabelInterval({ labelWidths, plotWidth: 250 })).toBe(2)
    expect(getCategoryLabelInterval({ labelWidths, plotWidth: 80 })).toBe(4)
    // The first label is centred at 25 and reaches 25 pixels past the left edge, partly covered by
    // the room of the value labels. The last one shown is the fourth, which ends at 225 of 250 and
    // needs nothing more.
    expect(
      getCategoryLabelOverhang({ labelWidths, plotWidth: 250, interval: 2, valueLabelWidth: 10 })
    ).toEqual({ left: 7, right: 0 })
    expect(getPossibleTicks(5, 5)).toEqual([5, 5])
    expect(getPossibleTicks(0, 0.3)).toContain(0.15)
  })
})

it("finds the row of a time", () => {
  // A row covers the time up to the next one, and the last row as long as the step before it: 3999
  // still belongs to 3000, but 4000 doesn’t. Before the first row there is none.
  const timestamps = [1000, 2000, 3000]
  const times = [999, 2500, 3999, 4000]
  expect(times.map((time) => findCoveringTimestampIndex(timestamps, time))).toEqual([
    undefined,
    1,
    2,
    undefined
  ])
  // 7 is as far from 5 as from 9. The earlier row wins, also among equal times, and a row without
  // a time is passed over but keeps its index.
  expect(findNearestTimestampIndex([undefined, 5, 5, 9], 7)).toBe(1)
  // The tooltip changes sides at the middle of the five rows, and the middle itself already counts
  // as left.
  const sides = [0, 1, 2, 3, 4].map(
    (row) =>
      getSynchronizedTooltipCursor({ timestamps: [1, 2, 3, 4, 5], axis: "category" }, row).side
  )
  expect(sides).toEqual(["right", "right", "left", "left", "left"])
})

it("folds the end of a legend", () => {
  // Two items take 50 + 8 + 50 = 108 of 110 pixels, but the button for the rest needs a place in
  // the same row, so only one is shown. In two rows all three fit and no button is needed.
  const fit = { itemWidths: [50, 50, 50], moreWidth: 50, width: 110, gap: 8 }
  expect(getVisibleLegendCount({ ...fit, maxRows: 1 })).toBe(1)
  expect(getVisibleLegendCount({ ...fit, maxRows: 2 })).toBe(3)
  expect(getVisibleLegendCount({ ...fit, maxRows: 0 })).toBe(0)
})

// Colours in sRGB get the older form with commas: 120% is cut to 255 and `none` becomes 0. Display
// P3 can hold colours that sRGB can’t, so it stays as it is.
it.each([
  ["rgb(255 0 0 / 50%)", "rgba(255, 0, 0, 0.5)"],
  ["color(srgb 1 0 0 / 0.5)", "rgba(255, 0, 0, 0.5)"],
  ["rgb(120% none 0)", "rgb(255, 0, 0)"],
  ["color(display-p3 1 0 0)", "color(display-p3 1 0 0)"],
  ["rgb(1, 2, 3)", "rgb(1, 2, 3)"],
  ["tomato", "tomato"]
])("writes the colour %s for the charts", (color, written) => {
  expect(normalizeResolvedChartColor(color)).toBe(written)
})

// The measure counts characters, so the limit is 12 of them. "Fresh goat's" has exactly 12 and
// fits, while a word of 15 is cut to 11 and the ellipsis.
it.each([
  ["Rent", ["Rent"]],
  ["Fresh goat's cheese", ["Fresh goat's", "cheese"]],
  ["Kristallisation of whey", ["Kristallisa…", "of whey"]],
  ["Cheese from the valley behind", ["Cheese from", "the valley…"]]
])("writes %j under a bar in two lines at most", (name, lines) => {
  expect(wrapName(name, 12, (text) => text.length)).toEqual(lines)
})

describe("figures", () => {
  it("sums up how values spread, those far out apart", () => {
    // NaN is dropped, which leaves six values. The first quartile lies at 5 × 0.25 = 1.25 in
    // sorted order, between 2 and 3, so it is 2.25. The 40 is no longer the `max`, but the mean
    // still counts it: 55 / 6.
    expect(getBoxPlotSummary([4, 1, 3, 2, 5, 40, Number.NaN])).toEqual({
      min: 1,
      q1: 2.25,
      median: 3.5,
      q3: 4.75,
      max: 5,
      mean: expect.closeTo(55 / 6) as number,
      outliers: [40]
    })
    expect(getBoxPlotSummary([Number.NaN])).toBeUndefined()
  })

  it("leads from sum to sum, past rows without a value", () => {
    const rows = [
      { value: 10, isTotal: false },
      { value: -4, isTotal: false },
      { isTotal: false },
      { isTotal: true },
      { value: 3, isTotal: false },
      { value: 20, isTotal: true }
    ]
    // `Object.values` relies on each step listing its kind, start and end in this order. The row
    // without a value leaves a hole and the sum stays 6. A total without a value shows that sum,
    // while one with a value stands as given, 20, though the steps add up to 9.
    expect(getWaterfallSteps(rows).map((step) => step && Object.values(step))).toEqual([
      ["increase", 0, 10],
      ["decrease", 10, 6],
      undefined,
      ["total", 0, 6],
      ["increase", 6, 9],
      ["total", 0, 20]
    ])
  })

  // A band of 10 around 50 leaves half a pixel free on each side of the bar, a band of 2 only a
  // quarter. The cap is never higher than its bar. A value on the base line has no bar, but its
  // band can still be hovered.
  it.each([
    { bandSize: 10, valuePosition: 40, bar: { x: 45.5, y: 40, width: 9, height: 60 }, cap: 1 },
    {
      bandSize: 2,
      valuePosition: 99.5,
      bar: { x: 49.25, y: 99.5, width: 1.5, height: 0.5 },
      cap: 0.5
    },
    { bandSize: 10, valuePosition: 100, bar: undefined, cap: undefined }
  ])("draws a bar of a histogram in $bandSize pixels", ({ bandSize, valuePosition, bar, cap }) => {
    const shapes = getHistogramBarShapes({
      categoryCenter: 50,
      bandSize,
      basePosition: 100,
      valuePosition,
      plotStart: 0,
      plotSize: 100
    })
    expect(shapes?.hoverBand).toMatchObject({ width: bandSize, height: 100 })
    expect([shapes?.bar?.body, shapes?.bar?.cap.height]).toEqual([bar, cap])
  })

  // A tile gives up a pixel on each side where another may follow, so 10 to 30 becomes 11 to 29,
  // but none at the edge of the room. It keeps at least one pixel, moved back to 99 where it would
  // run out of the 100.
  it.each([
    ["at both edges", 0, 100, [0, 100]],
    ["in the middle", 10, 20, [11, 18]],
    ["as a sliver", 50, 1, [50, 1]],
    ["as a sliver at the end", 99.9, 0.1, [99, 1]]
  ])("draws a tile %s", (_, start, size, expected) => {
    expect(Object.values(getBodySpan(start, size, 100))).toEqual(expected)
  })

  it("shares all of a rectangle out by the values", () => {
    // The values add up to 24 and the room has 2,400 square pixels, so each unit gets 100. The 0
    // keeps its place in the result, with no area.
    const room = { x: 10, y: 0, width: 60, height: 40 }
    const tiles = layOutTiles([6, 0, 6, 4, 3, 2, 2, 1], room)
    const areas = tiles.map(({ width, height }) => Math.round(width * height))
    expect(areas).toEqual([600, 0, 600, 400, 300, 200, 200, 100])
    const worst = tiles.map(({ width, height }) =>
      width > 0 ? Math.max(width / height, height / width) : 1
    )
    // Areas alone would also be right for thin strips, so the longer side must stay under three
    // times the shorter.
    expect(Math.max(...worst)).toBeLessThan(3)
  })
})
