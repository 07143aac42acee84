/*
 * Checks the image effects from their binary records down to the single curves, hues and kernels.
 * The table of effects packs a GUID and settings into a record, parses it and applies the result
 * to a picture of one colour, so the expected middle pixel can be worked out by hand. The other
 * tests call the helpers directly for order, neutral settings, exponents and conservation of the
 * blurred sum.
 */
import { expect, it } from "vitest"
import { f32, i16, i32, join, type Piece } from "../../fixtures/pack.ts"
import { blurKernel, effectBlur } from "./blur.ts"
import { CURVE, curveAdjustmentLut, midtoneGamma } from "./curveTables.ts"
import { parseImageEffect } from "./parseImageEffect.ts"
import { gdipHue } from "./redEye.ts"

const grey = [100, 100, 100, 255]
const pink = [200, 100, 100, 255]

/** The colour of a picture of one colour after an effect. */
function after(guid: string, settings: Piece, color: readonly number[], size = 1): number[] {
  const record = join([packGuid(guid), i32(settings.length), settings])
  const effect = parseImageEffect(new DataView(record.buffer), 0, record.length)
  const data = Uint8Array.from({ length: size * size * 4 }, (_, i) => color[i % 4]!)
  // Byte offset of the middle pixel: for size 9 it is row 4, column 4, so (9 * 4 + 4) * 4 = 160.
  const middle = (size * (size >> 1) + (size >> 1)) * 4
  const result = effect?.apply({ data, width: size, height: size }, null)
  return [...(result?.data.subarray(middle, middle + 4) ?? [])]
}

/**
 * The first three groups are stored as numbers and the last eight bytes in text order, as readGuid
 * takes them apart.
 */
function packGuid(guid: string): Piece {
  const [a, b, c, ...rest] = guid.split("-")
  const bytes = rest.join("").match(/../g) ?? []
  return join([
    i32(Number.parseInt(a!, 16)),
    i16(Number.parseInt(b!, 16), Number.parseInt(c!, 16)),
    Uint8Array.from(bytes, (byte) => Number.parseInt(byte, 16))
  ])
}

/**
 * Red and green give half of themselves to each colour and blue gives nothing: pink becomes (200 +
 * 100) / 2 = 150.
 */
const toGrey = [
  0.5, 0.5, 0.5, 0, 0, 0.5, 0.5, 0.5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1
]

it.each([
  {
    effect: "colour matrix",
    guid: "718f2615-7933-40e3-a511-5f68fe14dd74",
    settings: f32(...toGrey),
    from: pink,
    to: [150, 150, 150, 255]
  },
  {
    effect: "brightness",
    guid: "d3a1dbe1-8ec4-4c17-9f4c-ea97ad1c343d",
    settings: i32(20, 0),
    from: pink,
    to: [220, 120, 120, 255]
  },
  {
    effect: "black saturation of red alone",
    guid: "dd6a0022-58e4-4a67-9d9b-d48eb881a53d",
    settings: i32(CURVE.blackSaturation, 1, 100),
    from: grey,
    to: [0, 100, 100, 255]
  },
  {
    effect: "hue by a third of the circle",
    guid: "8b2dd6c3-eb07-4d87-a5f0-7108e26a9c5f",
    settings: i32(120, 0, 0),
    from: pink,
    to: [100, 200, 100, 255]
  },
  {
    effect: "no colour left",
    guid: "8b2dd6c3-eb07-4d87-a5f0-7108e26a9c5f",
    settings: i32(0, -100, 0),
    from: pink,
    to: [150, 150, 150, 255]
  },
  {
    effect: "levels that change nothing",
    guid: "99c354ec-2a31-4f3a-8c34-17a803b33a25",
    settings: i32(100, 0, 0),
    from: pink,
    to: pink
  },
  {
    effect: "no tint",
    guid: "1077af00-2848-4441-9489-44ad4c2d7a2c",
    settings: i32(40, 0),
    from: pink,
    to: pink
  },
  {
    effect: "blur of one colour",
    guid: "633c80a4-1843-482b-9ef2-be2834c5fdd4",
    settings: join([f32(3), i32(0)]),
    from: pink,
    to: pink
  },
  {
    effect: "sharpening of one colour",
    guid: "63cbf3ee-c526-402c-8f71-62c540bf5142",
    settings: f32(3, 50),
    from: pink,
    to: pink
  },
  {
    effect: "red eye, in an area that reaches outside",
    guid: "74d29d05-69a4-4266-9549-3cc52836b632",
    settings: i32(1, -5, -5, 50, 50),
    from: [180, 30, 30, 255],
    to: [30, 30, 30, 255]
  }
])("applies: $effect", ({ guid, settings, from, to }) => {
  // With 9 pixels a side the red eye area is cut to the whole picture and its centre falls on the
  // middle pixel, which turns to (30 + 30) / 2.
  expect(after(guid, settings, from, 9)).toEqual(to)
})

