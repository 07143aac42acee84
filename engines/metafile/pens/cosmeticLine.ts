import { inDiamond } from "../geometry/inDiamond.ts"
import type { CanvasBox } from "../pixels/canvasBoxes.ts"

/** Gets each pixel with its number along the line. */
export type PlotPixel = (x: number, y: number, index: number) => void

const PIXEL = 16
/** A point on these edges of a diamond lies in it. */
const BOUNDARY = 2 | 8 | 64 | 128

/**
 * Plots the pixels that GDI sets for a thin line between two points in sixteenths of a pixel, as far as they
 * lie in the box: those whose diamond the line leaves. So the last one belongs to the line that follows.
 * Answers how many there are, with those outside the box.
 */
export function cosmeticLine(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  plot: PlotPixel,
  box: CanvasBox
): number {
  const isFlat = Math.abs(x1 - x0) >= Math.abs(y1 - y0)
  const [a0, b0, a1, b1] = isFlat ? [x0, y0, x1, y1] : [y0, x0, y1, x1]
  const isInside = (x: number, y: number) =>
    inDiamond(x - nearest(x) * PIXEL, y - nearest(y) * PIXEL, 1, BOUNDARY)
  const dir = a1 < a0 ? -1 : 1
  let first = nearest(a0)
  let last = nearest(a1)
  if (dir * (first * PIXEL - a0) < 0 && !isInside(x0, y0)) first += dir
  if (dir * (a1 - last * PIXEL) < 0 || isInside(x1, y1)) last -= dir
  const count = dir * (last - first) + 1
  if (!(count > 0)) return 0
  const [low, high] = isFlat ? [box.x, box.x + box.w - 1] : [box.y, box.y + box.h - 1]
  const from = Math.max(0, dir > 0 ? low - first : first - high)
  const to = Math.min(count - 1, dir > 0 ? high - first : first - low)
  const slope = (b1 - b0) / (a1 - a0)
  for (let index = from; index <= to; index++) {
    const a = first + dir * index
    const b = Math.ceil((b0 + (a * PIXEL - a0) * slope) / PIXEL - 0.5)
    const [x, y] = isFlat ? [a, b] : [b, a]
    const isSeen = x >= box.x && x < box.x + box.w && y >= box.y && y < box.y + box.h
    if (isSeen) plot(x, y, index)
  }
  return count
}

/** The pixel whose middle is nearest; between two it is the first. */
function nearest(value: number): number {
  return Math.ceil(value / PIXEL - 0.5)
}
