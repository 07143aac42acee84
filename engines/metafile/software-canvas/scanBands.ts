import type { Polyline } from "../geometry/flattenSegments.ts"
import type { FillRule } from "../geometry/PathTarget.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import { RunList } from "./RunList.ts"

/** Device pixels; x1 and y1 are the first outside. */
export interface PixelBox {
  readonly x0: number
  readonly y0: number
  readonly x1: number
  readonly y1: number
}

/** Gets the rows y0 ≤ y < y1, which are covered alike. The list is used again for the next ones. */
export type VisitBand = (y0: number, y1: number, runs: RunList) => void

interface Edge {
  readonly top: number
  readonly bottom: number
  /** At the top. */
  readonly x: number
  readonly slope: number
  /** +1 downwards. */
  readonly dir: number
}

/** Edges change the coverage only near them; columns are looked at in groups of this size. */
const GROUP_BITS = 4

/**
 * What some polygons cover, from the top down. Each edge adds the area to its right, with the sign of its
 * direction, to the pixels that it crosses; summed along the row, that is how often each pixel is enclosed.
 * Between the edges the sum stays the same, and below a row that only upright edges cross, so do the rows.
 */
export function scanBands(
  polygons: readonly Polyline[],
  rule: FillRule,
  bounds: PixelBox,
  visit: VisitBand,
  budget?: WorkBudget | null
): void {
  const edges = edgesOf(polygons, bounds)
  if (edges.length === 0 || bounds.x1 <= bounds.x0) return
  if (budget && !budget.takePixels(costOf(edges, bounds))) return
  const scan = spare ?? new RowScan()
  // Whoever draws while this one visits gets another.
  spare = null
  scan.start(bounds, rule)
  let last = bounds.y0
  for (const edge of edges) last = Math.max(last, Math.ceil(edge.bottom))
  last = Math.min(last, bounds.y1)
  const active: Edge[] = []
  let next = 0
  for (let y = Math.max(bounds.y0, Math.floor(edges[0]!.top)); y < last;) {
    while (next < edges.length && edges[next]!.top < y + 1) active.push(edges[next++]!)
    let same = next < edges.length ? Math.min(last, Math.floor(edges[next]!.top)) : last
    let kept = 0
    for (const edge of active) {
      scan.addEdge(edge, y)
      if (edge.slope !== 0 || edge.top > y) same = y + 1
      else same = Math.min(same, Math.floor(edge.bottom))
      if (edge.bottom > y + 1) active[kept++] = edge
    }
    active.length = kept
    const runs = scan.takeRow()
    // Upright edges that end in between are still active, and are dropped when their last row comes.
    const end = Math.max(y + 1, same)
    if (runs.length > 0) visit(y, end, runs)
    y = end
    if (kept === 0 && next < edges.length) y = Math.max(y, Math.floor(edges[next]!.top))
  }
  spare = scan
}

/** Memory for a row costs more than most shapes, so it is kept for the next one. */
let spare: RowScan | null = null

/** What an edge costs in each row that it crosses, in pixels that are mixed one by one. */
const CROSSING = 8

/** Upright edges are looked at once for many rows. */
function costOf(edges: readonly Edge[], { y1 }: PixelBox): number {
  let rows = 0
  for (const { top, bottom, slope } of edges) rows += slope === 0 ? 1 : Math.min(y1, bottom) - top
  return rows * CROSSING
}

/** Browsers begin and end edges on quarters of a row, so that nearly level lines look the same there. */
function toQuarter(y: number): number {
  return Math.round(y * 4) / 4
}

function edgesOf(polygons: readonly Polyline[], { y0, y1 }: PixelBox): Edge[] {
  const edges: Edge[] = []
  let isSorted = true
  for (const { pts } of polygons) {
    for (let i = 0; i < pts.length; i += 2) {
      const j = i + 2 < pts.length ? i + 2 : 0
      const ax = pts[i]!
      const ay = toQuarter(pts[i + 1]!)
      const bx = pts[j]!
      const by = toQuarter(pts[j + 1]!)
      if (ay === by || !Number.isFinite(ax + ay + bx + by)) continue
      const top = Math.min(ay, by)
      const bottom = Math.max(ay, by)
      if (bottom <= y0 || top >= y1) continue
      const slope = (bx - ax) / (by - ay)
      const x = ay < by ? ax : bx
      // What lies above the bounds would only be walked through.
      const skipped = Math.max(0, y0 - top)
      const edge = {
        top: top + skipped,
        bottom,
        x: x + skipped * slope,
        slope,
        dir: ay < by ? 1 : -1
      }
      if (isSorted && edges.length > 0 && edges.at(-1)!.top > edge.top) isSorted = false
      edges.push(edge)
    }
  }
  return isSorted ? edges : edges.toSorted((one, other) => one.top - other.top)
}

