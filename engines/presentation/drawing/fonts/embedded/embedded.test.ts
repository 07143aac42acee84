/*
 * Checks the way from an embedded font back to a usable one, both whole and step by step. A small
 * subset of Carlito is packed by the fixtures and decoded again, while glyphs, runs and headers
 * are written by hand as bytes, so that each expected value can be worked out on paper. The last
 * test damages a good file at random and accepts either a result or an EotDecodeError.
 */
import { beforeAll, expect, it } from "vitest"
import { viewOf } from "../files/fontTables.ts"
import { randomNumbers } from "../fixtures/damage.ts"
import { googleFont, parseFont } from "../fixtures/readFonts.ts"
import { packLzcomp, wrapEot, writeEot, writeMtx } from "../fixtures/writeEot.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import { subsetFont } from "../subsets/subsetFont.ts"
import { decodeEot } from "./decodeEot.ts"
import { decompressLzcomp } from "./decompressLzcomp.ts"
import { decompressMicroTypeExpress } from "./decompressMicroTypeExpress.ts"
import { EotDecodeError } from "./EotDecodeError.ts"
import { expandRunLength } from "./expandRunLength.ts"
import { rebuildGlyphs } from "./rebuildGlyphs.ts"

const TEXT = "Ag8é%ÅB"
let carlito: ParsedFont
let small: Uint8Array

beforeAll(async () => {
  carlito = await parseFont(googleFont("Carlito_400Regular"))
  // The subset keeps the files small; the whole font stays at hand as the measure to compare with.
  small = (await subsetFont(carlito, TEXT, "Carlito", null, () => {}))!
})

it("draws a font the same after it was embedded in a deck", async () => {
  const embedded = await parseFont(decodeEot(writeEot(small)))
  // Compared with the whole font and not with the subset, so a fault in either subsetting or
  // embedding shows.
  expect(embedded.outline(TEXT, 0, 0, 100)).toBe(carlito.outline(TEXT, 0, 0, 100))
})

it("reads fonts that are stored as they are, or with all bits of a key turned", () => {
  expect(decodeEot(wrapEot(small, 0))).toEqual(small)
  // Turning the same bits twice gives the first value back, so decoding has to apply 0x50 once
  // more.
  const turned = small.map((byte) => byte ^ 0x50)
  expect(decodeEot(wrapEot(turned, 0x1000_0000))).toEqual(small)
})

it.each([
  { permissions: 0x0, isUsable: true },
  { permissions: 0x2, isUsable: false },
  { permissions: 0x4, isUsable: true },
  { permissions: 0x8, isUsable: true }
])("uses a font with the permissions $permissions: $isUsable", ({ permissions, isUsable }) => {
  // Kept as a function, because toThrow has to make the call itself to catch the error.
  const decode = () => decodeEot(wrapEot(small, 0, permissions))
  if (isUsable) expect(decode()).toEqual(small)
  else expect(decode).toThrow(EotDecodeError)
})

// The first byte of the data is the flag's, from 0 to 127.
it.each([
  { flag: 0, data: [5], x: 0, y: -5 },
  { flag: 1, data: [5], x: 0, y: 5 },
  { flag: 9, data: [255], x: 0, y: 1279 },
  { flag: 10, data: [5], x: -5, y: 0 },
  { flag: 13, data: [5], x: 261, y: 0 },
  { flag: 20, data: [0x34], x: -4, y: -5 },
  { flag: 21, data: [0x34], x: 4, y: -5 },
  { flag: 22, data: [0x34], x: -4, y: 5 },
  { flag: 27, data: [0x34], x: 4, y: 21 },
  { flag: 83, data: [0xff], x: 64, y: 64 },
  { flag: 84, data: [1, 2], x: -2, y: -3 },
  { flag: 119, data: [255, 255], x: 768, y: 768 },
  { flag: 123, data: [0x12, 0x34, 0x56], x: 0x123, y: 0x456 },
  { flag: 127, data: [1, 2, 3, 4], x: 258, y: 772 }
])("places a point with the flag $flag at $x, $y", ({ flag, data, x, y }) => {
  // One contour, whose last point is 0, then the flag, its data and two hinting sizes of zero.
  // With a single point the least and the greatest coordinates are both that point, so the bounds
  // show where it was placed.
  const glyph = [0, 1, 0, flag, ...data, 0, 0]
  const view = viewOf(rebuildGlyphs(Uint8Array.from(glyph), 1).glyf)
  // The bounds follow the two bytes of the contour count.
  const bounds = [2, 4, 6, 8].map((at) => view.getInt16(at))
  expect(bounds).toEqual([x, y, x, y])
})

