import { flattenBezier } from "../geometry/flattenBezier.ts"

/** x0 y0 x1 y1 … around the pen's middle, in sixteenths of a pixel; the second half mirrors the first. */
export type PenPolygon = readonly number[]

const FIXED = 16
/** Circular pens below this width come from the table. */
const HOBBY_LIMIT = 6.5 * FIXED

/**
 * A quarter of each small pen, from its top on, in half pixels. Their corners lie between pixels, so that a
 * line of whole width covers the same number of pixels all along, whatever its direction.
 */
const HOBBY: readonly (readonly number[])[] = [
  [0, -1],
  [1, -2, 2, -1],
  [1, -3, 3, -1],
  [1, -4, 3, -3, 4, -1],
  [1, -5, 3, -4, 4, -3, 5, -1],
  [2, -6, 4, -5, 5, -4, 6, -2]
]

/** Above three pixels, Windows draws lines of three with this pen. */
const WIDE_THREE = [0, -3, 2, -2]

const pens = new Map<string, PenPolygon>()

/** The pen of a width and height in sixteenths of a pixel. */
export function penPolygon(width: number, height = width): PenPolygon {
  const key = `${width},${height}`
  const known = pens.get(key)
  if (known) return known
  const half = isSmallPen(width, height) ? smallPen(width) : halfEllipse(width / 2, height / 2)
  const pen = [...half, ...half.map((value) => -value || 0)]
  if (pens.size > 1000) pens.clear()
  pens.set(key, pen)
  return pen
}

export function isSmallPen(width: number, height = width): boolean {
  return width === height && width < HOBBY_LIMIT
}

function smallPen(width: number): readonly number[] {
  const number = Math.min(6, Math.max(1, Math.floor(width / FIXED + 0.5)))
  const corners = number === 3 && width > 3 * FIXED ? WIDE_THREE : HOBBY[number - 1]!
  const quarter = corners.map((value) => value * (FIXED / 2))
  // The next quarter is the same, turned.
  const turned: number[] = []
  for (let i = 0; i < quarter.length; i += 2) turned.push(-quarter[i + 1]! || 0, quarter[i]!)
  return [...quarter, ...turned]
}

/** The corners of larger pens lie further apart, so that their number stays small. */
const LARGE = 32 * FIXED
const KAPPA = (4 / 3) * (Math.SQRT2 - 1)

/** From the right end over the bottom up to the left end, without that. */
function halfEllipse(halfWidth: number, halfHeight: number): readonly number[] {
  const [rx, ry] = [Math.ceil(halfWidth), Math.ceil(halfHeight)]
  const [kx, ky] = [Math.round(rx * KAPPA), Math.round(ry * KAPPA)]
  const points = [rx, 0]
  const tolerance = Math.max(1, Math.max(rx, ry) / LARGE)
  flattenBezier(rx, 0, rx, ky, kx, ry, 0, ry, points, tolerance)
  flattenBezier(0, ry, -kx, ry, -rx, ky, -rx, 0, points, tolerance)
  return points.slice(0, -2).map(Math.round)
}

/** The number of the corner that draws the side of a line where y falls as x grows; the other is opposite. */
export function drawVertex(pen: PenPolygon, dx: number, dy: number): number {
  let best = 0
  let [side, ahead] = [-Infinity, -Infinity]
  const sign = tieSign(pen, dx, dy)
  for (let i = 0; i < pen.length; i += 2) {
    const [x, y] = [pen[i]!, pen[i + 1]!]
    const aside = dy * x - dx * y
    const along = sign * (dx * x + dy * y)
    if (aside < side || (aside === side && along <= ahead)) continue
    best = i / 2
    side = aside
    ahead = along
  }
  return best
}

/** Which of two corners draws a line that runs along their edge. */
function tieSign(pen: PenPolygon, dx: number, dy: number): number {
  const [flat, steep] = [2 * Math.abs(dx), Math.abs(dy)]
  const hasPoint = pen.some((value, index) => index % 2 === 1 && value === 0)
  const isSteep = steep > flat || (steep === flat && hasPoint)
  return (isSteep ? dy < 0 : dx < 0 || (dx === 0 && dy < 0)) ? -1 : 1
}
