import { crc32 } from "./checksums.ts"
import { zlibDeflate, zlibStored } from "./zlibDeflate.ts"

const SIGNATURE = [137, 80, 78, 71, 13, 10, 26, 10]

/** A PNG file of straight-alpha RGBA pixels. */
export async function encodePng(
  data: Uint8Array | Uint8ClampedArray,
  width: number,
  height: number
): Promise<Uint8Array> {
  const header = new Uint8Array(13)
  const view = new DataView(header.buffer)
  view.setUint32(0, width)
  view.setUint32(4, height)
  header.set([8, 6], 8)
  const parts = [
    Uint8Array.from(SIGNATURE),
    chunk("IHDR", header),
    chunk("IDAT", await compressed(filterScanlines(data, width, height))),
    chunk("IEND", new Uint8Array())
  ]
  const out = new Uint8Array(parts.reduce((length, part) => length + part.length, 0))
  let at = 0
  for (const part of parts) {
    out.set(part, at)
    at += part.length
  }
  return out
}

/** Tiles of brushes are so small that starting the platform's stream costs more than it saves. */
const SMALL = 1024

async function compressed(scanlines: Uint8Array): Promise<Uint8Array> {
  return scanlines.length <= SMALL ? zlibStored(scanlines) : await zlibDeflate(scanlines)
}

export function chunk(type: string, payload: Uint8Array): Uint8Array {
  const out = new Uint8Array(12 + payload.length)
  const view = new DataView(out.buffer)
  view.setUint32(0, payload.length)
  for (let i = 0; i < 4; i++) out[4 + i] = type.charCodeAt(i)
  out.set(payload, 8)
  view.setUint32(8 + payload.length, crc32(out, 4, 8 + payload.length))
  return out
}

/** Rows are compared by some of their bytes, which tell the filters apart as well as all of them. */
const SAMPLE_EVERY = 7

/** Each row with the filter whose bytes lie closest to zero, which compresses best. */
export function filterScanlines(
  data: Uint8Array | Uint8ClampedArray,
  width: number,
  height: number
): Uint8Array {
  const stride = width * 4
  const out = new Uint8Array(height * (stride + 1))
  for (let y = 0; y < height; y++) {
    const row = y * stride
    const filter = bestFilter(data, row, stride, y > 0)
    let to = y * (stride + 1)
    out[to++] = filter
    if (filter === UP) {
      for (let i = row; i < row + stride; i++) out[to++] = data[i]! - data[i - stride]!
      continue
    }
    out.set(data.subarray(row, row + stride), to)
    if (filter === SUB) for (let i = 4; i < stride; i++) out[to + i]! -= data[row + i - 4]!
  }
  return out
}

const SUB = 1
const UP = 2

function bestFilter(
  data: Uint8Array | Uint8ClampedArray,
  row: number,
  stride: number,
  hasAbove: boolean
): number {
  let none = 0
  let sub = 0
  let up = 0
  for (let i = row + (hasAbove ? 0 : 4); i < row + stride; i += SAMPLE_EVERY) {
    const value = data[i]!
    none += distanceFromZero(value)
    sub += distanceFromZero(value - (i < row + 4 ? 0 : data[i - 4]!))
    if (hasAbove) up += distanceFromZero(value - data[i - stride]!)
  }
  if (hasAbove && up <= sub && up <= none) return UP
  return sub <= none ? SUB : 0
}

/** Of a byte that counts as signed. */
function distanceFromZero(value: number): number {
  const byte = value & 255
  return byte < 128 ? byte : 256 - byte
}
