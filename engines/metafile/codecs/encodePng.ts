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

/** Each row with the filter whose bytes lie closest to zero, which compresses best. */
export function filterScanlines(
  data: Uint8Array | Uint8ClampedArray,
  width: number,
  height: number
): Uint8Array {
  const stride = width * 4
  const out = new Uint8Array(height * (stride + 1))
  const nothing = new Uint8Array(stride)
  const leftFiltered = new Uint8Array(stride)
  const aboveFiltered = new Uint8Array(stride)
  for (let y = 0; y < height; y++) {
    const row = data.subarray(y * stride, (y + 1) * stride)
    const above = y > 0 ? data.subarray((y - 1) * stride, y * stride) : nothing
    const sums = [0, 0, 0]
    for (let i = 0; i < stride; i++) {
      const value = row[i]!
      const fromLeft = (value - (i < 4 ? 0 : row[i - 4]!)) & 255
      const fromAbove = (value - above[i]!) & 255
      leftFiltered[i] = fromLeft
      aboveFiltered[i] = fromAbove
      sums[0]! += value < 128 ? value : 256 - value
      sums[1]! += fromLeft < 128 ? fromLeft : 256 - fromLeft
      sums[2]! += fromAbove < 128 ? fromAbove : 256 - fromAbove
    }
    const filter = sums.indexOf(Math.min(...sums))
    out[y * (stride + 1)] = filter
    out.set([row, leftFiltered, aboveFiltered][filter]!, y * (stride + 1) + 1)
  }
  return out
}
