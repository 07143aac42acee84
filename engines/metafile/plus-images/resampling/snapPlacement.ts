import { mapPoint, type Matrix, type Point } from "../../geometry/Matrix.ts"
import type { ResampleSpec } from "./ResampleSpec.ts"

const SUBPIXEL_GRID = 16
const TINY = 1e-9

function snap({ x, y }: Point): Point {
  return {
    x: Math.round(x * SUBPIXEL_GRID) / SUBPIXEL_GRID,
    y: Math.round(y * SUBPIXEL_GRID) / SUBPIXEL_GRID
  }
}

/** Moves the whole image so that its first corner lies on the grid of sixteenths. */
export function snapToDeviceGrid({ toDevice, srcX, srcY }: ResampleSpec): Matrix {
  const origin = mapPoint(toDevice, srcX, srcY)
  const snapped = snap(origin)
  const [a, b, c, d, e, f] = toDevice
  return [a, b, c, d, e + snapped.x - origin.x, f + snapped.y - origin.y]
}

/** Moves only the first corner to the grid; the two beside it stay where they are. */
export function snapOriginKeepCorners({ toDevice, srcX, srcY, srcW, srcH }: ResampleSpec): Matrix {
  const origin = snap(mapPoint(toDevice, srcX, srcY))
  const right = mapPoint(toDevice, srcX + srcW, srcY)
  const bottom = mapPoint(toDevice, srcX, srcY + srcH)
  const [a, b] = [(right.x - origin.x) / srcW, (right.y - origin.y) / srcW]
  const [c, d] = [(bottom.x - origin.x) / srcH, (bottom.y - origin.y) / srcH]
  return [a, b, c, d, origin.x - a * srcX - c * srcY, origin.y - b * srcX - d * srcY]
}

/**
 * Whether an image of unchanged size that begins at `t` on an axis, and at `other` on the other one, is
 * copied pixel by pixel.
 */
export function unitCopyOffset(
  t: number,
  other: number,
  { srcW, srcH }: Pick<ResampleSpec, "srcW" | "srcH">
): boolean {
  const f = t - Math.round(t)
  if (f > -1 / 64 + TINY) return f <= 1 / 64 + TINY
  if (Math.abs(f + 1 / 64) > TINY || !isPowerOfTwo(srcW) || !isPowerOfTwo(srcH)) return false
  const parts = (other - Math.round(other)) * 128
  return srcW * srcH * Math.max(srcW, srcH) <= 256 || Math.abs(parts - Math.round(parts)) < TINY
}

function isPowerOfTwo(value: number): boolean {
  return value >= 1 && Number.isInteger(Math.log2(value))
}
