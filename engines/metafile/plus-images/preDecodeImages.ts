import { decodeToRgba } from "../codecs/decodeToRgba.ts"
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import {
  createContinuationAccumulator,
  feedEmfPlusObjectRecord
} from "../plus/feedEmfPlusObjectRecord.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { plusPayload, plusRecords } from "../plus/plusStream.ts"
import { emfRecords } from "../replay/emfRecords.ts"
import { parsePlusImage } from "./parsePlusImage.ts"

const IMAGE = 5

/**
 * The pixels of all picture files in an EMF+ picture, by the number of their object. Records are played
 * without waiting, and decoding makes one wait, so it comes first.
 */
export async function preDecodeImages(bytes: Uint8Array): Promise<Map<number, DecodedPicture>> {
  const decoded = new Map<number, DecodedPicture>()
  const files: { readonly key: number; readonly data: Uint8Array }[] = []
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const objects = createContinuationAccumulator(bytes.length)
  for (const record of emfRecords(view)) {
    const payload = plusPayload(record)
    if (!payload) continue
    for (const part of plusRecords(record, payload.start, payload.length)) {
      if (part.type !== PLUS.object) continue
      const { flags, dataOff, dataSize } = part
      feedEmfPlusObjectRecord(objects, record, flags, dataOff, dataSize, (object) => {
        if (object.flags >> 8 !== IMAGE) return
        const image = parsePlusImage(object.view, object.start, object.end, object.cacheKey)
        if (image?.type === 1 && !image.picture)
          files.push({ key: image.cacheKey, data: image.data })
      })
    }
  }
  for (const { key, data } of files) {
    const picture = await decodeToRgba(data)
    if (picture) decoded.set(key, picture)
  }
  return decoded
}
