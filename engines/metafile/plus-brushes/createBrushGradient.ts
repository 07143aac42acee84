import { IDENTITY, inv, mapPoint, type Matrix, type Point } from "../geometry/Matrix.ts"
import type { DrawingSurface, SurfaceGradient } from "../surface/DrawingSurface.ts"
import type { PlusGradient, PlusGradientStop } from "./PlusBrush.ts"

const MOST_TILES = 64

/**
 * The surface paint of a gradient brush for a path in world units, or null for one without extent.
 * `device` maps those to surface pixels, and tells how many repeats of the gradient show.
 */
export function createBrushGradient(
  ctx: DrawingSurface,
  gradient: PlusGradient,
  device: Matrix = IDENTITY
): SurfaceGradient | null {
  return gradient.type === "linear"
    ? linearPaint(ctx, gradient, device)
    : radialFallback(ctx, gradient)
}

function linearPaint(
  ctx: DrawingSurface,
  { rect, transform, stops, wrapMode }: PlusGradient,
  device: Matrix
): SurfaceGradient | null {
  const toWorld = transform ?? IDENTITY
  const back = rect && rect.w !== 0 ? inv(toWorld) : null
  if (!rect || !back) return null
  // The position along the axis grows by (gx, gy) for each world unit.
  const gx = back[0] / rect.w
  const gy = back[2] / rect.w
  const steep = gx * gx + gy * gy
  const start = mapPoint(toWorld, rect.x, rect.y)
  const at = (t: number): Point => ({
    x: start.x + (t * gx) / steep,
    y: start.y + (t * gy) / steep
  })
  const along = (x: number, y: number) => (x - start.x) * gx + (y - start.y) * gy
  const tiles = wrapMode === "clamp" ? null : visibleTiles(ctx, device, along)
  const [first, last] = tiles ?? [0, 1]
  const from = at(first)
  const to = at(last)
  const paint = ctx.createLinearGradient(from.x, from.y, to.x, to.y)
  const flips = wrapMode === "tile-flip-x" || wrapMode === "tile-flip-xy"
  for (let tile = first; tile < last; tile++) {
    for (const { offset, color } of tileStops(stops, flips && tile % 2 !== 0)) {
      paint.addColorStop(Math.min(1, Math.max(0, (tile - first + offset) / (last - first))), color)
    }
  }
  return paint
}

/** The first repeat of the gradient that shows and the one after the last; null when they are too many. */
function visibleTiles(
  { canvas }: DrawingSurface,
  device: Matrix,
  along: (x: number, y: number) => number
): readonly [number, number] | null {
  const back = inv(device)
  if (!back) return null
  const positions = [0, canvas.width].flatMap((x) =>
    [0, canvas.height].map((y) => {
      const corner = mapPoint(back, x, y)
      return along(corner.x, corner.y)
    })
  )
  const first = Math.floor(Math.min(...positions))
  const last = Math.max(first + 1, Math.ceil(Math.max(...positions)))
  return last - first <= MOST_TILES ? [first, last] : null
}

function tileStops(
  stops: readonly PlusGradientStop[],
  isFlipped: boolean
): readonly PlusGradientStop[] {
  if (!isFlipped) return stops
  return stops.map(({ offset, color }) => ({ offset: 1 - offset, color })).toReversed()
}

/** A round gradient in place of one that follows the boundary: right for circles, close for others. */
function radialFallback(
  ctx: DrawingSurface,
  { shape, stops }: PlusGradient
): SurfaceGradient | null {
  if (!shape) return null
  const toWorld = shape.transform ?? IDENTITY
  const center = mapPoint(toWorld, shape.center.x, shape.center.y)
  const radius = Math.max(
    ...shape.boundary.map(({ x, y }) => {
      const point = mapPoint(toWorld, x, y)
      return Math.hypot(point.x - center.x, point.y - center.y)
    })
  )
  if (!(radius > 0)) return null
  const paint = ctx.createRadialGradient(center.x, center.y, 0, center.x, center.y, radius)
  for (const { offset, color } of stops.toReversed()) {
    paint.addColorStop(Math.min(1, Math.max(0, 1 - offset)), color)
  }
  return paint
}
