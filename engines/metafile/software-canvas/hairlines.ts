import type { Polyline } from "../geometry/flattenSegments.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"

/** Adds to a pixel, with an alpha from 0 to 255. */
export type Plot = (x: number, y: number, alpha: number) => void

/** Places along the line in 64ths of a pixel, across it in 65,536ths. */
const FIXED_ONE = 1 << 16
const FIXED_HALF = 1 << 15

/** How far the caps of so thin a line reach, in pixels. */
const reaches = { butt: 0, round: Math.PI / 8, square: 0.5 } as const

/**
 * Draws lines one pixel wide. Browsers don't widen those but step along them, and share out each step
 * between the two pixels that are nearest.
 */
export function drawHairlines(
  lines: readonly Polyline[],
  cap: DrawingSurface["lineCap"],
  { width, height }: { readonly width: number; readonly height: number },
  plot: Plot,
  budget: WorkBudget | null
): void {
  for (const { pts, closed } of lines) {
    const points = closed ? [...pts, pts[0]!, pts[1]!] : withCaps(pts, reaches[cap])
    for (let i = 0; i + 3 < points.length; i += 2) {
      const [ax, ay, bx, by] = [points[i]!, points[i + 1]!, points[i + 2]!, points[i + 3]!]
      const steps = Math.min(width + height, Math.abs(bx - ax) + Math.abs(by - ay))
      if (budget && !budget.takePixels(2 + steps)) return
      drawHairline(ax, ay, bx, by, width, height, plot)
    }
  }
}

function withCaps(pts: readonly number[], reach: number): readonly number[] {
  if (reach === 0) return pts
  const longer = pts.length === 2 ? [...pts, ...pts] : [...pts]
  const end = longer.length
  for (const [at, from] of [
    [0, 2],
    [end - 2, end - 4]
  ] as const) {
    const [dx, dy] = [longer[at]! - longer[from]!, longer[at + 1]! - longer[from + 1]!]
    const length = Math.hypot(dx, dy)
    // A dot becomes a short line to the right.
    longer[at]! += length > 0 ? (dx / length) * reach : at === 0 ? -reach : reach
    longer[at + 1]! += length > 0 ? (dy / length) * reach : 0
  }
  return longer
}

/** Draws one of them, as far as it lies on the surface or right beside it. */
export function drawHairline(
  ax: number,
  ay: number,
  bx: number,
  by: number,
  width: number,
  height: number,
  plot: Plot
): void {
  let t0 = 0
  let t1 = 1
  const keep = (start: number, way: number, low: number, high: number): boolean => {
    if (way === 0) return start >= low && start <= high
    const [one, other] = [(low - start) / way, (high - start) / way]
    t0 = Math.max(t0, Math.min(one, other))
    t1 = Math.min(t1, Math.max(one, other))
    return t0 <= t1
  }
  if (!keep(ax, bx - ax, -1, width + 1) || !keep(ay, by - ay, -1, height + 1)) return
  const [x0, x1] = [ax + (bx - ax) * t0, ax + (bx - ax) * t1]
  const [y0, y1] = [ay + (by - ay) * t0, ay + (by - ay) * t1]
  antiHairline(
    Math.round(x0 * 64),
    Math.round(y0 * 64),
    Math.round(x1 * 64),
    Math.round(y1 * 64),
    plot
  )
}

function antiHairline(x0: number, y0: number, x1: number, y1: number, plot: Plot): void {
  if (Math.abs(x1 - x0) > Math.abs(y1 - y0)) {
    walk(x0, y0, x1, y1, plot)
  } else {
    walk(y0, x0, y1, x1, (along, across, alpha) => plot(across, along, alpha))
  }
}

/** Steps along the axis on which the line is longer; all places are in 64ths of a pixel. */
function walk(start: number, from: number, stop: number, to: number, plot: Plot): void {
  if (start > stop) {
    walk(stop, to, start, from, plot)
    return
  }
  const first = start >> 6
  const end = (stop + 63) >> 6
  if (end <= first) return
  const slope = Math.trunc(((to - from) * FIXED_ONE) / (stop - start))
  // Half a pixel back, so that a line through the middle of a row falls on that row alone.
  let across = from * 1024 - FIXED_HALF + ((slope * (32 - (start & 63))) >> 6)
  const spread = (along: number, share: number) => {
    const row = across >> 16
    const lower = (across >> 8) & 255
    plot(along, row, ((255 - lower) * share) >> 6)
    if (lower > 0) plot(along, row + 1, (lower * share) >> 6)
    across += slope
  }
  if (end - first === 1) {
    spread(first, stop - start)
    return
  }
  spread(first, 64 - (start & 63))
  const rest = stop & 63
  const lastWhole = rest > 0 ? end - 1 : end
  for (let along = first + 1; along < lastWhole; along++) spread(along, 64)
  if (rest > 0) spread(end - 1, rest)
}

/** How many straight pieces a curve of that width takes: a power of two, the fewer the straighter it is. */
export function hairlineCubicSegments(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  x3: number,
  y3: number
): number {
  const distance = Math.max(
    Math.abs(x1 - (x0 * 2 + x3) / 3),
    Math.abs(y1 - (y0 * 2 + y3) / 3),
    Math.abs(x2 - (x0 + x3 * 2) / 3),
    Math.abs(y2 - (y0 + y3 * 2) / 3)
  )
  let level = 0
  while (level < 9 && distance >= 4 ** level / 8) level++
  return 2 ** level
}
