/*
 * Checks brushes mostly from end to end: small metafiles are packed from records, rendered or
 * converted to SVG, and compared by pixel colours or markup. The helpers `brush`, `fill` and
 * `picture` build the records, and `rowOf` reads back one row. Hatch weights, ramp tables and path
 * gradient steps are also called directly, where a rendered picture would hide the exact numbers.
 */
import { expect, it } from "vitest"
import { encodePng } from "../codecs/encodePng.ts"
import { convertMetafileToSvg } from "../convert/convertMetafileToSvg.ts"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { f32, i32, type Piece } from "../fixtures/pack.ts"
import { plusComment, plusRecord, writeEmf } from "../fixtures/writeEmf.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { hatchWeight } from "./hatches.ts"
import { pathGradientQuantum, pathGradientStepColor } from "./pathGradient.ts"
import { blendFactor } from "./rampColors.ts"
import { foldRampCoordinate, unpremultiply, writeRampColor } from "./rampTable.ts"

/**
 * `| 0` keeps the 32 bits but makes the number signed, as these literals exceed the largest
 * positive 32-bit integer.
 */
const VERSION = i32(0xdbc01002 | 0)
const RED = 0xffff0000 | 0
const GREEN = 0xff00ff00 | 0
const BLUE = 0xff0000ff | 0
const WHITE = 0xffffffff | 0

/**
 * The low byte of the flags is the object's slot, so each brush lands in slot 0 and replaces the
 * one before.
 */
const brush = (...data: readonly Piece[]) => plusRecord(PLUS.object, 0x0100, VERSION, ...data)
/**
 * With flags of 0 the first integer is an object number, not a colour, so this fills one rectangle
 * with the brush in slot 0.
 */
const fill = (...rect: readonly number[]) => plusRecord(PLUS.fillRects, 0, i32(0, 1), f32(...rect))
const picture = (...records: readonly Piece[]) => writeEmf([plusComment(...records)])

/** The colours of the first pixels of a row, as the engine's own pixels have them. */
async function rowOf(metafile: Uint8Array, y: number, count: number): Promise<readonly string[]> {
  // Only `gdiAntialias: false` gives the replay a raster layer; any other value would test the
  // surface's own drawing instead.
  const { data, width } = (await renderMetafile(metafile, { gdiAntialias: false }))!
  return Array.from({ length: count }, (_, x) => {
    const at = (y * width + x) * 4
    const rgb = (data[at]! << 16) | (data[at + 1]! << 8) | data[at + 2]!
    return data[at + 3] === 0 ? "clear" : rgb.toString(16).padStart(6, "0")
  })
}

it.each([
  { i: 3, shown: "the line", weight: 234 },
  { i: 2, shown: "its edge", weight: 64 },
  { i: 4, shown: "its edge", weight: 64 },
  { i: 5, shown: "nothing", weight: 0 }
])("smooths diagonal hatches: $shown at $i, 3", ({ i, weight }) => {
  // Along row 3 the diagonal passes through column 3; its direct neighbours get a faint 64 and
  // column 5 nothing.
  expect(hatchWeight(2, i, 3)).toBe(weight)
})

it("lays hatches from the rendering origin on, wherever the shape is", async () => {
  const upright = brush(i32(1, 1, RED, WHITE))
  const origin = plusRecord(PLUS.setRenderingOrigin, 0, i32(3, 0))
  const moved = plusRecord(PLUS.translateWorldTransform, 0, f32(1, 0))
  // The rectangle starts at 1 and moves by 1, so pixels 0 and 1 stay clear. The lines ignore that
  // move: they start at the origin's 3 and come again 8 pixels on, at 11.
  const row = await rowOf(picture(upright, origin, moved, fill(1, 0, 20, 20)), 5, 13)
  const red = row.flatMap((color, x) => (color === "ff0000" ? [x] : []))
  expect([red, row.slice(0, 3)]).toEqual([
    [3, 11],
    ["clear", "clear", "ffffff"]
  ])
})

/**
 * Three pixels in one row, 12 bytes long at four bytes each: red, green, blue.
 */
const pixels = [i32(1, 3, 1, 12, 0x0026200a, 0), i32(RED, GREEN, BLUE)]

it.each([
  { wrap: 0, name: "repeats", row: "rgbrgbrg" },
  { wrap: 1, name: "mirrors", row: "rgbbgrrg" },
  { wrap: 4, name: "shows once", row: "rgb-----" }
])("$name a texture", async ({ wrap, row }) => {
  const textured = picture(brush(i32(2, 0, wrap), VERSION, ...pixels), fill(0, 0, 8, 8))
  const names: Partial<Record<string, string>> = { ff0000: "r", "00ff00": "g", "0000ff": "b" }
  const shown = await rowOf(textured, 0, 8)
  // Clear pixels have no entry in `names` and so show as a dash.
  expect(shown.map((color) => names[color] ?? "-").join("")).toBe(row)
})

