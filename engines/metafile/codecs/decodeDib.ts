/*
 * Decodes device-independent bitmaps to RGBA with the top row first. The header is read and
 * bounded before anything else, since its sizes drive every later allocation and offset. Pixels of
 * up to 8 bits become one index each, plain or run-length coded, and are then painted through a
 * colour table; 16, 24 and 32 bits are read straight to colours. Whatever cannot be decoded gives
 * null.
 */
import { writeRgb } from "../colour/writeRgb.ts"
import { parseBitfieldMasks, type BitfieldMasks } from "./bitfieldMasks.ts"
import type { DecodedPicture } from "./DecodedPicture.ts"

const BI_RGB = 0
const BI_RLE8 = 1
const BI_RLE4 = 2
const BI_BITFIELDS = 3

/** A picture of more pixels is refused: its memory would cost more than any picture is worth. */
const MAX_PIXELS = 1 << 25

export interface DibHeader {
  readonly headerSize: number
  readonly width: number
  readonly height: number
  readonly topDown: boolean
  readonly bitCount: number
  readonly compression: number
  /** Entries of the colour table behind the header and its masks. */
  readonly colors: number
  readonly colorsOffset: number
  /** Bytes an entry: three behind the oldest header, else four. */
  readonly colorSize: number
}

/** The header of a device-independent bitmap, or null for one that cannot be drawn. */
export function readDibHeader(view: DataView, bmiOffset: number): DibHeader | null {
  if (bmiOffset < 0 || bmiOffset + 12 > view.byteLength) return null
  const headerSize = view.getUint32(bmiOffset, true)
  const isCore = headerSize === 12
  // The fields below reach 36 bytes into a long header, so 40 bytes within the view keep their
  // reads in range.
  if (!isCore && (headerSize < 40 || bmiOffset + headerSize > view.byteLength)) return null
  const width = isCore ? view.getUint16(bmiOffset + 4, true) : view.getInt32(bmiOffset + 4, true)
  // A negative height marks rows stored from the top. The 12-byte header holds unsigned 16-bit
  // sizes, so it cannot say this.
  const tall = isCore ? view.getUint16(bmiOffset + 6, true) : view.getInt32(bmiOffset + 8, true)
  const bitCount = view.getUint16(bmiOffset + (isCore ? 10 : 14), true)
  const compression = isCore ? BI_RGB : view.getUint32(bmiOffset + 16, true)
  const height = Math.abs(tall)
  // This also refuses negative widths. At the limit of 2^25 pixels the RGBA data take 128 MiB.
  if (width < 1 || height < 1 || width * height > MAX_PIXELS) return null
  const used = isCore ? 0 : view.getUint32(bmiOffset + 32, true)
  // Only a 40-byte header has its three masks behind it, pushing the colour table 12 bytes on;
  // longer headers contain them.
  const masks = compression === BI_BITFIELDS && headerSize === 40 ? 12 : 0
  // A colour count of 0 means a full table, and larger counts are cut to what an index can reach:
  // 256 for 8 bits.
  return {
    headerSize,
    width,
    height,
    topDown: tall < 0,
    bitCount,
    compression,
    colors: bitCount > 8 ? used : Math.min(used || 1 << bitCount, 1 << bitCount),
    colorsOffset: bmiOffset + headerSize + masks,
    colorSize: isCore ? 3 : 4
  }
}

/**
 * Decodes a device-independent bitmap. `paletteColors` (0xRRGGBB) stand in for its colour table.
 * `rawAlpha` keeps the fourth byte of 32-bit pixels, which most pictures leave at 0 without meaning it.
 */
export function decodeDibToImageData(
  view: DataView,
  bmiOffset: number,
  bitsOffset: number,
  bitsLength: number,
  paletteColors?: readonly number[] | null,
  rawAlpha = false
): DecodedPicture | null {
  const header = readDibHeader(view, bmiOffset)
  if (!header || bitsOffset < 0 || bitsOffset > view.byteLength) return null
  // A length that runs past the view is cut, as the array constructor would throw; uncompressed
  // readers then refuse data that are too short.
  const length = Math.min(bitsLength, view.byteLength - bitsOffset)
  const bits = new Uint8Array(view.buffer, view.byteOffset + bitsOffset, Math.max(0, length))
  const { bitCount, compression } = header
  if (bitCount <= 8) {
    const indices = readIndices(header, bits)
    return indices && paint(header, indices, paletteColors ?? readColors(view, header))
  }
  if (compression !== BI_RGB && compression !== BI_BITFIELDS) return null
  if (bitCount !== 16 && bitCount !== 24 && bitCount !== 32) return null
  // The masks lie 40 bytes in whatever the header's size: behind a short header, inside a longer
  // one.
  const masks = parseBitfieldMasks(view, bmiOffset, 40, compression, bitCount)
  return masks && readTrueColor(header, bits, masks, rawAlpha)
}

function rowBytes({ width, bitCount }: DibHeader): number {
  // Rows are padded to whole 32-bit words: 3 pixels of 24 bits are 72 bits, so (72 + 31) >> 5 = 3
  // words, 12 bytes.
  return ((width * bitCount + 31) >> 5) * 4
}

