import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { DrawingSurface } from "./DrawingSurface.ts"
import { pictureImage } from "./pictureImage.ts"

interface Box {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

/** Draws a decoded picture, or the `source` part of it. Negative sizes of the place mirror it. */
export function drawPicture(
  surface: DrawingSurface,
  picture: DecodedPicture,
  place: Box,
  source: Box = { x: 0, y: 0, w: picture.width, h: picture.height }
): void {
  const image = pictureImage(surface, picture)
  if (!image || place.w === 0 || place.h === 0 || source.w === 0 || source.h === 0) return
  surface.drawImage(
    image,
    source.x,
    source.y,
    source.w,
    source.h,
    place.x,
    place.y,
    place.w,
    place.h
  )
}
