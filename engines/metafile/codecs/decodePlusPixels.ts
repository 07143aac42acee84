/*
 * Turns raw pixel rows of fourteen layouts into straight RGBA bytes. The size, the layout and the
 * extent of all rows are checked before the first pixel, so the readers do no bounds checks of
 * their own. Indexed layouts go through a palette at the front of the data, the others through a
 * reader looked up by the low byte of the format. Both ways give one ARGB number, which the loop
 * splits into bytes. The table for 16-bit channels is built at its first use and then shared.
 */
import type { DecodedPicture } from "./DecodedPicture.ts"

/** The number of a format, in its lowest byte. The bits above only repeat its properties. */
const FORMAT = {
  indexed1: 1,
  indexed4: 2,
  indexed8: 3,
  grey16: 4,
  rgb555: 5,
  rgb565: 6,
  argb1555: 7,
  rgb24: 8,
  rgb32: 9,
  argb32: 10,
  pargb32: 11,
  rgb48: 12,
  argb64: 13,
  pargb64: 14
} as const
/** Bits a pixel, by the number of the format. */
const BITS = [0, 1, 4, 8, 16, 16, 16, 16, 24, 32, 32, 32, 48, 64, 64]
const LARGEST_SIDE = 8192

/** The pixels of an EMF+ bitmap, which stand in `data` as its format says; null for unknown formats. */
export function decodePlusPixels(
  data: DataView,
  width: number,
  height: number,
  stride: number,
  format: number
): DecodedPicture | null {
  // Written as a negated test so that NaN is refused too.
  if (!(width > 0 && height > 0 && width <= LARGEST_SIDE && height <= LARGEST_SIDE)) return null
  const colors = isIndexed(format) ? readPalette(data) : null
  const decode = decoders[format & 255]
  // An empty palette still passes here; its pixels all become 0, which is transparent black.
  if (!colors && !decode) return null
  const start = colors ? 8 + colors.length * 4 : 0
  const step = Math.abs(stride)
  // A row may be padded but not too short: 10 pixels of 1 bit need a stride of at least 2. A
  // stride of 0 fails here as well.
  if (step * 8 < width * bitsOf(format) || start + step * height > data.byteLength) return null
  const out = new Uint8Array(width * height * 4)
  for (let y = 0; y < height; y++) {
    // With a negative stride the rows stand bottom first: of 3 rows, y = 0 reads the stored row 2.
    const row = start + step * (stride < 0 ? height - 1 - y : y)
    for (let x = 0; x < width; x++) {
      const argb = colors
        ? (colors[indexAt(data, row, x, bitsOf(format))] ?? 0)
        : decode!(data, row, x)
      const to = (y * width + x) * 4
      // Storing into a byte array keeps the low 8 bits, so the shifts need no masks.
      out[to] = argb >>> 16
      out[to + 1] = argb >>> 8
      out[to + 2] = argb
      out[to + 3] = argb >>> 24
    }
  }
  return { kind: "rgba", data: out, width, height }
}

function bitsOf(format: number): number {
  return BITS[format & 255] ?? 0
}

function isIndexed(format: number): boolean {
  const number = format & 255
  return number >= FORMAT.indexed1 && number <= FORMAT.indexed8
}

function readPalette(data: DataView): readonly number[] {
  if (data.byteLength < 8) return []
  const count = Math.min(256, data.getUint32(4, true), (data.byteLength - 8) >> 2)
  return Array.from({ length: count }, (_, index) => data.getUint32(8 + index * 4, true))
}

function indexAt(data: DataView, row: number, x: number, bits: number): number {
  const perByte = 8 / bits
  const byte = data.getUint8(row + Math.floor(x / perByte))
  // The leftmost pixel has the highest bits: at 4 bits a pixel, x = 2 shifts byte 1 by 4 and x = 3
  // shifts it by 0.
  return (byte >> ((perByte - 1 - (x % perByte)) * bits)) & ((1 << bits) - 1)
}

type ReadPixel = (data: DataView, row: number, x: number) => number

