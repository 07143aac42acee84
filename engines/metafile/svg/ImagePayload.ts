import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { createPlatformCanvas } from "../host.ts"
import type { DrawingSurface, SurfaceImage } from "../surface/DrawingSurface.ts"

/** A whole PNG, JPEG, GIF or WebP file that goes into the SVG as it is. */
export interface EncodedPicture {
  readonly kind: "encoded"
  readonly bytes: Uint8Array
  readonly mime: string
  readonly width: number
  readonly height: number
}

/** What an image of an SVG document shows. It becomes a data URL when the tree is finished. */
export type ImagePayload = DecodedPicture | EncodedPicture

/** The pixels that an image has now; a canvas may be drawn on again later. */
export function payloadOf(image: SurfaceImage | EncodedPicture): ImagePayload | null {
  if (!(image.width > 0 && image.height > 0)) return null
  if ("bytes" in image || "data" in image) return image
  const context = contextOf(image) ?? drawnOnCanvas(image)
  return context?.getImageData(0, 0, image.width, image.height) ?? null
}

function contextOf(image: SurfaceImage): DrawingSurface | null {
  const canvas = image as { getContext?: (kind: "2d") => DrawingSurface | null }
  return canvas.getContext?.("2d") ?? null
}

function drawnOnCanvas(image: SurfaceImage): DrawingSurface | null {
  const context = createPlatformCanvas(image.width, image.height)
  context?.drawImage(image, 0, 0)
  return context
}

/**
 * The part of an RGBA picture in a source rectangle, whose sides may be negative, widened to whole
 * pixels. A crop of everything is the picture itself, and encoded files pass uncut.
 */
export function cropPayload(
  payload: ImagePayload,
  sx: number,
  sy: number,
  sw: number,
  sh: number
): ImagePayload | null {
  if (payload.kind === "encoded") return payload
  const x0 = Math.max(0, Math.floor(Math.min(sx, sx + sw)))
  const y0 = Math.max(0, Math.floor(Math.min(sy, sy + sh)))
  const width = Math.min(payload.width, Math.ceil(Math.max(sx, sx + sw))) - x0
  const height = Math.min(payload.height, Math.ceil(Math.max(sy, sy + sh))) - y0
  if (!(width > 0 && height > 0)) return null
  if (width === payload.width && height === payload.height) return payload
  const data = new Uint8Array(width * height * 4)
  for (let row = 0; row < height; row++) {
    const from = ((y0 + row) * payload.width + x0) * 4
    data.set(payload.data.subarray(from, from + width * 4), row * width * 4)
  }
  return { kind: "rgba", data, width, height }
}
