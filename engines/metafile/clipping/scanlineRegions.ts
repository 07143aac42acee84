import type { ClipDomain, ClipRegion, ClipShape } from "../geometry/ClipRegion.ts"
import { flattenSegments, type Polyline } from "../geometry/flattenSegments.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import { replayGdiPathCmds } from "../geometry/pathCommands.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import { emptyClipShape, rectsClipShape } from "./clipShapes.ts"
import type { CombinedClip } from "./combineClipRegions.ts"

export type CombineOp = "replace" | "intersect" | "union" | "xor" | "exclude" | "complement"

const tests: Record<CombineOp, (a: boolean, b: boolean) => boolean> = {
  replace: (_, b) => b,
  intersect: (a, b) => a && b,
  union: (a, b) => a || b,
  xor: (a, b) => a !== b,
  exclude: (a, b) => a && !b,
  complement: (a, b) => b && !a
}

/** Coordinates from here on say nothing about where a shape lies. */
const FINITE_LIMIT = 1e7
/** Far from all geometry: what is inside there has no end. */
const FAR_PROBE: ClipDomain = { x: 2e7, y: 2e7, w: 1, h: 1 }

/** What a part of a shape, a row, and an edge in each row cost, in pixels. */
const PART_COST = 50
const ROW_COST = 10
const CROSSING_COST = 40
/** Of a rectangle in the result. */
const RECT_COST = 200

/** For each row the ascending x at which inside and outside change places. Rows that are alike may be one. */
type RowSpans = readonly (readonly number[])[]

interface Edge {
  readonly row0: number
  /** The row after the last. */
  readonly row1: number
  /** At the centre of row0. */
  readonly x: number
  readonly slope: number
  /** +1 downwards. */
  readonly dir: number
}

/** The combination as a region of whole pixels. What the budget has no room for counts as empty. */
export function scanlineCombine(
  current: ClipRegion | null,
  incoming: ClipRegion | null,
  op: CombineOp,
  domain?: ClipDomain,
  budget?: WorkBudget
): CombinedClip {
  const within = domain ?? deriveClipDomain(current, incoming)
  const rects = scanlineCombineRegions(current, incoming, op, within, budget)
  const isEndless = !domain && scanlineCombineRegions(current, incoming, op, FAR_PROBE).length > 0
  return {
    region: [rects.length > 0 ? rectsClipShape(rects) : emptyClipShape()],
    exact: !isEndless
  }
}

/** The rectangles of whole pixels that the combination covers. */
export function scanlineCombineRegions(
  current: ClipRegion | null,
  incoming: ClipRegion | null,
  op: CombineOp,
  domain: ClipDomain,
  budget?: WorkBudget
): ClipDomain[] {
  if (!(domain.w > 0 && domain.h > 0)) return []
  const a = regionRowSpans(current, domain, budget)
  const b = regionRowSpans(incoming, domain, budget)
  const rows = mergeRows(a, b, op)
  const changes = rows.reduce((sum, row, i) => sum + (row === rows[i - 1] ? 0 : row.length), 0)
  return budget?.takePixels((changes / 2) * RECT_COST) === false ? [] : rowsToRects(rows, domain.y)
}

function mergeRows(a: RowSpans, b: RowSpans, op: CombineOp): RowSpans {
  const merged: (readonly number[])[] = []
  for (const [i, row] of a.entries()) {
    const isRepeated = i > 0 && row === a[i - 1] && b[i] === b[i - 1]
    merged.push(isRepeated ? merged[i - 1]! : mergeSpans(row, b[i]!, tests[op]))
  }
  return merged
}

/** The whole pixels around all that the regions draw. */
export function deriveClipDomain(...regions: readonly (ClipRegion | null)[]): ClipDomain {
  let [x0, y0, x1, y1] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const shape of regions.flatMap((region) => region ?? [])) {
    for (const { pts } of polygonsOf(shape)) {
      for (let i = 0; i < pts.length; i += 2) {
        const x = pts[i]!
        const y = pts[i + 1]!
        if (!(Math.abs(x) < FINITE_LIMIT && Math.abs(y) < FINITE_LIMIT)) continue
        x0 = Math.min(x0, x)
        y0 = Math.min(y0, y)
        x1 = Math.max(x1, x)
        y1 = Math.max(y1, y)
      }
    }
  }
  if (x0 > x1) return { x: 0, y: 0, w: 0, h: 0 }
  const x = Math.floor(x0)
  const y = Math.floor(y0)
  return { x, y, w: Math.ceil(x1) - x, h: Math.ceil(y1) - y }
}

/** The straight pieces of a shape. */
export function polygonsOf(shape: ClipShape): readonly Polyline[] {
  const path = new PathBuilder()
  replayGdiPathCmds(path, shape.cmds)
  return flattenSegments(path.segs)
}

export function regionRowSpans(
  region: ClipRegion | null,
  domain: ClipDomain,
  budget?: WorkBudget
): RowSpans {
  const [first, ...others] = region ?? []
  if (!first) {
    const whole = domain.w > 0 ? [domain.x, domain.x + domain.w] : []
    return Array.from({ length: domain.h }, () => whole)
  }
  let rows = shapeRowSpans(first, domain, budget)
  for (const shape of others) {
    rows = mergeRows(rows, shapeRowSpans(shape, domain, budget), "intersect")
  }
  return rows
}

