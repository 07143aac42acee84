/*
 * Checks the picture codecs against other libraries and against bytes laid out by hand. What is
 * written here is read back by fast-png and jpeg-js, and what fast-png and fflate write is read
 * here, so a mistake shared by a writer and its reader still shows. Bitmaps, EMF+ pixels and JPEG
 * headers are built byte by byte, with expected colours worked out from the formats.
 */
import { decode as decodePngElsewhere, encode as encodePngElsewhere } from "fast-png"
import { zlibSync } from "fflate"
import jpeg from "jpeg-js"
import { expect, it } from "vitest"
import { i16, i32, join } from "../fixtures/pack.ts"
import { bytesToBase64 } from "./base64.ts"
import { decodeDibToImageData } from "./decodeDib.ts"
import { decodePlusPixels } from "./decodePlusPixels.ts"
import { decodePng } from "./decodePng.ts"
import { encodeJpeg } from "./encodeJpeg.ts"
import { chunk, encodePng } from "./encodePng.ts"
import { inflateZlibSync } from "./inflateZlib.ts"
import { jpegFamily } from "./sniffImage.ts"
import { zlibStored } from "./zlibDeflate.ts"

/** Slopes of colour and alpha, which every filter and transform has to follow. */
function slopes(width: number, height: number): Uint8Array {
  // `i >> 2` is the pixel and `i & 3` its channel. The array cuts off fractions, and at the sizes
  // used here no slope passes 255 or falls below 0.
  return Uint8Array.from({ length: width * height * 4 }, (_, i) => {
    const [x, y] = [(i >> 2) % width, Math.floor((i >> 2) / width)]
    return [(x * 255) / width, (y * 255) / height, (x + y) * 3, 255 - x * 2][i & 3]!
  })
}

it("writes PNG files that others read", async () => {
  const data = slopes(37, 21)
  const png = decodePngElsewhere(await encodePng(data, 37, 21))
  expect([png.width, png.height, png.channels]).toEqual([37, 21, 4])
  expect(Uint8Array.from(png.data)).toEqual(data)
})

// The second pixel is compared: in the grey row it is the sample 1 of 0..3, and 1 * 255 / 3 = 85.
it.each([
  { kind: "grey of two bits", channels: 1, depth: 2, data: [0b00_01_10_11], pixel: [85, 85, 85] },
  { kind: "colour", channels: 3, depth: 8, data: [1, 2, 3, 4, 5, 6, 7, 8, 9], pixel: [4, 5, 6] }
] as const)("reads PNG files of $kind", async ({ channels, depth, data, pixel }) => {
  const width = channels === 1 ? 4 : 3
  const file = encodePngElsewhere({
    width,
    height: 1,
    channels,
    depth,
    data: Uint8Array.from(data)
  })
  const picture = await decodePng(Uint8Array.from(file))
  expect([...(picture?.data.subarray(4, 8) ?? [])]).toEqual([...pixel, 255])
})

it.each([3, 4])("reads PNG files that come in passes, of %i channels", async (channels) => {
  const [width, height] = [11, 9]
  const data = slopes(width, height)
  const columns = [0, 4, 0, 2, 0, 1, 0].map((left, i) => [left, [8, 8, 4, 4, 2, 2, 1][i]!] as const)
  const lines = [0, 0, 4, 0, 2, 0, 1].map((top, i) => [top, [8, 8, 8, 4, 4, 2, 2][i]!] as const)
  const raw: number[] = []
  for (const [pass, [left, dx]] of columns.entries()) {
    const [top, dy] = lines[pass]!
    for (let y = top; y < height; y += dy) {
      // Each line of each pass begins with its own filter byte; 0 means unfiltered.
      raw.push(0)
      for (let x = left; x < width; x += dx) {
        const at = (y * width + x) * 4
        raw.push(...data.subarray(at, at + channels))
      }
    }
  }
  const header = Uint8Array.of(0, 0, 0, width, 0, 0, 0, height, 8, channels === 3 ? 2 : 6, 0, 0, 1)
  const signature = Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10)
  const content = chunk("IDAT", zlibStored(Uint8Array.from(raw)))
  const picture = await decodePng(join([signature, chunk("IHDR", header), content]))
  const expected = data.map((value, i) => (channels === 3 && i % 4 === 3 ? 255 : value))
  expect(picture?.data).toEqual(expected)
})

it("unpacks no more of a PNG than the rows that its header promises", async () => {
  // One RGBA pixel needs 5 bytes, a filter byte and four channels, while this stream unpacks to 64
  // MiB. A decoder that reads on runs into the spoilt second half.
  const packed = zlibSync(new Uint8Array(1 << 26), { level: 9 })
  // Whoever comes so far fails.
  packed.fill(255, packed.length / 2)
  const header = Uint8Array.of(0, 0, 0, 1, 0, 0, 0, 1, 8, 6, 0, 0, 0)
  const signature = Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10)
  const file = join([signature, chunk("IHDR", header), chunk("IDAT", packed)])
  expect(await decodePng(file)).toMatchObject({ width: 1, height: 1 })
  expect(inflateZlibSync(packed, 5)).toEqual(new Uint8Array(5))
})

// A stored deflate block holds at most 65,535 bytes, so 70,000 need more than one; 0 covers the
// empty stream.
it.each([0, 100, 70_000])("inflates %i bytes, however they were packed", (length) => {
  const data = Uint8Array.from({ length }, (_, i) => (i * i) >> 7)
  expect(inflateZlibSync(zlibSync(data, { level: 9 }))).toEqual(data)
  expect(inflateZlibSync(zlibStored(data))).toEqual(data)
})

