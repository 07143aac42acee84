/*
 * Checks the colour adjustment from both ends: which records the reader accepts, and what accepted
 * values do to single colours. Records are built from the defaults with a few fields changed; the
 * colour cases hand such an object straight to the adjustment without reading it.
 */
import { expect, it } from "vitest"
import { i16 } from "../../fixtures/pack.ts"
import {
  DEFAULT_COLOR_ADJUSTMENT,
  readColorAdjustment,
  type ColorAdjustment
} from "../../replay/ColorAdjustment.ts"
import { colorAdjustRgb } from "./colorAdjustRgb.ts"
import { illuminantCube, lookupIlluminant } from "./illuminants.ts"

function read(changes: Partial<ColorAdjustment>): ColorAdjustment | null {
  // Changed fields keep the place they have in the defaults, so the values come out in the order
  // of the record.
  const fields = Object.values({ ...DEFAULT_COLOR_ADJUSTMENT, ...changes })
  // The leading 24 is the size in bytes: this word and eleven fields of two bytes each.
  const data = i16(24, ...fields)
  return readColorAdjustment(new DataView(data.buffer), 0)
}

// Refused cases have one field beyond its range; accepted ones sit on a limit, such as gamma
// 65,000, which must be read back unsigned.
it.each<{ changes: Partial<ColorAdjustment>; isTaken: boolean }>([
  { changes: { flags: 4 }, isTaken: false },
  { changes: { illuminant: 9 }, isTaken: false },
  { changes: { redGamma: 65_001 }, isTaken: false },
  { changes: { redGamma: 65_000, blueGamma: 2500 }, isTaken: true },
  { changes: { referenceWhite: 5999 }, isTaken: false },
  { changes: { contrast: 101 }, isTaken: false },
  { changes: { contrast: -100, redGreenTint: 100 }, isTaken: true }
])("takes an adjustment only when all of it is in range: $changes", ({ changes, isTaken }) => {
  expect(read(changes)).toEqual(isTaken ? { ...DEFAULT_COLOR_ADJUSTMENT, ...changes } : null)
})

// Without colourfulness, red leaves its grey: 255 * 0.299 = 76.2, so 76. With black at 0.4, the
// value 100 is 0.392 and falls to 0.
it.each<{ when: string; changes: Partial<ColorAdjustment>; color: number[]; becomes: number[] }>([
  { when: "nothing changes", changes: {}, color: [1, 2, 3], becomes: [1, 2, 3] },
  { when: "it is a negative", changes: { flags: 1 }, color: [0, 255, 100], becomes: [255, 0, 155] },
  {
    when: "no colour is left",
    changes: { colorfulness: -100 },
    color: [255, 0, 0],
    becomes: [76, 76, 76]
  },
  {
    when: "dark counts as black",
    changes: { referenceBlack: 4000 },
    color: [100, 255, 0],
    becomes: [0, 255, 0]
  },
  {
    when: "the device's own light shines",
    changes: { illuminant: 6 },
    color: [9, 99, 199],
    becomes: [9, 99, 199]
  }
])("adjusts colours: $when", ({ changes, color, becomes }) => {
  const rgbs = Uint8Array.from(color)
  colorAdjustRgb(rgbs, { ...DEFAULT_COLOR_ADJUSTMENT, ...changes })
  expect(Array.from(rgbs)).toEqual(becomes)
})

// The cube is scaled by white's brightest channel, so red is exactly 1 here and the others lie
// below it.
it("makes white yellow in the light of a lamp and leaves black black", () => {
  const [r, g, b] = lookupIlluminant(illuminantCube(1)!, 1, 1, 1)
  expect(r).toBe(1)
  expect(g).toBeLessThan(0.9)
  expect(b).toBeLessThan(g)
  expect(lookupIlluminant(illuminantCube(1)!, 0, 0, 0)).toEqual([0, 0, 0])
})
