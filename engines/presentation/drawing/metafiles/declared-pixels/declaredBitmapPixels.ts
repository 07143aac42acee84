import { createContinuationAccumulator } from "../../../../metafile/index.ts"
import { dibPixels } from "./dibPixels.ts"
import { emfPlusPixels } from "./emfPlusPixels.ts"

const HEADER_RECORD = 1
const COMMENT_RECORD = 70
const EMF_PLUS = 0x2b464d45
const PLACEABLE = 0x9ac6cdd7

/** Where a record has the offset of a bitmap's header. */
const EMF_BITMAP_HEADER_FIELDS: ReadonlyMap<number, readonly number[]> = new Map([
  [76, [84]], // bit-block transfer
  [77, [84]], // stretch
  [78, [84, 112]], // with a mask
  [79, [96, 124]], // parallelogram
  [80, [48]], // DIB to device
  [81, [48]], // stretched DIB
  [93, [16]], // brush of two colours
  [94, [16]], // brush of a DIB
  [114, [84]], // with alpha
  [116, [84]] // with a clear colour
])

/** Where a record has its bitmap. */
const WMF_BITMAP_HEADER_OFFSETS: ReadonlyMap<number, number> = new Map([
  [0x0142, 10], // brush
  [0x0940, 22], // bit-block transfer
  [0x0b41, 26], // stretch
  [0x0d33, 24], // DIB to device
  [0x0f43, 28] // stretched DIB
])

/**
 * The pixels of all bitmaps in a metafile, without decoding one: a small file can declare more than fit into
 * memory. A bitmap that is used twice counts twice.
 */
export function declaredBitmapPixels(view: DataView, depth = 0): number {
  const isEmf = view.byteLength >= 4 && view.getUint32(0, true) === HEADER_RECORD
  return isEmf ? emfBitmapPixels(view, depth) : wmfBitmapPixels(view)
}

export function emfBitmapPixels(view: DataView, depth: number): number {
  const plusObjects = createContinuationAccumulator(view.byteLength)
  let pixels = 0
  for (let at = 0; at + 8 <= view.byteLength;) {
    const type = view.getUint32(at, true)
    const size = view.getUint32(at + 4, true)
    if (size < 8 || at + size > view.byteLength) break
    for (const field of EMF_BITMAP_HEADER_FIELDS.get(type) ?? []) {
      const header = at + field + 4 <= view.byteLength ? view.getUint32(at + field, true) : 0
      if (header !== 0) pixels += dibPixels(view, at + header)
    }
    if (type === COMMENT_RECORD && size >= 16 && view.getUint32(at + 12, true) === EMF_PLUS) {
      const end = at + 12 + view.getUint32(at + 8, true)
      pixels += emfPlusPixels(view, at + 16, end, depth, plusObjects)
    }
    at += size
  }
  return pixels
}

export function wmfBitmapPixels(view: DataView): number {
  if (view.byteLength < 22) return 0
  const header = view.getUint32(0, true) === PLACEABLE ? 22 : 0
  if (header + 18 > view.byteLength) return 0
  let pixels = 0
  for (let at = header + 2 * view.getUint16(header + 2, true); at + 6 <= view.byteLength;) {
    const size = 2 * view.getUint32(at, true)
    const type = view.getUint16(at + 4, true)
    if (size < 6 || at + size > view.byteLength || type === 0) break
    const bitmap = WMF_BITMAP_HEADER_OFFSETS.get(type)
    if (bitmap !== undefined && bitmap < size) pixels += dibPixels(view, at + bitmap)
    at += size
  }
  return pixels
}
