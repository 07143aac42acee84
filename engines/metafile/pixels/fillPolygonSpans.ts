import type { FillRule } from "../geometry/PathTarget.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import type { CanvasBox } from "./canvasBoxes.ts"
import type { GdiFigure } from "./GdiRasterPath.ts"
import { SpanList } from "./SpanList.ts"

interface Edge {
  readonly first: number
  readonly last: number
  readonly x: number
  readonly y: number
  readonly dx: number
  readonly dy: number
  /** +1 downwards. */
  readonly dir: number
}

const FIXED = 16
/** What an edge costs, and what it costs again in each row, in pixels. */
const EDGE_COST = 16
const CROSSING_COST = 12

/**
 * The pixels that GDI fills, within a box: those whose middle, which is their coordinate, lies inside. Of
 * those on an edge, the ones at the left and at the top belong to the figure.
 */
export function fillPolygonSpans(
  figures: readonly GdiFigure[],
  rule: FillRule,
  box: CanvasBox,
  budget: ConversionBudget
): SpanList {
  const spans = new SpanList()
  const edges = edgesOf(figures, box)
  const crossings = edges.reduce((sum, { first, last }) => sum + last - first + 1, 0)
  if (!budget.takePixels(edges.length * EDGE_COST + crossings * CROSSING_COST)) return spans
  const right = box.x + box.w
  // Twice the column, and one more downwards, so that plain numbers can be sorted.
  const crossed = new Float64Array(edges.length)
  let active: Edge[] = []
  let next = 0
  for (let row = edges[0]?.first ?? 0; next < edges.length || active.length > 0; row++) {
    if (active.some(({ last }) => last < row)) active = active.filter(({ last }) => last >= row)
    if (active.length === 0 && next < edges.length) row = Math.max(row, edges[next]!.first)
    while (next < edges.length && edges[next]!.first <= row) active.push(edges[next++]!)
    for (let i = 0; i < active.length; i++) {
      const { x, y, dx, dy, dir } = active[i]!
      const column = Math.ceil((x * dy + (row * FIXED - y) * dx) / (dy * FIXED))
      crossed[i] = Math.min(right, Math.max(box.x, column)) * 2 + (dir > 0 ? 1 : 0)
    }
    let winding = 0
    let start = 0
    for (const crossing of crossed.subarray(0, active.length).toSorted()) {
      const wasInside = isInside(winding, rule)
      winding += crossing % 2 === 0 ? -1 : 1
      const column = Math.floor(crossing / 2)
      if (!wasInside) start = column
      else if (!isInside(winding, rule)) spans.add(row, start, column)
    }
  }
  return spans
}

function isInside(winding: number, rule: FillRule): boolean {
  return rule === "evenodd" ? winding % 2 !== 0 : winding !== 0
}

/** In the order of their first rows. */
function edgesOf(figures: readonly GdiFigure[], box: CanvasBox): readonly Edge[] {
  const edges: Edge[] = []
  for (const { pts } of figures) {
    for (let i = 0; i < pts.length; i += 2) {
      const j = i + 2 < pts.length ? i + 2 : 0
      const [ax = 0, ay = 0, bx = 0, by = 0] = [pts[i], pts[i + 1], pts[j], pts[j + 1]]
      const isDown = ay < by
      const first = Math.max(box.y, Math.ceil(Math.min(ay, by) / FIXED))
      const last = Math.min(box.y + box.h, Math.ceil(Math.max(ay, by) / FIXED)) - 1
      if (!(first <= last) || !Number.isFinite(ax + bx)) continue
      const [x, y, dx, dy] = isDown ? [ax, ay, bx - ax, by - ay] : [bx, by, ax - bx, ay - by]
      edges.push({ first, last, x, y, dx, dy, dir: isDown ? 1 : -1 })
    }
  }
  return edges.toSorted((one, other) => one.first - other.first)
}
