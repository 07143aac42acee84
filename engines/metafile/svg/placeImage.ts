import { mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { cropPayload, type ImagePayload } from "./ImagePayload.ts"

export type Box = readonly [x: number, y: number, w: number, h: number]

export interface PlacedImage {
  /** The whole pixels that the source rectangle touches. */
  readonly shown: ImagePayload
  /** From its pixels to the surface. */
  readonly matrix: Matrix
  /** Whether it reaches beyond the source rectangle, and so must be clipped to its place. */
  readonly isLarger: boolean
}

/** How an image shows its source rectangle in a place of user space; null when nothing of it shows. */
export function placeImage(
  payload: ImagePayload,
  [sx, sy, sw, sh]: Box,
  [dx, dy, dw, dh]: Box,
  transform: Matrix
): PlacedImage | null {
  const shown = cropPayload(payload, sx, sy, sw, sh)
  if (!shown) return null
  const [x0, x1] = [Math.min(sx, sx + sw), Math.max(sx, sx + sw)]
  const [y0, y1] = [Math.min(sy, sy + sh), Math.max(sy, sy + sh)]
  // Whole pixels were kept, so the picture begins up to one pixel before the source rectangle.
  const left = shown === payload ? 0 : Math.max(0, Math.floor(x0))
  const top = shown === payload ? 0 : Math.max(0, Math.floor(y0))
  const [kx, ky] = [dw / sw, dh / sh]
  const toUser: Matrix = [kx, 0, 0, ky, dx + (left - sx) * kx, dy + (top - sy) * ky]
  return {
    shown,
    matrix: mulMatrix(toUser, transform),
    isLarger: x0 > left || y0 > top || x1 < left + shown.width || y1 < top + shown.height
  }
}
