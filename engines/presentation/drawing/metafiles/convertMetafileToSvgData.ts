/*
 * Turns a base64 metafile into a base64 SVG: the bytes are decoded, their declared bitmap sizes
 * checked, then converted, and the result is fitted to the picture's frame. Bad base64, too many
 * pixels and an empty conversion are answered as failures with a reason. An error thrown by the
 * converter itself is not caught here and rejects the promise.
 */
import { convertMetafileToSvg } from "../../../metafile/index.ts"
import { base64ToUint8Array, uint8ArrayToBase64 } from "../../base/base64.ts"
import type { MetafileConversion } from "../../base/MetafileConversionStore.ts"
import { declaredBitmapPixels } from "./declared-pixels/declaredBitmapPixels.ts"
import { placeInFrame } from "./placeInFrame.ts"

/** Decoded they take a quarter of a gigabyte. */
const MAX_DECLARED_PIXELS = 64 * 1024 * 1024

/** Converts one EMF or WMF picture, given and answered in base64. */
export async function convertMetafileToSvgData(imageData: string): Promise<MetafileConversion> {
  let bytes: Uint8Array
  try {
    bytes = base64ToUint8Array(imageData)
  } catch {
    return { ok: false, reason: "invalid-data", message: "The picture is no valid base64." }
  }
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  // Must come before the conversion, as it reads only headers and so costs little memory whatever
  // they declare.
  if (declaredBitmapPixels(view) > MAX_DECLARED_PIXELS) {
    return { ok: false, reason: "invalid-data", message: "The picture's bitmaps are too large." }
  }
  const svg = await convertMetafileToSvg(bytes)
  if (!svg) {
    return { ok: false, reason: "conversion-failed", message: "The picture could not be read." }
  }
  // The original bytes are needed again, because the frame stands in the EMF header.
  const text = new TextEncoder().encode(placeInFrame(svg, bytes))
  return { ok: true, imageData: uint8ArrayToBase64(text), mimeType: "image/svg+xml" }
}
