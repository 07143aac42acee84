import type { Box } from "./Box.ts"

/** The upright box around what is drawn. `rotation` is in degrees. */
export function rotatedBoundingBox(bounds: Box, rotation: number): Box {
  if (rotation === 0) return bounds
  const angle = (rotation * Math.PI) / 180
  const cos = Math.abs(Math.cos(angle))
  const sin = Math.abs(Math.sin(angle))
  const width = bounds.width * cos + bounds.height * sin
  const height = bounds.width * sin + bounds.height * cos
  return {
    x: bounds.x + (bounds.width - width) / 2,
    y: bounds.y + (bounds.height - height) / 2,
    width,
    height
  }
}
