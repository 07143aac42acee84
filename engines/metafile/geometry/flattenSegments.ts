import { SEGMENT } from "./PathBuilder.ts"

/** Straight pieces of a path: x0 y0 x1 y1 … */
export interface Polyline {
  readonly pts: number[]
  closed: boolean
}

const MOST_PIECES = 512

/** How many straight pieces stand for a curve. */
export type CountPieces = (
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  x3: number,
  y3: number,
  tolerance: number
) => number

/**
 * Recorded segments as polylines that stray from the curves by `tolerance` at most. Figures of a single
 * point stay, since a round cap makes a dot of them.
 */
export function flattenSegments(
  segs: readonly number[],
  tolerance = 0.1,
  countPieces: CountPieces = piecesWithin
): Polyline[] {
  const figures: Polyline[] = []
  let figure: Polyline | null = null
  let x = 0
  let y = 0
  let startX = 0
  let startY = 0
  const open = (): Polyline => {
    if (figure && !figure.closed) return figure
    figure = { pts: [x, y], closed: false }
    figures.push(figure)
    return figure
  }
  for (let i = 0; i < segs.length;) {
    const kind = segs[i]
    if (kind === SEGMENT.close) {
      if (figure) (figure as Polyline).closed = true
      x = startX
      y = startY
      i++
    } else if (kind === SEGMENT.curve) {
      const { pts } = open()
      addCurve(pts, x, y, segs, i + 1, tolerance, countPieces)
      x = segs[i + 5]!
      y = segs[i + 6]!
      i += 7
    } else {
      const nextX = segs[i + 1]!
      const nextY = segs[i + 2]!
      if (kind === SEGMENT.move) {
        figure = null
        startX = nextX
        startY = nextY
      } else {
        open().pts.push(nextX, nextY)
      }
      x = nextX
      y = nextY
      i += 3
    }
  }
  return figures
}

function addCurve(
  pts: number[],
  x0: number,
  y0: number,
  segs: readonly number[],
  at: number,
  tolerance: number,
  countPieces: CountPieces
): void {
  const x1 = segs[at]!
  const y1 = segs[at + 1]!
  const x2 = segs[at + 2]!
  const y2 = segs[at + 3]!
  const x3 = segs[at + 4]!
  const y3 = segs[at + 5]!
  const needed = countPieces(x0, y0, x1, y1, x2, y2, x3, y3, tolerance)
  const pieces = Math.min(MOST_PIECES, Math.max(1, needed))
  for (let piece = 1; piece < pieces; piece++) {
    const t = piece / pieces
    const u = 1 - t
    const [a, b, c, d] = [u * u * u, 3 * u * u * t, 3 * u * t * t, t * t * t]
    pts.push(a * x0 + b * x1 + c * x2 + d * x3, a * y0 + b * y1 + c * y2 + d * y3)
  }
  pts.push(x3, y3)
}

/** Follows from how far the control points lie off a straight, even run. */
const piecesWithin: CountPieces = (x0, y0, x1, y1, x2, y2, x3, y3, tolerance) => {
  const bend = Math.max(
    Math.hypot(x0 - 2 * x1 + x2, y0 - 2 * y1 + y2),
    Math.hypot(x1 - 2 * x2 + x3, y1 - 2 * y2 + y3)
  )
  return Math.ceil(Math.sqrt((0.75 * bend) / tolerance))
}
