import type { Size } from "../../markup/RenderResult.ts"
import type { RendererCrop } from "../../model/RendererPaint.ts"
import { croppedImageBox } from "../fills/croppedImageBox.ts"

interface Area extends Size {
  readonly x: number
  readonly y: number
}

export interface PicturePlace {
  /** Where the whole picture lies. */
  readonly picture: Area
  /** The part of the box in which it is seen; absent when it stays inside by itself. */
  readonly window?: Area
}

/** In pixels; less than anyone sees. */
const TOLERANCE = 0.01

/** `stretch` insets the cropped picture in its box. Undefined when nothing of it is left. */
export function placePicture(
  box: Size,
  crop: RendererCrop | undefined,
  stretch: RendererCrop | undefined
): PicturePlace | undefined {
  const area = insetArea(box, stretch)
  if (!(area.width > 0) || !(area.height > 0)) return undefined
  const cropped = croppedImageBox(crop, area)
  const picture = { ...cropped, x: area.x + cropped.x, y: area.y + cropped.y }
  const window = intersect(area, { x: 0, y: 0, ...box })
  if (!(window.width > 0) || !(window.height > 0)) return undefined
  return isInside(picture, window) ? { picture } : { picture, window }
}

function insetArea(
  { width, height }: Size,
  { left, top, right, bottom }: RendererCrop = { left: 0, top: 0, right: 0, bottom: 0 }
): Area {
  return {
    x: left * width,
    y: top * height,
    width: (1 - left - right) * width,
    height: (1 - top - bottom) * height
  }
}

function intersect(a: Area, b: Area): Area {
  const x = Math.max(a.x, b.x)
  const y = Math.max(a.y, b.y)
  return {
    x,
    y,
    width: Math.min(a.x + a.width, b.x + b.width) - x,
    height: Math.min(a.y + a.height, b.y + b.height) - y
  }
}

function isInside(inner: Area, outer: Area): boolean {
  return (
    inner.x >= outer.x - TOLERANCE &&
    inner.y >= outer.y - TOLERANCE &&
    inner.x + inner.width <= outer.x + outer.width + TOLERANCE &&
    inner.y + inner.height <= outer.y + outer.height + TOLERANCE
  )
}