/** The pixels whose centres the shape covers. */
function shapeRowSpans(
  shape: ClipShape,
  { x, y, w, h }: ClipDomain,
  budget: WorkBudget | undefined
): RowSpans {
  const canAfford = budget?.takePixels(shape.cmds.length * PART_COST + h * ROW_COST) !== false
  const edges = canAfford ? buildEdges(shape, y, y + h) : []
  const rows: (readonly number[])[] = []
  // Twice the column, and one more downwards, so that plain numbers can be sorted.
  const crossed = new Float64Array(edges.length)
  let active: readonly Edge[] = []
  let next = 0
  let isUpright = true
  for (let row = y; row < y + h; row++) {
    const started = next
    while (next < edges.length && edges[next]!.row0 <= row) next++
    if (next > started || active.some(({ row1 }) => row1 <= row)) {
      active = [...active, ...edges.slice(started, next)].filter(({ row1 }) => row1 > row)
      isUpright = active.every(({ slope }) => slope === 0)
    } else if (isUpright && rows.length > 0) {
      // Between the corners of rectangles, which most regions are made of, nothing changes.
      rows.push(rows.at(-1)!)
      continue
    }
    if (budget?.takePixels(active.length * CROSSING_COST) === false) active = []
    for (const [i, edge] of active.entries()) {
      // The first pixel whose centre is not left of the edge.
      const column = Math.ceil(edge.x + edge.slope * (row - edge.row0) - 0.5)
      crossed[i] = Math.min(x + w, Math.max(x, column)) * 2 + (edge.dir > 0 ? 1 : 0)
    }
    rows.push(spansBetween(crossed.subarray(0, active.length).toSorted(), shape))
  }
  return rows
}

/** Where a row changes between inside and outside. A crossing is twice its column, and one more downwards. */
function spansBetween(crossings: Float64Array, shape: ClipShape): readonly number[] {
  const spans: number[] = []
  let winding = 0
  for (const crossing of crossings) {
    const before = isInside(winding, shape)
    winding += crossing % 2 === 0 ? -1 : 1
    if (before === isInside(winding, shape)) continue
    const column = Math.floor(crossing / 2)
    if (spans.at(-1) === column) spans.pop()
    else spans.push(column)
  }
  return spans
}

function isInside(winding: number, { fillRule }: ClipShape): boolean {
  return fillRule === "evenodd" ? winding % 2 !== 0 : winding !== 0
}

/** Edges by their first row, for the rows y0 up to y1. */
export function buildEdges(shape: ClipShape, y0: number, y1: number): readonly Edge[] {
  const edges: Edge[] = []
  const add = (ax: number, ay: number, bx: number, by: number) => {
    const isSteep = ay !== by && Number.isFinite(ax + ay) && Number.isFinite(bx + by)
    const [topX, topY, bottomY] = ay < by ? [ax, ay, by] : [bx, by, ay]
    const row0 = Math.max(y0, Math.ceil(topY - 0.5))
    const row1 = Math.min(y1, Math.ceil(bottomY - 0.5))
    if (!isSteep || row0 >= row1) return
    const slope = (bx - ax) / (by - ay)
    const x = topX + (row0 + 0.5 - topY) * slope
    edges.push({ row0, row1, x, slope, dir: ay < by ? 1 : -1 })
  }
  const rects = shape.cmds.filter((cmd) => cmd.op === "rect")
  // What was combined before is rectangles alone, thousands of them.
  if (rects.length === shape.cmds.length) {
    for (const { x, y, w, h } of rects) {
      add(x + w, y, x + w, y + h)
      add(x, y + h, x, y)
    }
  } else {
    for (const { pts } of polygonsOf(shape)) {
      for (let i = 0; i < pts.length; i += 2) {
        const next = (i + 2) % pts.length
        add(pts[i]!, pts[i + 1]!, pts[next]!, pts[next + 1]!)
      }
    }
  }
  return edges.toSorted((one, other) => one.row0 - other.row0)
}

/** One row out of two, where `test` tells what is inside. */
export function mergeSpans(
  a: readonly number[],
  b: readonly number[],
  test: (inA: boolean, inB: boolean) => boolean
): number[] {
  const merged: number[] = []
  let i = 0
  let j = 0
  let isIn = false
  while (i < a.length || j < b.length) {
    const x = Math.min(a[i] ?? Infinity, b[j] ?? Infinity)
    while (a[i] === x) i++
    while (b[j] === x) j++
    const now = test(i % 2 === 1, j % 2 === 1)
    if (now !== isIn) merged.push(x)
    isIn = now
  }
  return merged
}

/** Rows that are alike make one band. */
export function rowsToRects(rows: RowSpans, y0: number): ClipDomain[] {
  const rects: ClipDomain[] = []
  for (let row = 0; row < rows.length;) {
    const spans = rows[row]!
    let end = row + 1
    while (end < rows.length && sameSpans(rows[end]!, spans)) end++
    for (let i = 0; i + 1 < spans.length; i += 2) {
      rects.push({ x: spans[i]!, y: y0 + row, w: spans[i + 1]! - spans[i]!, h: end - row })
    }
    row = end
  }
  return rects
}

function sameSpans(a: readonly number[], b: readonly number[]): boolean {
  return a === b || (a.length === b.length && a.every((x, index) => x === b[index]))
}
