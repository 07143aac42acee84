/*
 * Computes upright boxes around a turned box and around several boxes.
 */
import type { SlideBounds } from "#shared/records/presentations/choices.ts"

/** The upright box around what is drawn. `rotation` is in degrees. */
export function rotatedBoundingBox(bounds: SlideBounds, rotation: number): SlideBounds {
  // Hands back the same object, not a copy.
  if (rotation === 0) return bounds
  const angle = (rotation * Math.PI) / 180
  const cos = Math.abs(Math.cos(angle))
  const sin = Math.abs(Math.sin(angle))
  const width = bounds.width * cos + bounds.height * sin
  const height = bounds.width * sin + bounds.height * cos
  // Turning keeps the centre, so half the change in size moves the corner.
  return {
    x: bounds.x + (bounds.width - width) / 2,
    y: bounds.y + (bounds.height - height) / 2,
    width,
    height
  }
}

/** The smallest box that holds all. */
export function coveringRegion(regions: readonly SlideBounds[]): SlideBounds {
  // Needs at least one region: of an empty list `Math.min` is Infinity.
  const x = Math.min(...regions.map((region) => region.x))
  const y = Math.min(...regions.map((region) => region.y))
  return {
    x,
    y,
    width: Math.max(...regions.map((region) => region.x + region.width)) - x,
    height: Math.max(...regions.map((region) => region.y + region.height)) - y
  }
}