/** Each gives straight alpha, red, green and blue in one number. */
const decoders: Partial<Record<number, ReadPixel>> = {
  [FORMAT.grey16]: (data, row, x) => {
    const grey = data.getUint8(row + x * 2 + 1)
    return pack(255, grey, grey, grey)
  },
  [FORMAT.rgb555]: (data, row, x) => from555(data.getUint16(row + x * 2, true), 255),
  [FORMAT.argb1555]: (data, row, x) => {
    const pixel = data.getUint16(row + x * 2, true)
    return from555(pixel, pixel & 0x8000 ? 255 : 0)
  },
  [FORMAT.rgb565]: (data, row, x) => {
    const pixel = data.getUint16(row + x * 2, true)
    return pack(255, wide(pixel >> 11, 31), wide((pixel >> 5) & 63, 63), wide(pixel & 31, 31))
  },
  [FORMAT.rgb24]: (data, row, x) => {
    const at = row + x * 3
    return pack(255, data.getUint8(at + 2), data.getUint8(at + 1), data.getUint8(at))
  },
  [FORMAT.rgb32]: (data, row, x) => (data.getUint32(row + x * 4, true) | 0xff000000) >>> 0,
  [FORMAT.argb32]: (data, row, x) => data.getUint32(row + x * 4, true),
  [FORMAT.pargb32]: (data, row, x) => {
    const argb = data.getUint32(row + x * 4, true)
    const alpha = argb >>> 24
    if (alpha === 0) return 0
    // Undoes the multiplication by alpha: 64 at alpha 128 gives 128. A channel larger than its
    // alpha would pass 255, hence the limit.
    const straight = (shift: number) =>
      Math.min(255, Math.round((((argb >>> shift) & 255) * 255) / alpha))
    return pack(alpha, straight(16), straight(8), straight(0))
  },
  [FORMAT.rgb48]: (data, row, x) => fromLight(data, row + x * 6, LIGHT_ONE, 1),
  [FORMAT.argb64]: (data, row, x) => {
    const at = row + x * 8
    return fromLight(data, at, data.getInt16(at + 6, true), 1)
  },
  [FORMAT.pargb64]: (data, row, x) => {
    const at = row + x * 8
    const alpha = data.getInt16(at + 6, true)
    return alpha > 0 ? fromLight(data, at, alpha, LIGHT_ONE / alpha) : 0
  }
}

/**
 * Formats of 16 bits a channel hold amounts of light and not screen colours, as signed numbers with 13 bits
 * of fraction.
 */
const LIGHT_ONE = 0x2000
let screenLevels: Uint8Array | null = null

/**
 * Alpha is scaled linearly, but colours go through the sRGB curve: a channel of 4096, half of full
 * light, becomes 188, while an alpha of 4096 becomes 128. `scale` divides a premultiplied alpha
 * out before the lookup.
 */
function fromLight(data: DataView, at: number, alpha: number, scale: number): number {
  screenLevels ??= Uint8Array.from({ length: LIGHT_ONE + 1 }, (_, light) => {
    const part = light / LIGHT_ONE
    const level = part <= 0.0031308 ? part * 12.92 : 1.055 * part ** (1 / 2.4) - 0.055
    return Math.round(level * 255)
  })
  const levels = screenLevels
  const level = (offset: number) => levels[inLight(data.getInt16(at + offset, true) * scale)]!
  return pack(Math.round((inLight(alpha) * 255) / LIGHT_ONE), level(4), level(2), level(0))
}

function inLight(value: number): number {
  // The limits keep the result a valid index into the 8193 levels, since signed samples may lie
  // below 0 or above full light.
  return Math.min(LIGHT_ONE, Math.max(0, Math.round(value)))
}

function from555(pixel: number, alpha: number): number {
  return pack(
    alpha,
    wide((pixel >> 10) & 31, 31),
    wide((pixel >> 5) & 31, 31),
    wide(pixel & 31, 31)
  )
}

function wide(value: number, max: number): number {
  return Math.round((value * 255) / max)
}

function pack(a: number, r: number, g: number, b: number): number {
  return ((a << 24) | (r << 16) | (g << 8) | b) >>> 0
}
