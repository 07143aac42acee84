/*
 * Fits a picture to a pixel surface and reports the scale that goes with it. The requested scale
 * is held between 1 and 4, then the width limit, the height limit and the longest side are applied
 * in that order, each to the result of the one before. Every reduction also multiplies the scale,
 * so drawing keeps in step with the surface.
 */
import { warn } from "../host.ts"
import { DEFAULT_DPI_SCALE, MAX_CANVAS_DIMENSION } from "./ConversionOptions.ts"

export interface SurfaceSize {
  readonly w: number
  readonly h: number
  /** Surface pixels a unit of the picture. */
  readonly scaleX: number
  readonly scaleY: number
}

/** The surface for a picture. One that would be too large is scaled down whole, keeping its shape. */
export function computeSurfaceSize(
  width: number,
  height: number,
  maxWidth?: number,
  maxHeight?: number,
  dpiScale = DEFAULT_DPI_SCALE,
  maxCanvasDimension = MAX_CANVAS_DIMENSION
): SurfaceSize {
  let scale = Math.min(4, Math.max(1, dpiScale))
  let w = Math.round(width * scale)
  let h = Math.round(height * scale)
  if (maxWidth && w > maxWidth) {
    const factor = maxWidth / w
    w = maxWidth
    h = Math.round(h * factor)
    scale *= factor
  }
  if (maxHeight && h > maxHeight) {
    const factor = maxHeight / h
    w = Math.round(w * factor)
    h = maxHeight
    scale *= factor
  }
  const cap = Math.max(1, Math.floor(maxCanvasDimension))
  const longest = Math.max(w, h)
  if (longest > cap) {
    const before = `${w}×${h}`
    const factor = cap / longest
    w = Math.round(w * factor)
    h = Math.round(h * factor)
    scale *= factor
    warn(
      `Canvas size clamped from ${before} to ${Math.max(1, w)}×${Math.max(1, h)}. Output may lose detail.`
    )
  }
  // Rounding can bring a thin side to 0: 10,000×1 under a cap of 4096 gives 4096×0, which becomes
  // 4096×1. The scale stays 0.4096.
  return { w: Math.max(1, w), h: Math.max(1, h), scaleX: scale, scaleY: scale }
}
