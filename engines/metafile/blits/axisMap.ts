import { mapPoint } from "../geometry/Matrix.ts"
import { clampPositiveRect, type CanvasBox } from "../pixels/canvasBoxes.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { Box } from "./executeBlit.ts"
import { gdiNearest } from "./stretching/axisSamples.ts"

/** A destination in whole surface pixels. */
export interface Placement {
  /** What of it lies on the surface. */
  readonly box: CanvasBox
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
  /** Whether source and destination run in opposite directions. */
  readonly flipX: boolean
  readonly flipY: boolean
}

/** Which pixel of the source each surface pixel of a destination shows, along both axes. */
export interface AxisMap {
  readonly box: CanvasBox
  readonly col: Int32Array
  readonly row: Int32Array
}

/** Null when nothing of it shows, or when the mapping turns it. */
export function placementOf(rCtx: ReplayContext, dest: Box, source: Box): Placement | null {
  const m = gdiDeviceMatrix(rCtx)
  if (m[1] !== 0 || m[2] !== 0) return null
  const from = mapPoint(m, dest.x, dest.y)
  const to = mapPoint(m, dest.x + dest.w, dest.y + dest.h)
  const [w, h] = [to.x - from.x, to.y - from.y]
  const box = clampPositiveRect(from.x, from.y, w, h, rCtx.canvasW, rCtx.canvasH)
  if (!box || source.w === 0 || source.h === 0) return null
  return {
    box,
    left: Math.round(Math.min(from.x, to.x)),
    top: Math.round(Math.min(from.y, to.y)),
    width: Math.round(Math.abs(w)),
    height: Math.round(Math.abs(h)),
    flipX: w < 0 !== source.w < 0,
    flipY: h < 0 !== source.h < 0
  }
}

export function axisMap(place: Placement, source: Box): AxisMap {
  const { box, left, top, width, height, flipX, flipY } = place
  const columnAt = sampler(source.x, source.w, width, flipX)
  const rowAt = sampler(source.y, source.h, height, flipY)
  return {
    box,
    col: Int32Array.from({ length: box.w }, (_, i) => columnAt(box.x - left + i)),
    row: Int32Array.from({ length: box.h }, (_, i) => rowAt(box.y - top + i))
  }
}

function sampler(
  start: number,
  length: number,
  size: number,
  flip: boolean
): (index: number) => number {
  const first = Math.min(start, start + length)
  const count = Math.abs(length)
  return (index) => {
    const nearest = gdiNearest(index, count, size)
    return first + (flip ? count - 1 - nearest : nearest)
  }
}
