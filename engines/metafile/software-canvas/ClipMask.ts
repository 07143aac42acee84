import type { Polyline } from "../geometry/flattenSegments.ts"
import type { FillRule } from "../geometry/PathTarget.ts"
import { RunList } from "./RunList.ts"
import { scanBands, type PixelBox, type VisitBand } from "./scanBands.ts"

/** A clip: rows from top to bottom, each with what it leaves of its pixels. Elsewhere it leaves nothing. */
export interface ClipMask {
  readonly box: PixelBox
  readonly bands: readonly ClipBand[]
}

interface ClipBand {
  readonly y0: number
  readonly y1: number
  readonly runs: RunList
}

/** What it leaves of one pixel, from 0 to 255. */
export function clipAt({ bands }: ClipMask, x: number, y: number): number {
  let low = 0
  let high = bands.length
  while (low < high) {
    const middle = (low + high) >> 1
    if (bands[middle]!.y1 <= y) low = middle + 1
    else high = middle
  }
  const band = bands[low]
  if (!band || band.y0 > y) return 0
  const { numbers, length } = band.runs
  for (let at = 0; at < length * 3 && numbers[at]! <= x; at += 3) {
    if (x < numbers[at + 1]!) return numbers[at + 2]!
  }
  return 0
}

/** What a path leaves of the clip before it, or of the whole surface. */
export function createClipMask(
  polygons: readonly Polyline[],
  rule: FillRule,
  bounds: PixelBox,
  before: ClipMask | null
): ClipMask {
  const bands: ClipBand[] = []
  let x0 = bounds.x1
  let x1 = bounds.x0
  const add: VisitBand = (top, bottom, runs) => {
    const copy = runs.copy()
    bands.push({ y0: top, y1: bottom, runs: copy })
    x0 = Math.min(x0, copy.numbers[0]!)
    x1 = Math.max(x1, copy.numbers[copy.length * 3 - 2]!)
  }
  scanBands(polygons, rule, bounds, before ? throughClip(before, add) : add)
  const first = bands[0]
  if (!first) return { box: { x0: 0, y0: 0, x1: 0, y1: 0 }, bands }
  return { box: { x0, y0: first.y0, x1, y1: bands.at(-1)!.y1 }, bands }
}

/** Cuts bands, which come from the top down, to what a clip leaves of them. */
export function throughClip({ bands }: ClipMask, visit: VisitBand): VisitBand {
  const shared = new RunList()
  let at = 0
  return (y0, y1, runs) => {
    while (at < bands.length && bands[at]!.y1 <= y0) at++
    for (let next = at; next < bands.length && bands[next]!.y0 < y1; next++) {
      const band = bands[next]!
      shared.intersect(runs, band.runs)
      if (shared.length > 0) visit(Math.max(y0, band.y0), Math.min(y1, band.y1), shared)
    }
  }
}
