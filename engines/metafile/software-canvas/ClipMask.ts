import type { Polyline } from "../geometry/flattenSegments.ts"
import type { FillRule } from "../surface/DrawingSurface.ts"
import { scanCoverage } from "./scanCoverage.ts"

/** Device pixels; x1 and y1 are the first outside. */
export interface PixelBox {
  readonly x0: number
  readonly y0: number
  readonly x1: number
  readonly y1: number
}

/** A clip: nothing outside its box, and inside it a coverage for each pixel. */
export interface ClipMask {
  readonly box: PixelBox
  readonly coverage: Uint8Array
}

/** From 0 to 255. */
export function clipAt({ box, coverage }: ClipMask, x: number, y: number): number {
  if (x < box.x0 || x >= box.x1 || y < box.y0 || y >= box.y1) return 0
  return coverage[(y - box.y0) * (box.x1 - box.x0) + x - box.x0]!
}

/** What a path leaves of the clip before it, or of the whole surface. */
export function createClipMask(
  polygons: readonly Polyline[],
  rule: FillRule,
  bounds: PixelBox,
  before: ClipMask | null
): ClipMask {
  const rows: { readonly y: number; readonly x: number; readonly row: Uint8Array }[] = []
  scanCoverage(polygons, rule, bounds, (y, x, row) => rows.push({ y, x, row: row.slice() }))
  if (rows.length === 0) {
    return { box: { x0: 0, y0: 0, x1: 0, y1: 0 }, coverage: new Uint8Array() }
  }
  const x0 = Math.min(...rows.map(({ x }) => x))
  const x1 = Math.max(...rows.map(({ x, row }) => x + row.length))
  const box = { x0, y0: rows[0]!.y, x1, y1: rows.at(-1)!.y + 1 }
  const width = x1 - x0
  const coverage = new Uint8Array(width * (box.y1 - box.y0))
  for (const { y, x, row } of rows) {
    const start = (y - box.y0) * width + x - x0
    coverage.set(row, start)
    if (!before) continue
    for (let i = 0; i < row.length; i++) {
      coverage[start + i] = Math.round((row[i]! * clipAt(before, x + i, y)) / 255)
    }
  }
  return { box, coverage }
}
