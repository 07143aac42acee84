import type { Polyline } from "../geometry/flattenSegments.ts"
import type { FillRule } from "../geometry/PathTarget.ts"
import type { CanvasBox } from "../pixels/canvasBoxes.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"

export interface PlusFillQuality {
  readonly antialias: boolean
  /** True when pixels are squares from their coordinates on; else those are their middles. */
  readonly halfPixel: boolean
}

interface Edge {
  /** The first and the last sampled row that it crosses. */
  readonly first: number
  readonly last: number
  /** Where it crosses the first one, in sampled columns, and how that changes from row to row. */
  readonly x: number
  readonly step: number
  /** +1 downwards. */
  readonly dir: number
}

/** Smoothed edges come from so many samples in a pixel; others from its middle alone. */
const SAMPLES = { x: 8, y: 4 } as const
/** Points lie on a grid of sixteenths. */
const GRID = 16
/** What an edge costs in each row, in pixels. */
const CROSSING_COST = 4
const CORNER_COST = 8

/** How much of each pixel of a box the figures cover, from 0 to 255; null when it would cost too much. */
export function rasterizePlusFill(
  figures: readonly Polyline[],
  box: CanvasBox,
  rule: FillRule,
  { antialias, halfPixel }: PlusFillQuality,
  budget: ConversionBudget
): Uint8Array | null {
  const perX = antialias ? SAMPLES.x : 1
  const perY = antialias ? SAMPLES.y : 1
  const corners = figures.reduce((sum, { pts }) => sum + pts.length / 2, 0)
  if (!budget.takePixels(corners * CORNER_COST)) return null
  const edges = edgesOf(figures, box, halfPixel ? 0 : 0.5, perX, perY)
  const crossings = edges.reduce((sum, { first, last }) => sum + last - first + 1, 0)
  if (!budget.takePixels(box.w * box.h + crossings * CROSSING_COST)) return null
  const coverage = new Uint8Array(box.w * box.h)
  // Running sums of it are the samples inside, pixel by pixel.
  const changes = new Int32Array(box.w + 2)
  const crossed = new Int32Array(edges.length)
  let active: Edge[] = []
  let next = 0
  for (let y = 0; y < box.h; y++) {
    let isEmpty = true
    for (let row = y * perY; row < (y + 1) * perY; row++) {
      while (next < edges.length && edges[next]!.first <= row) active.push(edges[next++]!)
      if (active.some(({ last }) => last < row)) active = active.filter(({ last }) => last >= row)
      if (active.length === 0) continue
      isEmpty = false
      for (let i = 0; i < active.length; i++) {
        const { x, step, first, dir } = active[i]!
        const column = Math.ceil(x + (row - first) * step - 0.5)
        crossed[i] = Math.min(box.w * perX, Math.max(0, column)) * 2 + (dir > 0 ? 1 : 0)
      }
      addRow(changes, crossed.subarray(0, active.length).toSorted(), rule, perX)
    }
    if (isEmpty) continue
    let inside = 0
    for (let x = 0; x < box.w; x++) {
      inside += changes[x]!
      coverage[y * box.w + x] = Math.round((inside * 255) / (perX * perY))
    }
    changes.fill(0)
  }
  return coverage
}

function edgesOf(
  figures: readonly Polyline[],
  box: CanvasBox,
  shift: number,
  perX: number,
  perY: number
): readonly Edge[] {
  const edges: Edge[] = []
  const onGrid = (value: number, from: number) => Math.round(value * GRID) / GRID + shift - from
  for (const { pts } of figures) {
    for (let i = 0; i < pts.length; i += 2) {
      const j = (i + 2) % pts.length
      const a = { x: onGrid(pts[i]!, box.x) * perX, y: onGrid(pts[i + 1]!, box.y) * perY }
      const b = { x: onGrid(pts[j]!, box.x) * perX, y: onGrid(pts[j + 1]!, box.y) * perY }
      const [top, bottom] = a.y < b.y ? [a, b] : [b, a]
      // Rows are sampled at their middles; a point on one belongs to the edge below it.
      const first = Math.max(0, Math.ceil(top.y - 0.5))
      const last = Math.min(box.h * perY, Math.ceil(bottom.y - 0.5)) - 1
      if (!(first <= last)) continue
      const step = (bottom.x - top.x) / (bottom.y - top.y)
      const x = top.x + (first + 0.5 - top.y) * step
      edges.push({ first, last, x, step, dir: a.y < b.y ? 1 : -1 })
    }
  }
  return edges.toSorted((one, other) => one.first - other.first)
}

/** Adds the samples of one row that lie inside. A crossing is twice its column, and one more downwards. */
function addRow(changes: Int32Array, crossings: Int32Array, rule: FillRule, perX: number): void {
  let winding = 0
  let start = 0
  for (const crossing of crossings) {
    const wasInside = rule === "evenodd" ? (winding & 1) !== 0 : winding !== 0
    winding += crossing & 1 ? 1 : -1
    const isInside = rule === "evenodd" ? (winding & 1) !== 0 : winding !== 0
    const column = crossing >> 1
    if (!wasInside && isInside) start = column
    else if (wasInside && !isInside && column > start) {
      addFrom(changes, start, perX, 1)
      addFrom(changes, column, perX, -1)
    }
  }
}

/** The pixel of the column gets what is right of it, and all behind it a whole row. */
function addFrom(changes: Int32Array, column: number, perX: number, sign: number): void {
  const pixel = Math.floor(column / perX)
  const before = column % perX
  changes[pixel]! += sign * (perX - before)
  changes[pixel + 1]! += sign * before
}
