import type { DecodedPicture } from "./DecodedPicture.ts"

const FORMAT = {
  indexed1: 0x00030101,
  indexed4: 0x00030402,
  indexed8: 0x00030803,
  rgb555: 0x00021005,
  rgb565: 0x00021006,
  argb1555: 0x00061007,
  rgb24: 0x00021808,
  rgb32: 0x00022009,
  argb32: 0x0026200a,
  pargb32: 0x000e200b
} as const
const LARGEST_SIDE = 8192

/** The pixels of an EMF+ bitmap, which stand in `data` as its format says; null for unknown formats. */
export function decodePlusPixels(
  data: DataView,
  width: number,
  height: number,
  stride: number,
  format: number
): DecodedPicture | null {
  if (!(width > 0 && height > 0 && width <= LARGEST_SIDE && height <= LARGEST_SIDE)) return null
  const colors = isIndexed(format) ? readPalette(data) : null
  const decode = decoders[format]
  if (!colors && !decode) return null
  const start = colors ? 8 + colors.length * 4 : 0
  const step = Math.abs(stride)
  if (step * 8 < width * bitsOf(format) || start + step * height > data.byteLength) return null
  const out = new Uint8Array(width * height * 4)
  for (let y = 0; y < height; y++) {
    const row = start + step * (stride < 0 ? height - 1 - y : y)
    for (let x = 0; x < width; x++) {
      const argb = colors
        ? (colors[indexAt(data, row, x, bitsOf(format))] ?? 0)
        : decode!(data, row, x)
      const to = (y * width + x) * 4
      out[to] = argb >>> 16
      out[to + 1] = argb >>> 8
      out[to + 2] = argb
      out[to + 3] = argb >>> 24
    }
  }
  return { kind: "rgba", data: out, width, height }
}

function bitsOf(format: number): number {
  return (format >> 8) & 0xff
}

function isIndexed(format: number): boolean {
  return format === FORMAT.indexed1 || format === FORMAT.indexed4 || format === FORMAT.indexed8
}

function readPalette(data: DataView): readonly number[] {
  if (data.byteLength < 8) return []
  const count = Math.min(256, data.getUint32(4, true), (data.byteLength - 8) >> 2)
  return Array.from({ length: count }, (_, index) => data.getUint32(8 + index * 4, true))
}

function indexAt(data: DataView, row: number, x: number, bits: number): number {
  const perByte = 8 / bits
  const byte = data.getUint8(row + Math.floor(x / perByte))
  return (byte >> ((perByte - 1 - (x % perByte)) * bits)) & ((1 << bits) - 1)
}

const decoders: Partial<Record<number, (data: DataView, row: number, x: number) => number>> = {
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
    const straight = (shift: number) =>
      Math.min(255, Math.round((((argb >>> shift) & 255) * 255) / alpha))
    return pack(alpha, straight(16), straight(8), straight(0))
  }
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
