import type { GlyphOutline } from "../GlyphOutline.ts"

/** Whole pixels; the maxima are the first ones outside. */
export interface PixelBox {
  readonly xMin: number
  readonly xMax: number
  readonly yMin: number
  readonly yMax: number
  /** The outline holds no pixel's centre on that axis, and the box was widened to one pixel. */
  readonly collapsedX: boolean
  readonly collapsedY: boolean
}

/** The pixels whose centres an outline can hold. */
export function monoBox({ xs, ys }: Pick<GlyphOutline, "xs" | "ys">): PixelBox | null {
  if (xs.length === 0) return null
  const [xMin, xMax] = pixelsOf(xs)
  const [yMin, yMax] = pixelsOf(ys)
  const collapsedX = xMax <= xMin
  const collapsedY = yMax <= yMin
  return {
    xMin,
    xMax: collapsedX ? xMin + 1 : xMax,
    yMin,
    yMax: collapsedY ? yMin + 1 : yMax,
    collapsedX,
    collapsedY
  }
}

function pixelsOf(places: ArrayLike<number>): readonly [first: number, end: number] {
  let min = Infinity
  let max = -Infinity
  for (let i = 0; i < places.length; i++) {
    min = Math.min(min, places[i]!)
    max = Math.max(max, places[i]!)
  }
  return [Math.floor((min + 31) / 64), Math.floor((max + 32) / 64)]
}
