/*
 * Reads a PNG in three stages: the chunks are gathered into one record, the joined image data is
 * inflated, and the rows are unfiltered and spread over an RGBA picture. A plain picture is
 * treated as a single pass with steps of 1, so interlaced ones need no path of their own. The same
 * list of passes gives the size to inflate and the layout to read, so the two must stay in step.
 * Filters are undone in place, a whole pass before its pixels are read.
 */
import type { DecodedPicture } from "./DecodedPicture.ts"
import { inflateZlib } from "./inflateZlib.ts"
import { isPng } from "./sniffImage.ts"

/**
 * 33,554,432 pixels, which take 128 MiB as RGBA.
 */
const MOST_PIXELS = 1 << 25
const GREY = 0
const RGB = 2
const INDEXED = 3
const GREY_ALPHA = 4
const RGBA = 6
const channels: Partial<Record<number, number>> = {
  [GREY]: 1,
  [RGB]: 3,
  [INDEXED]: 1,
  [GREY_ALPHA]: 2,
  [RGBA]: 4
}

interface PngFile {
  readonly width: number
  readonly height: number
  readonly depth: number
  readonly colorType: number
  readonly interlaced: boolean
  readonly palette: Uint8Array
  /** Opacity of palette entries, or the one transparent colour. */
  readonly transparency: Uint8Array
  readonly data: Uint8Array
}

/** First column and row of each pass, and the steps between its pixels. */
const PASSES = [
  [0, 0, 8, 8],
  [4, 0, 8, 8],
  [0, 4, 4, 8],
  [2, 0, 4, 4],
  [0, 2, 2, 4],
  [1, 0, 2, 2],
  [0, 1, 1, 2]
] as const

/** The pixels of a PNG file of any kind, or null for one that cannot be read. */
export async function decodePng(bytes: Uint8Array): Promise<DecodedPicture | null> {
  const png = isPng(bytes) ? readChunks(bytes) : null
  if (!png) return null
  try {
    // The await has to stand inside the try, or a failure to inflate would reject the promise
    // instead of giving null.
    return readPixels(png, await inflateZlib(png.data, unpackedSize(png)))
  } catch {
    return null
  }
}

function readChunks(bytes: Uint8Array): PngFile | null {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const parts: Uint8Array[] = []
  let header: DataView | null = null
  let palette = new Uint8Array()
  let transparency = new Uint8Array()
  // A chunk takes 12 bytes besides its data: length, type and a checksum, which is stepped over.
  for (let at = 8; at + 12 <= bytes.length;) {
    const length = view.getUint32(at)
    const type = String.fromCharCode(...bytes.subarray(at + 4, at + 8))
    // A copy, not a subarray: the header's view is laid over data.buffer, which must begin with
    // this chunk and not with the file. A length past the end of the file is cut to what is there.
    const data = bytes.slice(at + 8, at + 8 + length)
    if (type === "IHDR" && length === 13) header ??= new DataView(data.buffer)
    else if (type === "PLTE") palette = data
    else if (type === "tRNS") transparency = data
    else if (type === "IDAT") parts.push(data)
    else if (type === "IEND") break
    at += 12 + length
  }
  if (!header) return null
  const [width, height] = [header.getUint32(0), header.getUint32(4)]
  const colorType = header.getUint8(9)
  // The product is a floating-point number, so two huge sides cannot wrap around to a small count.
  if (!width || !height || width * height > MOST_PIXELS || !(colorType in channels)) return null
  const data = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0))
  let at = 0
  for (const part of parts) {
    data.set(part, at)
    at += part.length
  }
  const depth = header.getUint8(8)
  const interlaced = header.getUint8(12) === 1
  return { width, height, depth, colorType, interlaced, palette, transparency, data }
}

interface Pass {
  /** Of its first pixel. */
  readonly left: number
  readonly top: number
  /** Steps between its pixels. */
  readonly dx: number
  readonly dy: number
  readonly columns: number
  readonly rows: number
  /** Bytes of a row, without the one that tells its filter. */
  readonly stride: number
}

/**
 * Passes come in the order of the stream. One without pixels must be left out, as it has no filter
 * bytes either: at width 3 the second pass, which begins at column 4, gets 0 columns. Rows end on
 * whole bytes, so 5 pixels of 1 bit have a stride of 1.
 */
function passesOf({ width, height, depth, colorType, interlaced }: PngFile): readonly Pass[] {
  const bits = depth * channels[colorType]!
  return (interlaced ? PASSES : [[0, 0, 1, 1] as const])
    .map(([left, top, dx, dy]) => {
      const columns = Math.ceil((width - left) / dx)
      const rows = Math.ceil((height - top) / dy)
      return { left, top, dx, dy, columns, rows, stride: (columns * bits + 7) >> 3 }
    })
    .filter(({ columns, rows }) => columns > 0 && rows > 0)
}

/** All rows that the header promises. */
function unpackedSize(png: PngFile): number {
  return passesOf(png).reduce((sum, { rows, stride }) => sum + rows * (stride + 1), 0)
}

