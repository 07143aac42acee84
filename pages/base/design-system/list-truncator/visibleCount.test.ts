/*
 * Checks how widths are packed into lines and how many items stay once the overflow item claims
 * room. A line may be filled exactly: 50 + 10 + 50 fits into 110.
 */
import { expect, it } from "vitest"
import { computeVisibleCount, countLines } from "./visibleCount.ts"

it.each([
  { widths: [50, 50, 50], containerWidth: 110, lines: 2 },
  { widths: [50, 50, 50], containerWidth: 170, lines: 1 },
  { widths: [500], containerWidth: 100, lines: 1 },
  { widths: [0, 50], containerWidth: 100, lines: 1 },
  { widths: [], containerWidth: 100, lines: 0 }
])("$widths in $containerWidth px take $lines lines", ({ lines, ...packed }) => {
  expect(countLines({ ...packed, gap: 10 })).toBe(lines)
})

// All three take 40 + 8 + 40 + 8 + 40 = 136 px. With the overflow item, two take 126 and one takes
// 78.
it.each([
  { when: "the overflow item needs room too", containerWidth: 100, lines: 1, count: 1 },
  { when: "there is a second line", containerWidth: 100, lines: 2, count: 3 },
  { when: "not even the overflow item fits", containerWidth: 100, lines: 0, count: 0 },
  { when: "nothing is measured yet", containerWidth: 0, lines: 1, count: 3 }
])("shows $count of three items when $when", ({ count, ...room }) => {
  const list = { itemWidths: [40, 40, 40], overflowWidth: 30, gap: 8, ...room }
  expect(computeVisibleCount(list)).toBe(count)
})
