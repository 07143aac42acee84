import { createPlatformCanvas, decodeOnPlatform } from "../host.ts"
import type { DecodedPicture } from "./DecodedPicture.ts"
import { decodeImageBytesBuiltIn } from "./decodeImageBytes.ts"

/** The pixels of a picture file, from this engine's decoders or the platform's, or null. */
export async function decodeToRgba(bytes: Uint8Array): Promise<DecodedPicture | null> {
  const own = await decodeImageBytesBuiltIn(bytes)
  if (own) return own
  const image = await decodeOnPlatform(bytes)
  if (!image) return null
  try {
    const canvas = createPlatformCanvas(image.width, image.height)
    canvas?.drawImage(image, 0, 0)
    return canvas?.getImageData(0, 0, image.width, image.height) ?? null
  } finally {
    image.close()
  }
}
