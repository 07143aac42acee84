/*
 * Tests the avatar drawing from the whole picture down to its parts: finished avatars, mirroring,
 * odd sizes and the weighted choice of colours. Where chance would decide, it is repeated or
 * replaced by a fixed number.
 */
import { expect, it } from "vitest"
import { createFinalPattern, reflect, type PatternSymmetry } from "./createFinalPattern.ts"
import { generateAgentPixelAvatar } from "./generateAgentPixelAvatar.ts"
import { randomColor, type WeightedColor } from "./randomColor.ts"

it("draws eight rows of eight cells that read the same from both ends", () => {
  // One drawing could be symmetric by luck, so fifty are checked.
  for (let drawn = 0; drawn < 50; drawn++) {
    const { pixels } = generateAgentPixelAvatar()
    expect(pixels.map((row) => row.length)).toEqual(Array.from({ length: 8 }, () => 8))
    expect(pixels.map((row) => row.toReversed())).toEqual(pixels)
  }
})

const corner = [
  ["a", "b"],
  ["c", "d"]
]

it.each<[PatternSymmetry, boolean, string[]]>([
  ["HORIZONTAL", false, ["ab", "cd", "cd", "ab"]],
  ["HORIZONTAL", true, ["ab", "cd", "ab"]],
  ["VERTICAL", false, ["baab", "dccd"]],
  ["VERTICAL", true, ["bab", "dcd"]],
  ["QUAD", false, ["baab", "dccd", "dccd", "baab"]],
  ["QUAD", true, ["bab", "dcd", "bab"]]
])("mirrors %s, odd: %s", (symmetry, isOdd, rows) => {
  expect(reflect(symmetry, corner, isOdd).map((row) => row.join(""))).toEqual(rows)
})

it.each<PatternSymmetry>(["HORIZONTAL", "VERTICAL", "QUAD"])(
  "makes patterns of any size with the symmetry %s",
  (symmetry) => {
    // Half of 5 is 2.5, so three columns are drawn and the middle one stands once: 2 + 3 = 5.
    const pattern = createFinalPattern(5, 4, symmetry, [["#000000", 1]], 1)
    expect(pattern.map((row) => row.length)).toEqual([5, 5, 5, 5])
  }
)

const colors: readonly WeightedColor[] = [["red"], ["green", 1], ["blue", 3]]

// The weights add up to 4, so 0.25 gives 1: green's sum of 1 is not above it, and blue is taken.
// Without any weight, 0.5 of two items is index 1.
it.each([
  { colors, drawn: 0, color: "green" },
  { colors, drawn: 0.25, color: "blue" },
  { colors, drawn: 0.99, color: "blue" },
  { colors: [["red"], ["green", 0]] as const, drawn: 0.5, color: "green" }
])("picks $color by its weight at $drawn", ({ colors, drawn, color }) => {
  expect(randomColor(colors, () => drawn)).toBe(color)
})
