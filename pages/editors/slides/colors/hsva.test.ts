/*
 * Checks the conversion between hex colours and hue, saturation and value in both directions, at
 * known places and over a spread of the whole range.
 */
import { expect, it } from "vitest"
import { colorOf, hexOf, hsvaOf } from "./hsva.ts"

it("finds a colour's place in the picker", () => {
  expect(hsvaOf({ hex: "FF0000", alpha: 1 })).toEqual({ h: 0, s: 1, v: 1, a: 1 })
  expect(hsvaOf({ hex: "000000", alpha: 0.5 })).toEqual({ h: 0, s: 0, v: 0, a: 0.5 })
  expect(hsvaOf({ hex: "0000ff", alpha: 1 }).h).toBe(240)
  expect(hexOf({ h: 120, s: 1, v: 1, a: 1 })).toBe("00FF00")
  expect(hexOf({ h: 360, s: 1, v: 1, a: 1 })).toBe(hexOf({ h: 0, s: 1, v: 1, a: 1 }))
})

it("leads back to each colour that a file may have", () => {
  // The step is 0x10000 less 15, so red mostly climbs by one while blue falls by 15: 000000,
  // 00FFF1, 01FFE2.
  for (let value = 0; value < 0x1000000; value += 65_521) {
    const hex = value.toString(16).padStart(6, "0").toUpperCase()
    expect(colorOf(hsvaOf({ hex, alpha: 1 }))).toEqual({ hex, alpha: 1 })
  }
})
