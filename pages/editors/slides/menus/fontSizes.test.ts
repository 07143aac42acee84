/*
 * Checks steppedSize on sizes below, in and beyond the list, and at both ends, where a step must
 * change nothing.
 */
import { expect, it } from "vitest"
import { FONT_SIZES, steppedSize } from "./fontSizes.ts"

it("steps from each size to a smaller and a larger one, as far as files go", () => {
  for (const size of [...Array(12).keys(), ...FONT_SIZES, 100, 3999, 4000]) {
    if (size > 1) expect(steppedSize(size, -1)).toBeLessThan(size)
    if (size < 4000) expect(steppedSize(size, 1)).toBeGreaterThan(size)
  }
  expect([steppedSize(1, -1), steppedSize(4000, 1)]).toEqual([1, 4000])
})
