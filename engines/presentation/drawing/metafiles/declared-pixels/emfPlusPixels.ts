import {
  createContinuationAccumulator,
  feedEmfPlusObjectRecord,
  readImageSize
} from "../../../../metafile/index.ts"
import { declaredBitmapPixels } from "./declaredBitmapPixels.ts"
import { gifPixels } from "./gifPixels.ts"

/** Metafiles inside images are followed that deep. */
export const MAX_NESTED_METAFILE_DEPTH = 4

const OBJECT_RECORD = 0x4008
const OBJECT = { brush: 1, pen: 2, image: 5 }
const IMAGE = { bitmap: 1, metafile: 2 }
const TEXTURE = 2
const HAS_TRANSFORM = 0x02
const MATRIX_SIZE = 24
const MOST_ENTRIES = 1024

/** What the comments of one metafile share: an object may go on in the next one. */
export type PlusObjects = ReturnType<typeof createContinuationAccumulator>

/** The pixels of the bitmaps in the EMF+ records from `start` to `end`. */
export function emfPlusPixels(
  view: DataView,
  start: number,
  end: number,
  depth: number,
  objects: PlusObjects
): number {
  const limit = Math.min(end, view.byteLength)
  let pixels = 0
  for (let at = start; at + 12 <= limit;) {
    const size = view.getUint32(at + 4, true)
    if (size < 12 || at + size > limit) break
    if (view.getUint16(at, true) === OBJECT_RECORD) {
      const dataSize = Math.min(view.getUint32(at + 8, true), size - 12)
      const flags = view.getUint16(at + 2, true)
      feedEmfPlusObjectRecord(objects, view, flags, at + 12, dataSize, (object) => {
        const { buffer, byteOffset } = object.view
        const data = new DataView(buffer, byteOffset + object.start, object.end - object.start)
        pixels += emfPlusObjectPixels((object.flags >> 8) & 0x7f, data, depth)
      })
    }
    at += size
  }
  return pixels
}

/** Images count, and brushes and pens that paint with one. */
export function emfPlusObjectPixels(type: number, data: DataView, depth: number): number {
  if (type === OBJECT.image) return emfPlusImagePixels(data, 0, depth)
  if (type === OBJECT.brush) return brushPixels(data, 0, depth)
  const brush = type === OBJECT.pen ? penBrushOffset(data) : undefined
  return brush === undefined ? 0 : brushPixels(data, brush, depth)
}

function brushPixels(data: DataView, start: number, depth: number): number {
  const type = start + versionSize(data, start)
  if (type + 12 > data.byteLength || data.getUint32(type, true) !== TEXTURE) return 0
  // After the type come the flags and the wrap mode.
  const hasTransform = (data.getUint32(type + 4, true) & HAS_TRANSFORM) !== 0
  const image = type + 12
  const isTransformThere = hasTransform && image + MATRIX_SIZE <= data.byteLength
  return emfPlusImagePixels(data, isTransformThere ? image + MATRIX_SIZE : image, depth)
}

export function emfPlusImagePixels(data: DataView, start: number, depth: number): number {
  if (start + 16 > data.byteLength) return 0
  const type = data.getUint32(start + 4, true)
  if (type === IMAGE.metafile) {
    const size = data.getUint32(start + 12, true)
    if (depth >= MAX_NESTED_METAFILE_DEPTH || start + 16 + size > data.byteLength) return 0
    const nested = new DataView(data.buffer, data.byteOffset + start + 16, size)
    return declaredBitmapPixels(nested, depth + 1)
  }
  if (type !== IMAGE.bitmap || start + 28 > data.byteLength) return 0
  const own = Math.abs(data.getInt32(start + 8, true) * data.getInt32(start + 12, true))
  return Math.max(own, encodedImagePixels(data, start + 28))
}

/** What the header of a picture file declares. */
function encodedImagePixels(data: DataView, start: number): number {
  const bytes = new Uint8Array(data.buffer, data.byteOffset + start, data.byteLength - start)
  if (bytes[0] === 71 && bytes[1] === 73 && bytes[2] === 70) return gifPixels(data, start)
  const size = readImageSize(bytes)
  return size ? size.width * size.height : 0
}

/** Where the brush of a pen begins, after all the fields that its flags name. */
export function penBrushOffset(data: DataView): number | undefined {
  if (data.byteLength < 20) return undefined
  const flags = data.getUint32(versionSize(data, 0) + 4, true)
  const read = (at: number) => (at + 4 <= data.byteLength ? data.getUint32(at, true) : 0)
  let at = 20
  if (flags & 0x01) at += MATRIX_SIZE
  for (let flag = 0x02; flag <= 0x80; flag *= 2) if (flags & flag) at += 4
  if (flags & 0x100) at += 4 + 4 * Math.min(read(at), MOST_ENTRIES)
  if (flags & 0x200) at += 4
  if (flags & 0x400) at += 4 + 4 * Math.min(read(at), MOST_ENTRIES)
  if (flags & 0x800) at += 4 + read(at)
  if (flags & 0x1000) at += 4 + read(at)
  return at + 8 <= data.byteLength ? at : undefined
}

/** Some objects begin with the version of the graphics. */
function versionSize(data: DataView, at: number): number {
  return at + 4 <= data.byteLength && data.getUint32(at, true) >>> 12 === 0xdbc01 ? 4 : 0
}
