import type { Size } from "../../markup/RenderResult.ts"
import type { RendererCrop } from "../../model/RendererPaint.ts"

/** So little of a picture at least is left: one that is cut away whole would be drawn endlessly large. */
const SMALLEST_SHARE = 0.001

/** Where the whole picture lies when only its uncropped part is to fill a box. */
export function croppedImageBox(
  crop: RendererCrop | undefined,
  box: Size
): Size & { readonly x: number; readonly y: number } {
  if (!crop) return { x: 0, y: 0, ...box }
  const width = box.width / Math.max(SMALLEST_SHARE, 1 - crop.left - crop.right)
  const height = box.height / Math.max(SMALLEST_SHARE, 1 - crop.top - crop.bottom)
  // No more than the whole picture can be cut away, though a damaged file has endless numbers.
  return {
    x: -Math.min(1, crop.left) * width,
    y: -Math.min(1, crop.top) * height,
    width,
    height
  }
}
