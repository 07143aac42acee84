import { mergeSpans } from "../clipping/scanlineRegions.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import type { RegionRect } from "./readRegionRects.ts"

/** Rows that are alike, from `top` up to the next band. */
interface Band {
  readonly top: number
  /** The ascending x at which inside and outside change places. */
  readonly spans: readonly number[]
}

/** What a band costs, and each of its rectangles, in pixels. */
const BAND_COST = 200
const RECT_COST = 500

const both = (a: boolean, b: boolean) => a && b
const onlyFirst = (a: boolean, b: boolean) => a && !b

/**
 * The frame of a region: what of it is not covered by all four copies that are moved by `w` and `h`. The
 * rectangles that a region is made of have no frames of their own, or a round one would come out solid.
 */
export function regionFrame(
  rects: readonly RegionRect[],
  w: number,
  h: number,
  budget: WorkBudget
): readonly RegionRect[] {
  const bands = bandsOf(rects, budget)
  const tops = ascending(bands.flatMap(({ top }) => [top - h, top, top + h]))
  const rows = [bandReader(bands), bandReader(bands), bandReader(bands)] as const
  const frame: RegionRect[] = []
  for (const [index, top] of tops.entries()) {
    const [above, row, below] = [rows[0](top - h), rows[1](top), rows[2](top + h)]
    const moved = [row.map((x) => x - w), row.map((x) => x + w), above, below]
    const inside = moved.reduce((one, other) => mergeSpans(one, other, both))
    const spans = mergeSpans(row, inside, onlyFirst)
    if (!budget.takePixels(BAND_COST + spans.length * RECT_COST)) break
    const bottom = tops[index + 1] ?? top
    for (let i = 0; i < spans.length; i += 2) frame.push([spans[i]!, top, spans[i + 1]!, bottom])
  }
  return frame
}

function bandsOf(rects: readonly RegionRect[], budget: WorkBudget): readonly Band[] {
  const sorted = rects
    .filter(([left, top, right, bottom]) => right > left && bottom > top)
    .toSorted((one, other) => one[1] - other[1])
  const bands: Band[] = []
  let active: readonly RegionRect[] = []
  let next = 0
  for (const top of ascending(rects.flatMap(([, top, , bottom]) => [top, bottom]))) {
    const started = next
    while (next < sorted.length && sorted[next]![1] <= top) next++
    active = [...active, ...sorted.slice(started, next)].filter(([, , , bottom]) => bottom > top)
    if (!budget.takePixels(BAND_COST + active.length * RECT_COST)) break
    bands.push({ top, spans: joined(active) })
  }
  return bands
}

/** Rectangles of one row as spans that neither touch nor overlap. */
function joined(rects: readonly RegionRect[]): readonly number[] {
  const spans: number[] = []
  for (const [left, , right] of rects.toSorted((one, other) => one[0] - other[0])) {
    const end = spans.at(-1)
    if (end === undefined || left > end) spans.push(left, right)
    else if (right > end) spans[spans.length - 1] = right
  }
  return spans
}

/** Gives the spans of a row; rows must be asked for from the top down. */
function bandReader(bands: readonly Band[]): (y: number) => readonly number[] {
  let next = 0
  return (y) => {
    while (next < bands.length && bands[next]!.top <= y) next++
    return bands[next - 1]?.spans ?? []
  }
}

function ascending(values: readonly number[]): readonly number[] {
  return [...new Set(values)].toSorted((one, other) => one - other)
}
