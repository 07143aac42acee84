/*
 * Builds the smallest picture headers byte by byte and checks the size in EMU that
 * `imageNativeSize` reads from them. Numbers are written with the high byte first, as PNG and JPEG
 * have them, and turned round with `reversed` for GIF and BMP. The complete samples measure 100 by
 * 50 pixels, so their sizes differ only by resolution.
 */
import { expect, it } from "vitest"
import { imageNativeSize } from "./imageNativeSize.ts"

const bytes = (...parts: readonly (string | ArrayLike<number>)[]) =>
  new Uint8Array(
    parts.flatMap((part) =>
      typeof part === "string"
        ? Array.from(part, (letter) => letter.charCodeAt(0))
        : Array.from(part)
    )
  )
/**
 * The unsigned shift keeps the top byte of a negative number in range: -50 gives 255, 255, 255,
 * 206.
 */
const long = (value: number) => [value >>> 24, (value >> 16) & 255, (value >> 8) & 255, value & 255]
const short = (value: number) => [value >> 8, value & 255]
const reversed = (value: readonly number[]) => value.toReversed()

/**
 * The length counts the data alone. The checksum is four zeros, as the reader only steps over it.
 */
const chunk = (type: string, data: readonly number[]) =>
  bytes(long(data.length), type, data, long(0))
const png = (...chunks: readonly Uint8Array[]) => {
  const header = chunk("IHDR", [...long(100), ...long(50), 8, 2, 0, 0, 0])
  return bytes([137, 80, 78, 71, 13, 10, 26, 10], header, ...chunks)
}
/**
 * 3600 pixels to the metre make 36000000 / 3600 = 10000 EMU for a pixel, so 100 pixels are 1000000
 * wide.
 */
const resolution = (perUnit: number, unit: number) =>
  chunk("pHYs", [...long(perUnit), ...long(perUnit), unit])
/**
 * The segment's length of 16 counts its own two bytes, so the frame must begin at byte 20. There
 * the height stands before the width.
 */
const jpeg = (unit: number, density: number) =>
  bytes(
    [255, 216, 255, 224, 0, 16],
    "JFIF",
    [0, 1, 1, unit],
    short(density),
    short(density),
    [0, 0],
    [255, 192, 0, 17, 8],
    short(50),
    short(100)
  )
/**
 * The header's own size must lie at byte 14, which is what the three empty fields are for.
 */
const bmp = (header: number, ...fields: readonly (readonly number[])[]) =>
  bytes("BM", long(0), long(0), long(0), reversed(long(header)), ...fields)

const at96 = { width: 952500, height: 476250 }

it.each([
  { name: "a PNG", file: png(), size: at96 },
  {
    name: "a PNG with a resolution",
    file: png(resolution(3600, 1)),
    size: { width: 1000000, height: 500000 }
  },
  { name: "a PNG that tells only the pixels' shape", file: png(resolution(1, 0)), size: at96 },
  {
    name: "a PNG with the resolution after its data",
    file: png(chunk("IDAT", []), resolution(3600, 1)),
    size: at96
  },
  { name: "a PNG cut short", file: png().subarray(0, 10), size: undefined },
  {
    name: "a JPEG of 300 dots per inch",
    file: jpeg(1, 300),
    size: { width: 304800, height: 152400 }
  },
  { name: "a JPEG without a unit", file: jpeg(0, 300), size: at96 },
  { name: "a JPEG with a resolution of 0", file: jpeg(1, 0), size: at96 },
  {
    name: "a JPEG with something between its segments",
    file: bytes([255, 216, 0, 224, 0, 16, 0]),
    size: undefined
  },
  { name: "a GIF", file: bytes("GIF89a", reversed(short(100)), reversed(short(50))), size: at96 },
  {
    name: "a BMP that begins with its top line",
    file: bmp(
      40,
      reversed(long(100)),
      reversed(long(-50)),
      long(0),
      long(0),
      long(0),
      reversed(long(3600)),
      reversed(long(3600))
    ),
    size: { width: 1000000, height: 500000 }
  },
  { name: "an old BMP", file: bmp(12, reversed(short(100)), reversed(short(50))), size: at96 },
  { name: "an SVG", file: bytes("<svg/>"), size: undefined }
])("measures $name", ({ file, size }) => {
  // The PNG cut short is a view on a longer buffer, so it gives undefined only while the reader
  // keeps to the view's own length.
  expect(imageNativeSize(file)).toEqual(size)
})