/** One colour index a pixel, top row first. */
function readIndices(header: DibHeader, bits: Uint8Array): Uint8Array | null {
  const { width, height, topDown, bitCount, compression } = header
  if (compression === BI_RLE8 && bitCount === 8) return readRuns(header, bits, false)
  if (compression === BI_RLE4 && bitCount === 4) return readRuns(header, bits, true)
  if (compression !== BI_RGB || (bitCount !== 1 && bitCount !== 4 && bitCount !== 8)) return null
  const stride = rowBytes(header)
  if (stride * height > bits.length) return null
  const indices = new Uint8Array(width * height)
  const perByte = 8 / bitCount
  const mask = (1 << bitCount) - 1
  for (let y = 0; y < height; y++) {
    const from = stride * (topDown ? y : height - 1 - y)
    const to = y * width
    if (bitCount === 8) {
      indices.set(bits.subarray(from, from + width), to)
      continue
    }
    for (let x = 0; x < width; x++) {
      // The leftmost pixel sits in the highest bits: with 4 bits a pixel, x = 0 shifts by 4 and x
      // = 1 by 0.
      const shift = (perByte - 1 - (x % perByte)) * bitCount
      indices[to + x] = (bits[from + Math.floor(x / perByte)]! >> shift) & mask
    }
  }
  return indices
}

/** Run-length coded indices. What the runs leave out stays at the first colour. */
function readRuns({ width, height }: DibHeader, bits: Uint8Array, nibbles: boolean): Uint8Array {
  const indices = new Uint8Array(width * height)
  let x = 0
  let y = height - 1
  // x moves on even past the right edge, so a run that is too long is dropped there and doesn't
  // wrap into the next row.
  const put = (index: number) => {
    if (x < width && y >= 0) indices[y * width + x] = index
    x++
  }
  for (let i = 0; i + 1 < bits.length && y >= 0;) {
    const count = bits[i]!
    const value = bits[i + 1]!
    i += 2
    if (count > 0) {
      // Two nibbles take turns, the high one first: count 3 with value 0x12 gives 1, 2, 1.
      for (let n = 0; n < count; n++) put(nibbles ? (n % 2 ? value & 15 : value >> 4) : value)
    } else if (value === 0) {
      x = 0
      y--
    } else if (value === 1) {
      break
    } else if (value === 2) {
      // A jump right and up; the pixels passed over keep index 0.
      x += bits[i] ?? 0
      y -= bits[i + 1] ?? 0
      i += 2
    } else {
      // Values from 3 up announce that many literal indices; those missing from the data read as
      // 0.
      for (let n = 0; n < value; n++) {
        const byte = bits[i + (nibbles ? n >> 1 : n)] ?? 0
        put(nibbles ? (n % 2 ? byte & 15 : byte >> 4) : byte)
      }
      const bytes = nibbles ? (value + 1) >> 1 : value
      // Literals are padded to an even number of bytes: 5 nibbles take 3 bytes, so i moves by 4.
      i += bytes + (bytes % 2)
    }
  }
  return indices
}

function readColors(view: DataView, header: DibHeader): readonly number[] {
  const colors: number[] = []
  for (let i = 0; i < header.colors; i++) {
    const at = header.colorsOffset + i * header.colorSize
    // A table cut short ends here, and paint gives black for indices beyond it.
    if (at + 3 > view.byteLength) break
    colors.push((view.getUint8(at + 2) << 16) | (view.getUint8(at + 1) << 8) | view.getUint8(at))
  }
  return colors
}

function paint(
  { width, height }: DibHeader,
  indices: Uint8Array,
  colors: readonly number[]
): DecodedPicture {
  const data = new Uint8Array(indices.length * 4)
  for (let i = 0, to = 0; i < indices.length; i++, to += 4) {
    const rgb = colors[indices[i]!] ?? 0
    writeRgb(data, to, rgb)
  }
  return { kind: "rgba", data, width, height }
}

function readTrueColor(
  header: DibHeader,
  bits: Uint8Array,
  masks: BitfieldMasks,
  rawAlpha: boolean
): DecodedPicture | null {
  const { width, height, topDown, bitCount } = header
  const stride = rowBytes(header)
  if (stride * height > bits.length) return null
  const data = new Uint8Array(width * height * 4)
  const step = bitCount / 8
  // With no masks, as for uncompressed 24 and 32 bits, the bytes are blue, green, red.
  const masked = masks.rMask !== 0 || masks.gMask !== 0 || masks.bMask !== 0
  for (let y = 0; y < height; y++) {
    let from = stride * (topDown ? y : height - 1 - y)
    let to = y * width * 4
    for (let x = 0; x < width; x++, from += step, to += 4) {
      if (masked) {
        // The top byte can make this number negative; the unsigned shift in `channel` undoes that.
        const pixel =
          bits[from]! |
          (bits[from + 1]! << 8) |
          (step > 2 ? (bits[from + 2]! << 16) | ((step > 3 ? bits[from + 3]! : 0) << 24) : 0)
        data[to] = channel(pixel, masks.rMask, masks.rShift, masks.rMax)
        data[to + 1] = channel(pixel, masks.gMask, masks.gShift, masks.gMax)
        data[to + 2] = channel(pixel, masks.bMask, masks.bShift, masks.bMax)
      } else {
        data[to] = bits[from + 2]!
        data[to + 1] = bits[from + 1]!
        data[to + 2] = bits[from]!
      }
      data[to + 3] = rawAlpha && bitCount === 32 ? bits[from + 3]! : 255
    }
  }
  return { kind: "rgba", data, width, height }
}

function channel(pixel: number, mask: number, shift: number, max: number): number {
  // Scales the channel's own range to 0..255: 16 of 31 gives 131.6, so 132. An empty mask gives 0,
  // as its max is 1.
  return Math.round((((pixel & mask) >>> shift) * 255) / max)
}
