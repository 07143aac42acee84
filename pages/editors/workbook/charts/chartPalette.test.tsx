/*
 * Checks that colours stay with their parts or series when something before them isn't drawn.
 */
import { expect, it } from "vitest"
import { createChartPalette } from "./chartPalette.ts"

const levelsOf = (values: readonly string[]) => [
  { points: values.map((value, index) => ({ index, value })) }
]

const style = { fill: undefined, line: undefined }
const base = { order: undefined, name: undefined, style }
/**
 * Without an index, the place of the series in the list has to stand in for it.
 */
const withPoints = (values: readonly string[]) => ({
  ...base,
  index: undefined,
  xValues: undefined,
  yValues: { kind: "literal", levels: levelsOf(values) } as const,
  isJoined: false,
  isSmooth: false,
  hasMarks: true
})
const hexes = { accent1: "111111", accent2: "222222", accent3: "333333" }
const colors = Object.fromEntries(
  Object.entries(hexes).map(([slot, hex]) => [slot, { kind: "srgb", hex } as const])
)

// The second value is 0, so three slices remain. The second slice is C, at index 2, and takes the
// third accent; D, at index 3, keeps the fill that it has of its own.
it("leaves each part of a pie its colour, also behind one that isn't drawn", () => {
  const pie = {
    ...base,
    index: 0,
    categories: { kind: "literal", levels: levelsOf(["A", "B", "C", "D"]) },
    values: { kind: "literal", levels: levelsOf(["3", "0", "5", "2"]) },
    pointFills: new Map([[3, { kind: "srgb", hex: "AA0000" } as const]])
  } as const
  expect(createChartPalette({ type: "pie", series: [pie] }, { colors }, false)).toMatchObject({
    "--chart-1": "#111111",
    "--chart-2": "#333333",
    "--chart-3": "#AA0000"
  })
})

// The first series has no values and is left out. The other moves to `--chart-1` but still counts
// as place 1, which gives it the second accent.
it("leaves points their colour behind a series without any", () => {
  const series = [withPoints([]), withPoints(["5"])]
  expect(createChartPalette({ type: "scatter", series }, { colors }, false)).toMatchObject({
    "--chart-1": "#222222"
  })
})
