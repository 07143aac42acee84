/*
 * Checks the building blocks of stretching one by one on inputs small enough to work out by hand:
 * which pixels an axis picks, that weights add up, and what sharpening, dithering and despeckling
 * do to a few colours.
 */
import { expect, it } from "vitest"
import { axisSamples } from "./axisSamples.ts"
import { ditherFilteredSource, ditherPixels } from "./ditherPixels.ts"
import { halftonePairDespeckle } from "./halftonePairDespeckle.ts"
import { halftoneSharpen } from "./halftoneSharpen.ts"
import { FIX, halftoneAxis, halftoneEnlargeTaps, halftoneReduceTaps } from "./halftoneTaps.ts"

it("leaves out no pixel of an axis when it combines them", () => {
  // The middles of the two halves fall on floor(1 * 4 / 4) = 1 and floor(3 * 4 / 4) = 3, counted
  // from 10.
  expect(axisSamples(10, 4, 2, false, false)).toEqual([[11], [13]])
  expect(axisSamples(10, 4, 2, false, true)).toEqual([
    [10, 11],
    [12, 13]
  ])
  expect(axisSamples(10, 4, 2, true, false)).toEqual([[12], [10]])
  expect(axisSamples(10, 0, 2, false, false)).toEqual([])
})

it.each([
  { when: "three pixels become two", taps: halftoneReduceTaps(3, 2, false), sum: FIX },
  { when: "seven become three, mirrored", taps: halftoneReduceTaps(7, 3, true), sum: FIX },
  { when: "two become five", taps: halftoneEnlargeTaps(2, 5), sum: 1 },
  { when: "none is added or lost", taps: halftoneAxis(0, 3, 3, false), sum: 1 }
])("shares out whole pixels when $when", ({ taps, sum }) => {
  // The set holds a single value only if every destination pixel has the same total.
  const sums = taps.map((list) => list.reduce((total, [, weight]) => total + weight, 0))
  expect(new Set(sums)).toEqual(new Set([sum]))
})

it("sharpens edges and leaves even areas alone", () => {
  const even = new Uint8ClampedArray(27).fill(90)
  halftoneSharpen(even, 3, 3)
  expect(new Set(even)).toEqual(new Set([90]))
  // For the 80, the neighbours are 80 three times, as edges repeat, and 160: (320 - 400) / 8 =
  // -10.
  const edge = Uint8ClampedArray.of(80, 80, 80, 160, 160, 160)
  halftoneSharpen(edge, 2, 1)
  expect([edge[0], edge[3]]).toEqual([70, 170])
})

it.each([0, 1, 77, 128, 254, 255])("dithers an area of %i without changing its colour", (level) => {
  // 65 is the period of the pattern, so the area meets each threshold equally often and the mean
  // can be compared.
  const area = new Uint8ClampedArray(65 * 65 * 3).fill(level)
  ditherPixels(area, 65, 65, { startX: 3, startY: 60 })
  // Neighbouring steps lie 255 / 127 apart, which rounds to 2 or 3.
  expect(Math.max(...area) - Math.min(...area)).toBeLessThanOrEqual(3)
  expect(area.reduce((sum, value) => sum + value, 0) / area.length).toBeCloseTo(level, 0)
})

it("reads the rows at the edges of a source again", () => {
  const source = Uint8ClampedArray.of(0, 0, 0, 255, 255, 255)
  const rowsFor = (height: number, flipY: boolean) => {
    const start = { startX: 0, startY: 0 }
    const pixels = ditherFilteredSource(source, 1, 2, 1, height, start, flipY)
    return Array.from(pixels.filter((_, index) => index % 3 === 0))
  }
  // 11 is more than 5 * 2, so no row is added above and one below; a height of 4 adds two on each
  // side. Dithering leaves 0 and 255 as they are.
  expect(rowsFor(11, true)).toEqual([0, 255, 255])
  expect(rowsFor(4, false)).toEqual([0, 0, 0, 255, 255, 255])
})

it("averages a checker that is two pixels thick, and no even strip", () => {
  const [a, b] = [
    [10, 20, 30],
    [21, 20, 31]
  ] as const
  // The rows are a b a a and b a b a: the first three columns form the checker, and the last is
  // even.
  const strip = Uint8ClampedArray.from([a, b, a, a, b, a, b, a].flat())
  halftonePairDespeckle(strip, 4, 2, true)
  const mean = [16, 20, 31]
  expect([...strip]).toEqual([mean, mean, mean, a, mean, mean, mean, a].flat())
})