it("writes a texture that is a picture file into the SVG once, for all its places", async () => {
  const png = await encodePng(new Uint8ClampedArray(16).fill(255), 2, 2)
  const texture = brush(i32(2, 0, 0), VERSION, i32(1, 2, 2, 0, 0, 1), png)
  const moved = plusRecord(PLUS.translateWorldTransform, 0, f32(3, 0))
  const svg = await convertMetafileToSvg(
    picture(texture, fill(0, 0, 8, 8), moved, fill(9, 0, 8, 8))
  )
  // The move changes the texture's place, so each fill needs its own pattern, but both must share
  // one embedded image.
  expect(
    [svg!.match(/<pattern/g), svg!.match(/data:image/g)].map((found) => found?.length)
  ).toEqual([2, 1])
})

it("draws nothing with a texture that nobody can read", async () => {
  // Three bytes that form no picture file stand where the image data belongs.
  const texture = brush(i32(2, 0, 0), VERSION, i32(1, 2, 2, 0, 0, 1), i32(1, 2, 3))
  expect(await rowOf(picture(texture, fill(0, 0, 8, 8)), 2, 1)).toEqual(["clear"])
})

it("mixes the colours of a ramp in both directions of a flipped one", () => {
  const knots = Uint8Array.from([0, 10, 20, 30, 40].flatMap((value) => [value, 0, 0, 255]))
  const table = { intervals: 4, knots }
  const colorAt = (place: number) => {
    const out = new Uint8Array(4)
    // Places are fixed-point, 0x10000 to an interval. With four intervals and a flip the period is
    // 8, so 5.5 folds to 2.5 and gives 25, while -1 and 9 both fold to 1 and give 10.
    writeRampColor(table, foldRampCoordinate(place * 0x10000, 4, "tile-flip-x"), out, 0, false)
    return out[0]
  }
  expect([2, 5, 5.5, -1, 9].map(colorAt)).toEqual([20, 30, 25, 10, 10])
  // A flip in y doesn't mirror along the ramp, so -1 wraps round to the last step before the end.
  expect(foldRampCoordinate(-1, 2, "tile-flip-y")).toBe(2 * 0x10000 - 1)
  // 64 × 255 / 128 is 127.5, and the fraction is dropped.
  expect(unpremultiply(64, 128)).toBe(127)
  expect(blendFactor([0.5], [0.25], 0.9)).toBe(0.25)
})

const square = [0, 0, 10, 0, 10, 10, 0, 10]

it("colours a path gradient from its boundary to its centre, along copies of the boundary", async () => {
  // White at the centre (5, 5), and a single red for all four corners of the square.
  const gradient = brush(i32(3, 0, 4, WHITE), f32(5, 5), i32(1, RED, 4), f32(...square))
  const metafile = picture(gradient, fill(0, 0, 10, 10))
  const middle = await rowOf(metafile, 5, 6)
  expect([middle[0], middle[5]]).toEqual(["ff0000", "ffffff"])
  // Pixels 3 to 7 of row 3 lie on the same inner square as pixel 3 of the middle row, so their
  // colours must agree. A round gradient would fail here.
  expect((await rowOf(metafile, 3, 8)).slice(3, 8)).toEqual(Array(5).fill(middle[3]))
})

it("gives each corner of a path gradient its own colour", async () => {
  const gradient = brush(
    i32(3, 0, 4, WHITE),
    f32(5, 5),
    i32(4, RED, GREEN, BLUE, RED, 4),
    f32(...square)
  )
  const row = await rowOf(picture(gradient, fill(0, 0, 10, 10)), 0, 6)
  // Pixel 5 of the top edge is halfway from the red corner to the green one, hence 808000.
  expect([row[0], row[5]]).toEqual(["ff0000", "808000"])
})

it("counts the steps of a path gradient by its size, and mixes them by alpha, but not presets", () => {
  const boundary = [
    { x: 0, y: 0 },
    { x: 1, y: 0 },
    { x: 1, y: 1 },
    { x: 0, y: 1 }
  ]
  expect(pathGradientQuantum(boundary, [1, 0, 0, 1, 0, 0])).toBe(3)
  // Two points enclose no area, so there are no steps to count.
  expect(pathGradientQuantum(boundary.slice(0, 2), [1, 0, 0, 1, 0, 0])).toBe(0)
  const shape = {
    boundary,
    center: { x: 0.5, y: 0.5 },
    centerArgb: 0x000000ff,
    boundaryArgb: [0xffff0000],
    preset: null,
    blend: null,
    transform: null
  }
  // Step 0 is the boundary and step 4 the centre. The centre's blue has no alpha, so it adds
  // nothing: halfway the colour is still pure red at half opacity.
  const steps = [0, 2, 4].map((k) => pathGradientStepColor(shape, k, 4).toString(16))
  expect(steps).toEqual(["ffff0000", "7fff0000", "0"])
  const preset = { positions: [0, 1], argb: [0x00ffffff, 0xffff0000] }
  // Presets mix each channel on its own: the clear white does count, turning the half-way red into
  // ff8080.
  expect(pathGradientStepColor({ ...shape, preset }, 2, 4).toString(16)).toBe("80ff8080")
})