it("leaves out what fits glyphs to pixels, and finds the glyphs behind it", () => {
  const [hasInstructions, glyph] = [0x0100, 7]
  // A contour count of -1, four bounds, then one component: flags, glyph number and two arguments
  // of a byte each.
  const composite = [255, 255, 0, 1, 0, 2, 0, 3, 0, 4, hasInstructions >> 8, 0, 0, glyph, 5, 6]
  // The mark for given bounds, the real count 1, the bounds 9, 8, 7 and 6, end point 0, a flag
  // with the bit for off the curve and encoding 1, its data 5, and two empty sizes.
  const bounded = [0x7f, 0xff, 0, 1, 0, 9, 0, 8, 0, 7, 0, 6, 0, 128 + 1, 5, 0, 0]
  // Two sizes in three bytes: 255 announces that more of the first number follows.
  const sizes = [255, 10, 3]
  const empty = [0, 0]
  const ctf = Uint8Array.from([...composite, ...sizes, ...empty, ...bounded])
  const { glyf, loca } = rebuildGlyphs(ctf, 3)
  const places = [0, 4, 8, 12].map((at) => viewOf(loca).getUint32(at))
  // The composite glyph takes 2 + 8 + 2 + 4 = 16 bytes. The empty one takes none, so it begins and
  // ends at 16.
  expect(places).toEqual([0, 16, 16, glyf.length])
  expect([...glyf.subarray(0, 16)]).toEqual([...composite.slice(0, 10), 0, 0, 0, glyph, 5, 6])
  // One contour, its bounds as given, its end, no instructions, and one point off the curve, 5 up.
  expect([...glyf.subarray(16)]).toEqual([
    0,
    1,
    0,
    9,
    0,
    8,
    0,
    7,
    0,
    6,
    0,
    0,
    0,
    0,
    0x10 | 0x04 | 0x20,
    5
  ])
})

// The first byte, 9, is the sign in each case. In 9, 9, 3, 7, 1 the second 9 starts a run of three
// sevens, and the 1 stands for itself.
it.each([
  { what: "nothing", packed: [], bytes: [] },
  { what: "bytes as they are", packed: [9, 1, 2], bytes: [1, 2] },
  { what: "the sign itself", packed: [9, 9, 0, 1], bytes: [9, 1] },
  { what: "a run", packed: [9, 9, 3, 7, 1], bytes: [7, 7, 7, 1] },
  { what: "a run without its value", packed: [9, 9, 3], bytes: [0, 0, 0] },
  { what: "a sign at the end", packed: [9, 1, 9], bytes: [1] }
])("expands $what", ({ packed, bytes }) => {
  expect([...expandRunLength(Uint8Array.from(packed))]).toEqual(bytes)
})

it("expands runs that were packed once more", () => {
  expect([...decompressLzcomp(packLzcomp(Uint8Array.of(9, 9, 3, 7), true))]).toEqual([7, 7, 7])
})

it("refuses runs that would flood the memory", () => {
  // After the first sign come 200,000 runs of three bytes: sign, count 255 and the value 9. They
  // would give 51,000,000 bytes, more than the 33,554,432 allowed.
  const bomb = Uint8Array.from({ length: 600_001 }, (_, i) => (i % 3 === 2 ? 255 : 9))
  expect(() => expandRunLength(bomb)).toThrow("The run-length coded data expands too far.")
})

/**
 * Ten bytes with version 3. The places of the second and third block are three bytes each, and
 * their lowest bytes suffice here.
 */
const header = (block2: number, block3: number) =>
  Uint8Array.of(3, 0, 0, 0, 0, 0, block2, 0, 0, block3)

it.each([
  { data: Uint8Array.of(2, 0), message: "Unsupported MicroType Express version 2." },
  { data: new Uint8Array(), message: "The MicroType Express blocks do not fit the data." },
  { data: header(10, 9), message: "The MicroType Express blocks do not fit the data." },
  { data: header(9, 10), message: "The MicroType Express blocks do not fit the data." },
  { data: header(10, 11), message: "The MicroType Express blocks do not fit the data." },
  { data: header(10, 10), message: "The LZCOMP data ends early." },
  {
    data: writeMtx(new Uint8Array(20)),
    message: 'The font\'s "maxp" table is missing or too short.'
  }
])("says what is wrong: $message", ({ data, message }) => {
  expect(() => decompressMicroTypeExpress(data)).toThrow(new EotDecodeError(message))
})

it("reads a damaged font or refuses it", async () => {
  const eot = writeEot(small)
  const random = randomNumbers(3)
  for (let round = 0; round < 1000; round++) {
    // A copy, so that damage does not add up over the rounds. Some files are also cut short.
    const file = eot.slice(0, random(6) === 0 ? random(eot.length) : eot.length)
    // Counts down to 0 inclusive, so there is at least one write. It may change nothing that
    // matters, which is why a decoded font is accepted as well.
    for (let change = random(3); change >= 0; change--) file[random(file.length)] = random(256)
    try {
      decodeEot(file)
    } catch (error) {
      // A RangeError or TypeError from reading past the end would fail here, and the round tells
      // which file did it.
      expect(error, `round ${round}`).toBeInstanceOf(EotDecodeError)
    }
  }
})
