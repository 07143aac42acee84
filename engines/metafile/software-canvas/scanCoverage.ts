import type { Polyline } from "../geometry/flattenSegments.ts"
import type { FillRule } from "../surface/DrawingSurface.ts"
import type { PixelBox } from "./ClipMask.ts"

interface Edge {
  readonly top: number
  readonly bottom: number
  /** At the top. */
  readonly x: number
  readonly slope: number
  /** +1 downwards. */
  readonly dir: number
}

/** Gets the coverage, 0 to 255, of neighbouring pixels of a row from x on. The array is used again. */
type VisitRow = (y: number, x: number, coverage: Uint8Array) => void

/**
 * How much of each pixel some polygons cover, row by row. Each edge adds the area to its right, with the
 * sign of its direction, to the pixels that it crosses; summed along the row, that is how often each pixel
 * is enclosed.
 */
export function scanCoverage(
  polygons: readonly Polyline[],
  rule: FillRule,
  bounds: PixelBox,
  visit: VisitRow
): void {
  const edges = edgesOf(polygons)
  if (edges.length === 0) return
  const first = Math.max(bounds.y0, Math.floor(edges[0]!.top))
  const last = Math.min(
    bounds.y1,
    Math.ceil(edges.reduce((y, edge) => Math.max(y, edge.bottom), 0))
  )
  const width = bounds.x1 - bounds.x0
  if (width <= 0) return
  const areas = new Float32Array(width + 2)
  const coverage = new Uint8Array(width)
  let active: Edge[] = []
  let next = 0
  for (let y = first; y < last; y++) {
    while (next < edges.length && edges[next]!.top < y + 1) active.push(edges[next++]!)
    let from = width
    let to = 0
    let isSpent = false
    for (const edge of active) {
      const top = Math.max(edge.top, y)
      const bottom = Math.min(edge.bottom, y + 1)
      if (edge.bottom <= y + 1) isSpent = true
      if (bottom <= top) continue
      const x0 = edge.x + (top - edge.top) * edge.slope - bounds.x0
      const x1 = edge.x + (bottom - edge.top) * edge.slope - bounds.x0
      const left = Math.min(width, Math.max(0, Math.min(x0, x1)))
      const right = Math.min(width, Math.max(0, Math.max(x0, x1)))
      addArea(areas, left, right, (bottom - top) * edge.dir)
      from = Math.min(from, Math.floor(left))
      to = Math.max(to, Math.min(width, Math.floor(right) + 1))
    }
    if (isSpent) active = active.filter((edge) => edge.bottom > y + 1)
    if (from >= to) continue
    let sum = 0
    for (let x = from; x < to; x++) {
      sum += areas[x]!
      coverage[x] = Math.round(inside(sum, rule) * 255)
    }
    areas.fill(0, from, to + 2)
    visit(y, bounds.x0 + from, coverage.subarray(from, to))
  }
}

function edgesOf(polygons: readonly Polyline[]): Edge[] {
  const edges: Edge[] = []
  for (const { pts } of polygons) {
    for (let i = 0; i < pts.length; i += 2) {
      const j = (i + 2) % pts.length
      const [ax = 0, ay = 0, bx = 0, by = 0] = [pts[i], pts[i + 1], pts[j], pts[j + 1]]
      if (ay === by || !Number.isFinite(ax + ay + bx + by)) continue
      const slope = (bx - ax) / (by - ay)
      edges.push(
        ay < by
          ? { top: ay, bottom: by, x: ax, slope, dir: 1 }
          : { top: by, bottom: ay, x: bx, slope, dir: -1 }
      )
    }
  }
  return edges.toSorted((one, other) => one.top - other.top)
}

/** Spreads the area right of an edge that crosses the row from `left` to `right` with this height. */
function addArea(areas: Float32Array, left: number, right: number, height: number): void {
  const first = Math.floor(left)
  const last = Math.floor(right)
  if (first === last) {
    const middle = (left + right) / 2 - first
    areas[first]! += height * (1 - middle)
    areas[first + 1]! += height * middle
    return
  }
  const perPixel = height / (right - left)
  // The area that the edge has covered up to a column grows with the square of the way into it.
  let before = 0
  for (let x = first; x <= last; x++) {
    const way = Math.min(x + 1, right) - left
    const start = Math.max(0, x - left)
    const covered =
      perPixel * ((way * way - start * start) / 2 + way * (x + 1 - Math.min(x + 1, right)))
    areas[x]! += covered - before
    before = covered
  }
  areas[last + 1]! += height - before
}

/** How much counts as inside, from 0 to 1, of an area that is enclosed so many times. */
function inside(times: number, rule: FillRule): number {
  const size = Math.abs(times)
  if (rule !== "evenodd") return Math.min(1, size)
  const folded = size % 2
  return folded > 1 ? 2 - folded : folded
}