it.each(["4:4:4", "4:2:0"] as const)("writes JPEG files that others read: %s", (subsampling) => {
  const data = slopes(37, 21)
  const file = encodeJpeg(data, 37, 21, { quality: 95, chromaSubsampling: subsampling })
  const read = jpeg.decode(file, { useTArray: true })
  const errors = Array.from({ length: 37 * 21 }, (_, i) => {
    const alpha = data[i * 4 + 3]! / 255
    // JPEG has no alpha, so the expected green is the source blended over white.
    return Math.abs(read.data[i * 4 + 1]! - (data[i * 4 + 1]! * alpha + 255 * (1 - alpha)))
  })
  expect([read.width, read.height]).toEqual([37, 21])
  expect(errors.reduce((sum, error) => sum + error, 0) / errors.length).toBeLessThan(3)
})

/** A header for 2 by 2 pixels, stored from the bottom. */
const header = (bitCount: number, compression = 0, colors = 0) =>
  join([i32(40, 2, 2), i16(1, bitCount), i32(compression, 0, 0, 0, colors, 0)])
const blackAndRed = i32(0x000000, 0xff0000)

// Each case draws the same picture, red at top left and bottom right. The bottom row is stored
// first, so the data begin with black, red. Rows are padded to four bytes, except in the run
// lengths, where a 0, 0 pair ends the row.
it.each([
  { kind: "1 bit", parts: [header(1), blackAndRed, i32(0b0100_0000, 0b1000_0000)] },
  { kind: "8 bits", parts: [header(8, 0, 2), blackAndRed, i32(0x0100, 0x0001)] },
  { kind: "run lengths", parts: [header(8, 1, 2), blackAndRed, i16(0x0001, 0x0101, 0, 0x0101, 1)] },
  { kind: "5-5-5 bits", parts: [header(16), i16(0, 0x7c00, 0x7c00, 0)] },
  {
    kind: "masks",
    parts: [header(32, 3), i32(0xff, 0xff00, 0xff0000), i32(0, 0xff, 0xff, 0)]
  }
])("reads a bitmap of $kind", ({ parts }) => {
  const file = join(parts)
  const pixels = file.length - parts.at(-1)!.length
  const picture = decodeDibToImageData(new DataView(file.buffer), 0, pixels, file.length)
  const reds = [0, 4, 8, 12].map((at) => picture?.data[at])
  expect(reds).toEqual([255, 0, 0, 255])
})

// Worked values: premultiplied red 0x40 under alpha 0x80 gives 64 * 255 / 128, rounded to 128. In
// the 48- and 64-bit cases 0x2000 is full light and channels come blue first; 0x1000 is half,
// which is 188 as a colour but 128 as alpha. Values below 0 or above full are clamped.
it.each([
  { format: 0x00101004, kind: "grey", pixel: i16(0x80ff), color: [128, 128, 128, 255] },
  { format: 0x00061007, kind: "one bit of alpha", pixel: i16(0x7c00), color: [255, 0, 0, 0] },
  {
    format: 0x000e200b,
    kind: "premultiplied",
    pixel: i32(0x80400000 | 0),
    color: [128, 0, 0, 128]
  },
  // Half the light is not half of a screen's brightness.
  {
    format: 0x0010300c,
    kind: "48 bits",
    pixel: i16(0, 0x1000, 0x2000),
    color: [255, 188, 0, 255]
  },
  {
    format: 0x0034400d,
    kind: "64 bits",
    pixel: i16(-5, 0x3000, 0x1000, 0x1000),
    color: [188, 255, 0, 128]
  },
  {
    format: 0x001c400e,
    kind: "premultiplied 64 bits",
    pixel: i16(0, 0x0800, 0x1000, 0x1000),
    color: [255, 188, 0, 128]
  }
])("reads pixels of EMF+: $kind", ({ format, pixel, color }) => {
  const data = join([pixel], 4)
  const picture = decodePlusPixels(new DataView(data.buffer), 1, 1, data.length, format)
  expect([...(picture?.data ?? [])]).toEqual(color)
})

// The first file has a spare 255 before its marker, which must be skipped. The others vary one
// thing each: four components, arithmetic coding (201), 12 bits a sample, a header cut short, and
// no JPEG at all.
it.each([
  { file: [255, 216, 255, 255, 194, 0, 17, 8, 0, 1, 0, 1, 3], family: "standard" },
  { file: [255, 216, 255, 194, 0, 17, 8, 0, 1, 0, 1, 4], family: "bundled" },
  { file: [255, 216, 255, 201, 0, 17, 8, 0, 1, 0, 1, 3], family: "bundled" },
  { file: [255, 216, 255, 192, 0, 17, 12, 0, 1, 0, 1, 3], family: "unsupported" },
  { file: [255, 216, 255, 192, 0, 17], family: "standard" },
  { file: [137, 80, 78, 71], family: null }
])("knows who decodes a JPEG file: $family", ({ file, family }) => {
  expect(jpegFamily(Uint8Array.from(file))).toBe(family)
})

// 12,289 bytes are one more than a piece holds, so the second piece carries a single byte and the
// padding.
it("pads Base64 only at its end", () => {
  expect(bytesToBase64(new Uint8Array(12_289))).toBe(`${"A".repeat(16_386)}==`)
})