/** Gathers the areas of one row after the other. */
class RowScan {
  #left = 0
  #width = 0
  #rule: FillRule = "nonzero"
  /** Both are clear between rows. */
  #areas = new Float32Array()
  #touched = new Uint8Array()
  readonly #runs = new RunList()
  #from = 0
  #to = 0

  start({ x0, x1 }: PixelBox, rule: FillRule): void {
    this.#left = x0
    this.#width = x1 - x0
    this.#rule = rule
    this.#from = this.#width
    if (this.#areas.length >= this.#width + 2) return
    this.#areas = new Float32Array(this.#width + 2)
    this.#touched = new Uint8Array((this.#width >> GROUP_BITS) + 2)
  }

  /** Adds the part of an edge that lies in the row y. */
  addEdge(edge: Edge, y: number): void {
    const top = Math.max(edge.top, y)
    const bottom = Math.min(edge.bottom, y + 1)
    if (bottom <= top) return
    const x0 = edge.x + (top - edge.top) * edge.slope - this.#left
    const x1 = edge.x + (bottom - edge.top) * edge.slope - this.#left
    const height = (bottom - top) * edge.dir
    const left = Math.min(x0, x1)
    const right = Math.max(x0, x1)
    const width = this.#width
    if (left >= 0 && right <= width) {
      this.#addArea(left, right, height)
      return
    }
    // Parts beyond the sides count as upright edges there.
    const perPixel = right > left ? height / (right - left) : 0
    if (left < 0) this.#addArea(0, 0, right <= 0 ? height : -left * perPixel)
    if (right > width)
      this.#addArea(width, width, left >= width ? height : (right - width) * perPixel)
    const inLeft = Math.max(0, left)
    const inRight = Math.min(width, right)
    if (inRight > inLeft) this.#addArea(inLeft, inRight, (inRight - inLeft) * perPixel)
  }

  /** The row as runs, and everything clear for the next one. */
  takeRow(): RunList {
    const runs = this.#runs
    const areas = this.#areas
    const to = Math.min(this.#to, this.#width)
    runs.clear()
    let sum = 0
    let coverage = 0
    for (let x = this.#from; x < to;) {
      const next = this.#touched.indexOf(1, x >> GROUP_BITS)
      const start = next < 0 ? to : Math.min(to, next << GROUP_BITS)
      if (start > x) {
        runs.add(this.#left + x, this.#left + start, coverage)
        x = start
        continue
      }
      this.#touched[next] = 0
      for (const end = Math.min(to, (next + 1) << GROUP_BITS); x < end; x++) {
        const area = areas[x]!
        if (area !== 0) {
          sum += area
          areas[x] = 0
          coverage = Math.round(inside(sum, this.#rule) * 255)
        }
        runs.add(this.#left + x, this.#left + x + 1, coverage)
      }
    }
    areas[this.#width] = 0
    areas[this.#width + 1] = 0
    this.#from = this.#width
    this.#to = 0
    return runs
  }

  /** Spreads the area right of an edge that crosses the row from `left` to `right` with this height. */
  #addArea(left: number, right: number, height: number): void {
    const areas = this.#areas
    const first = Math.floor(left)
    const last = Math.floor(right)
    if (first < this.#from) this.#from = first
    if (last + 2 > this.#to) this.#to = last + 2
    for (let group = first >> GROUP_BITS; group <= (last + 1) >> GROUP_BITS; group++) {
      this.#touched[group] = 1
    }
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
      const reach = Math.min(x + 1, right)
      const way = reach - left
      const start = Math.max(0, x - left)
      const covered = perPixel * ((way * way - start * start) / 2 + way * (x + 1 - reach))
      areas[x]! += covered - before
      before = covered
    }
    areas[last + 1]! += height - before
  }
}

/** How much counts as inside, from 0 to 1, of an area that is enclosed so many times. */
function inside(times: number, rule: FillRule): number {
  const size = Math.abs(times)
  if (rule !== "evenodd") return Math.min(1, size)
  const folded = size % 2
  return folded > 1 ? 2 - folded : folded
}
