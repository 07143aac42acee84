import { argbToCss } from "../colour/cssColors.ts"
import { writeArgb } from "../colour/writeRgb.ts"
import { IDENTITY, inv, mapPoint, mulMatrix, type Matrix, type Point } from "../geometry/Matrix.ts"
import type { PlusGradient, PlusGradientStop, PlusTexture } from "../plus-objects/PlusBrush.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import type {
  DrawingSurface,
  SurfaceGradient,
  SurfacePaint,
  SurfacePattern
} from "../surface/DrawingSurface.ts"
import { createBrushTexture } from "./createBrushTexture.ts"
import { pathTexture } from "./pathTexture.ts"
import { linearRampOf, mixColors, rampColorAt, straightArgb } from "./rampColors.ts"

const MOST_TILES = 64
/** Of the way between two stops whose colours a surface would mix differently. */
const PIECES = 8
/** What a colour stop costs, in pixels. */
const STOP_COST = 1500
const NARROW_TEXELS = 16

/**
 * The surface paint of a gradient brush for a path in world units, or null for one without extent.
 * `device` maps those to surface pixels, and tells how many repeats of the gradient show.
 */
export function createBrushGradient(
  ctx: DrawingSurface,
  gradient: PlusGradient,
  device: Matrix,
  budget: ConversionBudget
): SurfacePaint | null {
  return gradient.type === "linear"
    ? linearPaint(ctx, gradient, device, budget)
    : (pathPaint(ctx, gradient, device, budget) ?? radialFallback(ctx, gradient))
}

/** The gradient inside the boundary, pixel by pixel. */
function pathPaint(
  ctx: DrawingSurface,
  gradient: PlusGradient,
  device: Matrix,
  budget: ConversionBudget
): SurfacePattern | null {
  const texture = pathTexture(gradient, device, budget)
  return texture && createBrushTexture(ctx, budget, texture)
}

function linearPaint(
  ctx: DrawingSurface,
  gradient: PlusGradient,
  device: Matrix,
  budget: ConversionBudget
): SurfacePaint | null {
  const { rect, transform, wrapMode } = gradient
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
  const narrow = wrapMode !== "clamp" && !tiles && narrowTexture(gradient)
  if (narrow) return createBrushTexture(ctx, budget, narrow)
  const [first, last] = tiles ?? [0, 1]
  const stops = effectiveLinearStops(gradient)
  if (!budget.takePixels((last - first) * stops.length * STOP_COST)) return null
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

/**
 * A surface mixes the colours of its stops as they are. Where the brush mixes them by their alpha or as
 * light, further stops between them keep the surface close to it.
 */
function effectiveLinearStops({ stops, ramp }: PlusGradient): readonly PlusGradientStop[] {
  const gammaCorrected = ramp?.gammaCorrected === true
  return stops.flatMap((stop, index) => {
    const next = stops[index + 1]
    if (stop.argb === undefined || next?.argb === undefined) return [stop]
    const [from, to] = [stop.argb, next.argb]
    const isPlain = !gammaCorrected && from >>> 24 === to >>> 24
    if (isPlain || from === to || next.offset <= stop.offset) return [stop]
    const between = Array.from({ length: PIECES - 1 }, (_, piece) => {
      const f = (piece + 1) / PIECES
      const argb = straightArgb(mixColors(from, to, f, gammaCorrected))
      return {
        offset: stop.offset + (next.offset - stop.offset) * f,
        color: argbToCss(argb),
        argb
      }
    })
    return [stop, ...between]
  })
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

/** A gradient that repeats too often for stops of its own. */
function narrowTexture(gradient: PlusGradient): PlusTexture | null {
  const { rect, transform, wrapMode } = gradient
  const ramp = linearRampOf(gradient)
  if (!ramp || !rect) return null
  const rgba = new Uint8Array(NARROW_TEXELS * 4)
  for (let texel = 0; texel < NARROW_TEXELS; texel++) {
    writeArgb(rgba, texel * 4, straightArgb(rampColorAt(ramp, (texel + 0.5) / NARROW_TEXELS)))
  }
  const { x, y, w, h } = rect
  const place = mulMatrix([w / NARROW_TEXELS, 0, 0, h || 1, x, y], transform ?? IDENTITY)
  return { width: NARROW_TEXELS, height: 1, rgba, wrapMode, transform: place }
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
