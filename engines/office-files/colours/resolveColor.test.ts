/*
 * Checks colours from the element to the final hex and alpha. Most cases run XML through
 * `parseColorElement` and `resolveColor` against one shared context; the rest try the placeholder,
 * the HSL conversion and the whole computed scheme.
 */
import { expect, it } from "vitest"
import { elementOf } from "../fixtures/elementOf.ts"
import { hexToHsl, hslToHex } from "./hsl.ts"
import { parseColorElement } from "./parseColor.ts"
import { buildComputedColorScheme, resolveColor } from "./resolveColor.ts"
import type { ColorContext } from "./ResolvedColor.ts"

const srgb = (hex: string) => ({ kind: "srgb", hex }) as const
const scheme = (name: string) => ({ kind: "scheme", scheme: name }) as const

/**
 * dk1 names tx1, which the map leads back to dk1: a loop that must end in black. odd names a slot
 * that exists nowhere, and the small letters of lt1 must come out as capitals.
 */
const context: ColorContext = {
  theme: {
    colorScheme: {
      colors: {
        accent1: srgb("4F81BD"),
        lt1: srgb("ffffff"),
        dk1: scheme("tx1"),
        odd: scheme("no")
      }
    }
  },
  colorMap: { bg1: "lt1", tx1: "dk1" }
}

// The tint of 0 keeps nothing of the black that stands in for the system colour, hence white. With
// lumMod present the offset is applied only there: 0 * 0.75 + 0.25 is 63.75 of 255, rounded to 64,
// or 40 in hexadecimal. Alone, 0.502 - 0.9 is clamped to 0.
it.each([
  { when: "by the map", xml: `<a:schemeClr val="bg1"/>`, hex: "#FFFFFF" },
  { when: "a slot that refers to itself", xml: `<a:schemeClr val="tx1"/>`, hex: "#000000" },
  { when: "a slot that the theme lacks", xml: `<a:schemeClr val="accent2"/>`, hex: "#ED7D31" },
  { when: "a name that nobody knows", xml: `<a:schemeClr val="constructor"/>`, hex: undefined },
  { when: "a placeholder without a colour", xml: `<a:schemeClr val="phClr"/>`, hex: undefined },
  {
    when: "a system colour without its last value",
    xml: `<a:sysClr val="window"><a:tint val="0"/></a:sysClr>`,
    hex: "#FFFFFF"
  },
  {
    when: "half the light",
    xml: `<a:schemeClr val="accent1"><a:shade val="50000"/></a:schemeClr>`,
    hex: "#385D8A"
  },
  {
    when: "modulation and offset together, wherever they stand",
    xml: `<a:srgbClr val="000000"><a:lumOff val="25000"/><a:lumMod val="75000"/></a:srgbClr>`,
    hex: "#404040"
  },
  {
    when: "an offset alone",
    xml: `<a:srgbClr val="808080"><a:lumOff val="-90000"/></a:srgbClr>`,
    hex: "#000000"
  },
  {
    when: "the last alpha",
    xml: `<a:srgbClr val="0000FF"><a:alpha val="10000"/><a:alpha val="40000"/></a:srgbClr>`,
    hex: "#0000FF",
    alpha: 0.4
  }
])("resolves $when", ({ xml, hex, alpha = 1 }) => {
  const color = resolveColor(context, parseColorElement(elementOf(`<f>${xml}</f>`))!)
  // Without an expected hex the whole result must be undefined.
  expect(color).toEqual(hex && { hex, alpha })
})

// The entry has no alpha of its own, so 1 * 0.5 remains.
it("puts the colour of a reference in the place of phClr, and keeps the shades around it", () => {
  const entry = { ...scheme("phClr"), transforms: [{ kind: "shade", value: 50000 }] } as const
  const placeholderColor = { hex: "#4F81BD", alpha: 0.5 }
  expect(resolveColor({ ...context, placeholderColor }, entry)).toEqual({
    hex: "#385D8A",
    alpha: 0.5
  })
})

it("turns colours into hue, saturation and lightness and back", () => {
  const { h, s, l } = hexToHsl("#4472C4")
  expect([h, s, l]).toEqual([0.6067708333333334, 0.5203252032520325, 0.5176470588235295])
  expect(hslToHex(h, s, l)).toBe("#4472C4")
  // Half of 255 is 127.5, which rounds up to 128, or 80 in hexadecimal.
  expect(hslToHex(0, 0, 0.5)).toBe("#808080")
})

it("gives a whole scheme, filled up where the theme has gaps", () => {
  // accent2 comes from the fallback colours, and dk1 is black by way of its loop.
  expect(buildComputedColorScheme(context)).toMatchObject({
    accent1: "#4F81BD",
    accent2: "#ED7D31",
    dk1: "#000000"
  })
})
