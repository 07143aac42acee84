/*
 * Reads images and image attributes from a byte range whose `end` is exclusive, and gives null
 * when the fixed fields do not fit. Metafiles and compressed bitmaps keep their file bytes
 * undecoded, while raw pixels are decoded at once.
 */
import { decodePlusPixels } from "../codecs/decodePlusPixels.ts"
import type { PlusImage, PlusImageAttributes } from "./PlusImage.ts"

const BITMAP = 1
const METAFILE = 2
const COMPRESSED = 1

/** The image object between two places, or null. */
export function parsePlusImage(
  view: DataView,
  off: number,
  end: number,
  cacheKey: number
): PlusImage | null {
  if (off + 16 > end) return null
  const type = view.getUint32(off + 4, true)
  if (type === METAFILE) {
    // Its size field leaves out the placeable header of a WMF, so all that is left counts.
    return { kind: "plus-image", type, data: bytesAt(view, off + 16, end - off - 16), cacheKey }
  }
  if (type !== BITMAP || off + 28 > end) return null
  const data = bytesAt(view, off + 28, end - off - 28)
  if (view.getUint32(off + 24, true) === COMPRESSED) {
    return { kind: "plus-image", type, data, cacheKey }
  }
  // Read as signed, so a negative value reaches the decoder as such.
  const whole = (offset: number) => view.getInt32(off + offset, true)
  const picture = decodePlusPixels(
    new DataView(data.buffer, data.byteOffset, data.byteLength),
    whole(8),
    whole(12),
    whole(16),
    view.getUint32(off + 20, true)
  )
  // Pixels that cannot be decoded make the whole image null.
  return picture && { kind: "plus-image", type, data: new Uint8Array(), picture, cacheKey }
}

function bytesAt(view: DataView, at: number, length: number): Uint8Array {
  // A view on the record's buffer, not a copy: later writes to that buffer would show in the
  // image. `at` counts from the view's start, hence `byteOffset`.
  return new Uint8Array(view.buffer, view.byteOffset + at, length)
}

export function parsePlusImageAttributes(
  view: DataView,
  off: number,
  end: number
): PlusImageAttributes | null {
  if (off + 20 > end) return null
  return {
    kind: "plus-image-attributes",
    wrapMode: view.getUint32(off + 8, true),
    clampColor: view.getUint32(off + 12, true),
    clamp: view.getUint32(off + 16, true) !== 0
  }
}