function readPixels(png: PngFile, raw: Uint8Array): DecodedPicture | null {
  const { width, height, depth, colorType } = png
  const bits = depth * channels[colorType]!
  const out = new Uint8Array(width * height * 4)
  // Most large pictures are stored like this.
  const isPlain =
    depth === 8 && (colorType === RGBA || (colorType === RGB && png.transparency.length === 0))
  let offset = 0
  for (const { left, top, dx, dy, columns, rows, stride } of passesOf(png)) {
    // Data that ends before the pass does makes the whole picture null; no half-filled one is
    // returned.
    if (offset + rows * (stride + 1) > raw.length) return null
    const start = offset
    // Filters work on bytes, so pixels smaller than a byte are compared with the byte before.
    offset = unfilter(raw, offset, stride, rows, Math.max(1, bits >> 3))
    for (let row = 0; row < rows; row++) {
      const line = start + row * (stride + 1) + 1
      if (isPlain) {
        const to = ((top + row * dy) * width + left) * 4
        copyColors(raw, line, columns, bits >> 3, out, to, dx * 4)
        continue
      }
      for (let column = 0; column < columns; column++) {
        const to = ((top + row * dy) * width + left + column * dx) * 4
        writePixel(png, raw, line, column, out, to)
      }
    }
  }
  return { kind: "rgba", data: out, width, height }
}

/** Copies colours of three or four bytes to places that are `step` apart. */
function copyColors(
  raw: Uint8Array,
  from: number,
  count: number,
  size: number,
  out: Uint8Array,
  to: number,
  step: number
): void {
  for (let i = 0; i < count; i++, from += size, to += step) {
    out[to] = raw[from]!
    out[to + 1] = raw[from + 1]!
    out[to + 2] = raw[from + 2]!
    out[to + 3] = size === 4 ? raw[from + 3]! : 255
  }
}

/** Undoes the filters of one pass in place, and gives the place behind it. */
export function unfilter(
  raw: Uint8Array,
  offset: number,
  stride: number,
  rows: number,
  bpp: number
): number {
  for (let row = 0; row < rows; row++) {
    const line = offset + row * (stride + 1) + 1
    // The first row of each pass has nothing above it, even if another pass lies before it in the
    // data.
    const above = row > 0 ? line - stride - 1 : -1
    const filter = raw[line - 1]
    // Kind 0 leaves the row as it is, and so does an unknown kind above 4.
    if (!filter || filter > 4) continue
    for (let i = 0; i < stride; i++) {
      // The bytes to the left and above are already restored, which is why rows and bytes must be
      // taken in rising order.
      const a = i >= bpp ? raw[line + i - bpp]! : 0
      const b = above >= 0 ? raw[above + i]! : 0
      const c = above >= 0 && i >= bpp ? raw[above + i - bpp]! : 0
      const guess =
        filter === 1 ? a : filter === 2 ? b : filter === 3 ? (a + b) >> 1 : paeth(a, b, c)
      // The byte array wraps the sum at 256, as the filters require: 200 + 100 is stored as 44.
      raw[line + i]! += guess
    }
  }
  return offset + rows * (stride + 1)
}

/**
 * Gives the neighbour nearest to a + b - c, with ties going to a, then b. For 50, 60 and 52 the
 * target is 58, the distances are 8, 2 and 6, and b is chosen.
 */
function paeth(a: number, b: number, c: number): number {
  const p = a + b - c
  const [pa, pb, pc] = [Math.abs(p - a), Math.abs(p - b), Math.abs(p - c)]
  if (pa <= pb && pa <= pc) return a
  return pb <= pc ? b : c
}

function writePixel(
  { depth, colorType, palette, transparency }: PngFile,
  raw: Uint8Array,
  line: number,
  column: number,
  out: Uint8Array,
  to: number
): void {
  const count = channels[colorType]!
  const sample = (channel: number) => {
    const index = column * count + channel
    if (depth === 8) return raw[line + index]!
    if (depth === 16) return (raw[line + index * 2]! << 8) | raw[line + index * 2 + 1]!
    const bit = index * depth
    // The first sample has the highest bits: at depth 2, sample 5 starts at bit 10, so byte 1 is
    // shifted by 4 and masked with 3.
    return (raw[line + (bit >> 3)]! >> (8 - depth - (bit & 7))) & ((1 << depth) - 1)
  }
  const toByte = (value: number) =>
    depth === 16 ? value >> 8 : Math.round((value * 255) / ((1 << depth) - 1))
  if (colorType === INDEXED) {
    const index = sample(0)
    // An index past the palette copies nothing and leaves black.
    out.set(palette.subarray(index * 3, index * 3 + 3), to)
    out[to + 3] = transparency[index] ?? 255
    return
  }
  const isColor = colorType === RGB || colorType === RGBA
  const samples = isColor ? [sample(0), sample(1), sample(2)] : [sample(0)]
  for (let channel = 0; channel < 3; channel++) {
    out[to + channel] = toByte(samples[isColor ? channel : 0]!)
  }
  const hasAlpha = colorType === GREY_ALPHA || colorType === RGBA
  // The key is compared with the raw samples, before toByte: two 16-bit values may share a high
  // byte, and only the exact one is transparent. It needs 2 bytes for grey and 6 for RGB.
  const isKey =
    !hasAlpha &&
    transparency.length >= samples.length * 2 &&
    samples.every((value, i) => value === ((transparency[i * 2]! << 8) | transparency[i * 2 + 1]!))
  out[to + 3] = hasAlpha ? toByte(sample(count - 1)) : isKey ? 0 : 255
}
