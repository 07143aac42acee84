import type { ShrinkPicture } from "./withSmallPictures.ts"

const JPEG_QUALITY = 0.95

/** With what the browser has for pictures. Those that it turns, as their cameras were held, stay as they are. */
export const shrinkPicture: ShrinkPicture = async (picture, from, to) => {
  const bitmap = await createImageBitmap(picture).catch(() => null)
  if (!bitmap) return null
  try {
    const canvas = new OffscreenCanvas(to.width, to.height)
    const context = canvas.getContext("2d")
    if (!context || bitmap.width !== from.width || bitmap.height !== from.height) return null
    context.imageSmoothingQuality = "high"
    context.drawImage(bitmap, 0, 0, to.width, to.height)
    const isPhotograph = picture.type === "image/jpeg"
    const file = await canvas.convertToBlob({
      type: isPhotograph ? picture.type : "image/png",
      quality: JPEG_QUALITY
    })
    return new Uint8Array(await file.arrayBuffer())
  } finally {
    bitmap.close()
  }
}
