import { expect, it } from "vitest"
import { axisSamples } from "./axisSamples.ts"
import { halftoneSharpen } from "./halftoneSharpen.ts"
import { FIX, halftoneAxis, halftoneEnlargeTaps, halftoneReduceTaps } from "./halftoneTaps.ts"

it("leaves out no pixel of an axis when it combines them", () => {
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
  const sums = taps.map((list) => list.reduce((total, [, weight]) => total + weight, 0))
  expect(new Set(sums)).toEqual(new Set([sum]))
})

it("sharpens edges and leaves even areas alone", () => {
  const even = new Uint8ClampedArray(27).fill(90)
  halftoneSharpen(even, 3, 3)
  expect(new Set(even)).toEqual(new Set([90]))
  const edge = Uint8ClampedArray.of(80, 80, 80, 160, 160, 160)
  halftoneSharpen(edge, 2, 1)
  expect([edge[0], edge[3]]).toEqual([70, 170])
})
