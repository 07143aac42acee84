import type { RendererCrop } from "../../model/RendererPaint.ts"
import { croppedImageBox } from "../fills/croppedImageBox.ts"

/** Where a picture lies whose uncropped part fills a slide, in whole pixels when it is cropped. */
export function backgroundImageBox(
  crop: RendererCrop | undefined,
  width: number,
  height: number
): ReturnType<typeof croppedImageBox> {
  const box = croppedImageBox(crop, { width, height })
  if (!crop) return box
  const drawn = { width: Math.round(box.width), height: Math.round(box.height) }
  return {
    x: Math.round(-Math.min(1, crop.left) * drawn.width),
    y: Math.round(-Math.min(1, crop.top) * drawn.height),
    ...drawn
  }
}
