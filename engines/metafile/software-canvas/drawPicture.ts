import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { DrawingSurface, SurfaceImage } from "../surface/DrawingSurface.ts"
import { acquireScratch } from "./acquireScratch.ts"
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
  const [turnsX, turnsY] = [source.w * place.w < 0, source.h * place.h < 0]
  if (!surface.takesPictures && (turnsX || turnsY)) {
    // A platform's canvas draws every picture upright, whatever the signs of its sizes.
    drawPicture(surface, mirrored(picture, turnsX, turnsY), upright(place), {
      ...upright(source),
      ...(turnsX && { x: picture.width - Math.max(source.x, source.x + source.w) }),
      ...(turnsY && { y: picture.height - Math.max(source.y, source.y + source.h) })
    })
    return
  }
  // A canvas that is enlarged smoothly mixes what lies beside a picture into its edges.
  const isAlone = surface.takesPictures || surface.imageSmoothingEnabled
  const image = isAlone ? pictureImage(surface, picture) : onScratch(picture)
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

/** The picture in the corner of a canvas that the next one gets, too. */
function onScratch({ data, width, height }: DecodedPicture): SurfaceImage | null {
  const scratch = acquireScratch(width, height)
  const pixels = scratch?.createImageData(width, height)
  if (!scratch || !pixels) return null
  pixels.data.set(data)
  scratch.putImageData(pixels, 0, 0)
  return scratch.canvas
}

function upright({ x, y, w, h }: Box): Box {
  return { x: Math.min(x, x + w), y: Math.min(y, y + h), w: Math.abs(w), h: Math.abs(h) }
}

function mirrored(
  { data, width, height, ...others }: DecodedPicture,
  turnsX: boolean,
  turnsY: boolean
): DecodedPicture {
  const from = new Uint32Array(data.slice().buffer)
  const to = new Uint32Array(from.length)
  for (let y = 0; y < height; y++) {
    const row = (turnsY ? height - 1 - y : y) * width
    for (let x = 0; x < width; x++) {
      to[y * width + x] = from[row + (turnsX ? width - 1 - x : x)]!
    }
  }
  return { ...others, data: new Uint8ClampedArray(to.buffer), width, height }
}
