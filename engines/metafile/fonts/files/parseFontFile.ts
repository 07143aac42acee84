import { parseTrueTypeFace, type TrueTypeFace } from "./parseTrueTypeFace.ts"
import { readTag } from "./readTables.ts"

/** The faces of a font file or collection; none when it is damaged or has no TrueType outlines. */
export function parseFontFile(data: ArrayBuffer | ArrayBufferView): readonly TrueTypeFace[] {
  const view = ArrayBuffer.isView(data)
    ? new DataView(data.buffer, data.byteOffset, data.byteLength)
    : new DataView(data)
  try {
    return faceOffsets(view).flatMap((offset) => parseTrueTypeFace(view, offset) ?? [])
  } catch (error) {
    if (error instanceof RangeError) return []
    throw error
  }
}

function faceOffsets(view: DataView): readonly number[] {
  if (view.byteLength < 12 || readTag(view, 0) !== "ttcf") return [0]
  const count = Math.min(view.getUint32(8), (view.byteLength - 12) >> 2)
  return Array.from({ length: count }, (_, index) => view.getUint32(12 + index * 4))
}
