import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { decodeToRgba } from "../codecs/decodeToRgba.ts"
import { readImageSize, sniffImageMime } from "../codecs/sniffImage.ts"
import { warn } from "../host.ts"
import { parseEmfPlusBrushObject } from "../plus-brushes/parseEmfPlusBrushObject.ts"
import {
  createContinuationAccumulator,
  feedEmfPlusObjectRecord
} from "../plus-objects/feedEmfPlusObjectRecord.ts"
import { parsePlusImage } from "../plus-objects/parsePlusImage.ts"
import { parsePlusPen } from "../plus-pens/parsePlusPen.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { plusPayload, plusRecords } from "../plus/plusStream.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import type { DecodedImages } from "../replay/DecodedImages.ts"
import { emfRecords } from "../replay/emfRecords.ts"
import { MAX_NESTING } from "../replay/ReplayContext.ts"

const BRUSH = 1
const PEN = 2
const IMAGE = 5
/** What a pixel of a picture file costs beside one that is only painted. */
const DECODING = 3

/**
 * The pixels of the picture files in an EMF+ picture and in those inside it. Records are played without
 * waiting, and decoding makes one wait, so it comes first. An SVG takes most images as files, and
 * needs only the "textures" of brushes and pens, images of other kinds, and those that an effect may change.
 */
export async function preDecodeImages(
  bytes: Uint8Array,
  budget: ConversionBudget,
  which: "all" | "textures" = "all",
  recursionDepth = 0
): Promise<DecodedImages> {
  const pictures = new Map<number, DecodedPicture>()
  const nested = new Map<number, DecodedImages>()
  const files: { readonly key: number; readonly data: Uint8Array }[] = []
  const embeddable: typeof files = []
  const metafiles: typeof files = []
  let hasEffects = which === "all"
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const objects = createContinuationAccumulator(bytes.length)
  for (const record of emfRecords(view)) {
    const payload = plusPayload(record)
    if (!payload) continue
    for (const part of plusRecords(record, payload.start, payload.length)) {
      if (part.type === PLUS.serializableObject) hasEffects = true
      if (part.type !== PLUS.object) continue
      const { flags, dataOff, dataSize } = part
      feedEmfPlusObjectRecord(objects, record, flags, dataOff, dataSize, (object) => {
        const { view, start, end, cacheKey: key } = object
        const type = object.flags >> 8
        const addFile = (data: Uint8Array) => {
          files.push({ key, data })
          return null
        }
        if (type === BRUSH) parseEmfPlusBrushObject(view, start, end, addFile)
        else if (type === PEN) parsePlusPen(view, start, end, addFile)
        else if (type === IMAGE) {
          const image = parsePlusImage(view, start, end, key)
          if (image?.type === 2) metafiles.push({ key, data: image.data })
          if (image?.type !== 1 || image.picture) return
          if (sniffImageMime(image.data)) embeddable.push({ key, data: image.data })
          else addFile(image.data)
        }
      })
    }
  }
  for (const { key, data } of hasEffects ? [...files, ...embeddable] : files) {
    const { width, height } = readImageSize(data) ?? { width: 0, height: 0 }
    // Something must be left for the drawing itself.
    if (!budget.takeSparePixels(width * height * DECODING)) {
      warn("A picture inside the picture is too large to decode.")
      break
    }
    const picture = await decodeToRgba(data)
    if (picture) pictures.set(key, picture)
  }
  for (const { key, data } of recursionDepth < MAX_NESTING ? metafiles : []) {
    nested.set(key, await preDecodeImages(data, budget, which, recursionDepth + 1))
  }
  return { pictures, nested }
}