it("ignores effects that it does not know or that are cut short", () => {
  expect(after("00000000-0000-0000-0000-000000000000", i32(1), grey)).toEqual([])
  // A colour matrix needs 100 bytes of settings, and here there are 4.
  expect(after("718f2615-7933-40e3-a511-5f68fe14dd74", i32(1), grey)).toEqual([])
})

it("keeps lighter levels lighter in every curve", () => {
  for (const adjustment of Object.values(CURVE)) {
    // Runs past the range of several curves on purpose, since intensities are clamped. Equal
    // neighbours pass, as clipped levels repeat.
    for (let intensity = -255; intensity <= 255; intensity += 15) {
      const levels = Array.from(curveAdjustmentLut(adjustment, intensity)!)
      expect(levels).toEqual(levels.toSorted((a, b) => a - b))
    }
  }
})

// Three rows also cover the clean-up of intensities: -0.7 is cut to 0, 300 is clamped to 255 and
// -4 to 0.
it.each([
  { name: "exposure", unchanged: 0 },
  { name: "density", unchanged: 0 },
  { name: "contrast", unchanged: 0 },
  { name: "highlight", unchanged: 0 },
  { name: "shadow", unchanged: -0.7 },
  { name: "midtone", unchanged: 0 },
  { name: "whiteSaturation", unchanged: 300 },
  { name: "blackSaturation", unchanged: -4 }
] as const)("changes nothing at the neutral intensity: $name", ({ name, unchanged }) => {
  expect(curveAdjustmentLut(CURVE[name], unchanged)).toEqual(
    Uint8Array.from({ length: 256 }, (_, i) => i)
  )
  // A fractional adjustment matches no curve and is not rounded to a neighbour.
  expect(curveAdjustmentLut(2.5, 0)).toBeNull()
})

// Each segment halves the way left to 100 and adds 1 to gamma: 25 is half of the first, so 1.5,
// and 75 starts the third, so 3. Positive values take the reciprocal.
it.each([
  { t: 0, gamma: 1 },
  { t: 25, gamma: Math.fround(1 / 1.5) },
  { t: 50, gamma: 0.5 },
  { t: 100, gamma: Math.fround(0.1) },
  { t: -75, gamma: 3 },
  { t: -100, gamma: 10 }
])("gives midtone $t the exponent $gamma", ({ t, gamma }) => {
  expect(midtoneGamma(t)).toBe(gamma)
})

it.each([
  { color: [255, 0, 0], hue: 0 },
  { color: [255, 255, 0], hue: 43 },
  { color: [0, 255, 0], hue: 86 },
  { color: [0, 0, 255], hue: 170 }
] as const)("finds hue $hue", ({ color: [r, g, b], hue }) => {
  expect(gdipHue(r, g, b)).toBe(hue)
})

// Radius 2 blurs at full size, while 30 is reduced by a factor of 4 and interpolated back. The
// square starts 40 pixels from the edge, beyond the reach of both.
it.each([2, 30])("spreads a point by a radius of %i without losing any of it", (radius) => {
  const side = 101
  const src = new Uint8Array(side * side * 4)
  // A square, since one pixel would vanish in the rounding between the two passes.
  for (let i = 0; i < 400; i++)
    src[((40 + Math.floor(i / 20)) * side + 40 + (i % 20)) * 4 + 3] = 255
  const blurred = effectBlur(src, side, side, radius, null, true)
  const sum = blurred.reduce((total, value) => total + value, 0)
  expect(sum / (400 * 255)).toBeCloseTo(1, 1)
  // Two pixels left of the square, so the blur must have spread outwards.
  expect(blurred[(50 * side + 38) * 4 + 3]).toBeGreaterThan(0)
  expect(blurKernel(0.4)).toHaveLength(3)
})
