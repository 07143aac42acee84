import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { DrawingSurface, SurfaceImage } from "../surface/DrawingSurface.ts"
import { createRasterSurface } from "./createRasterSurface.ts"

/** A decoded picture in the form that the surface draws, or null where no canvas can hold it. */
export function pictureImage(
  surface: DrawingSurface,
  picture: DecodedPicture
): SurfaceImage | null {
  if (surface.takesPictures) return picture
  const holder = createRasterSurface(picture.width, picture.height)
  if (!holder) return null
  const pixels = holder.createImageData(picture.width, picture.height)
  pixels.data.set(picture.data)
  holder.putImageData(pixels, 0, 0)
  return holder.canvas
}
