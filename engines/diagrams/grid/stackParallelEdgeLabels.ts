/*
 * Checks whether the labels of a group of parallel edges collide and, if so, lines them up along
 * the stretch that the edges share. A positive result is a shortage for the caller to act on, and
 * then no label has moved. A result of 0 covers the rest: the labels were spread, did not collide,
 * or had to stay because something is in the way. Labels move along the edges and never across
 * them.
 */
import { arrowLength } from "../svg/renderEdgeMarker.ts"

export interface StackedEdge {
  readonly label: { readonly width: number; readonly height: number }
  /** The middle of its label. */
  lx: number
  ly: number
}

export interface Segment {
  readonly x1: number
  readonly y1: number
  readonly x2: number
  readonly y2: number
}

export type Rectangle = readonly [x1: number, y1: number, x2: number, y2: number]

const labelGap = 4
const labelRoom = 8

/**
 * Puts the labels of edges that run side by side one after the other along them. Gives 0, or the length that
 * the edges lack for that. `group` holds the indices of the edges.
 */
export function stackParallelEdgeLabels(
  group: readonly number[],
  edges: readonly StackedEdge[],
  segments: readonly Segment[],
  obstacles: readonly Rectangle[]
): number {
  const own = group.map((index) => segments[index]!)
  const isVertical = own[0]!.x1 === own[0]!.x2
  if (own.some(({ x1, x2 }) => (x1 === x2) !== isVertical)) return 0
  const spans = own.map(({ x1, y1, x2, y2 }) => (isVertical ? [y1, y2] : [x1, x2]))
  // The shared stretch runs from the latest start to the earliest end. Taking the lower and upper
  // end of each span first makes the direction of an edge irrelevant.
  const start = Math.max(...spans.map(([a, b]) => Math.min(a!, b!)))
  const end = Math.min(...spans.map(([a, b]) => Math.max(a!, b!)))
  const labels = group.map((index) => edges[index]!)
  const sizes = labels.map(({ label }) => (isVertical ? label.height : label.width + labelRoom))
  const needed = sizes.reduce((sum, size) => sum + size, labelGap * (labels.length - 1))
  if (!labels.some((a, index) => labels.slice(index + 1).some((b) => doOverlap(a, b)))) return 0
  const room = end - start - 2 * arrowLength
  if (needed > room) return needed - room

  // The row is centred on the shared stretch. Two labels 20 high on a stretch from 0 to 100 need
  // 44, so the row starts at 28 and the middles are 38 and 62.
  let at = (start + end - needed) / 2
  const middles = sizes.map((size) => {
    const middle = at + size / 2
    at += size + labelGap
    return middle
  })
  // Tests the new places before writing one of them, so a single blocked label leaves the whole
  // group as it was.
  const isBlocked = labels.some(({ label, lx, ly }, index) => {
    const [x, y] = isVertical ? [lx, middles[index]!] : [middles[index]!, ly]
    const [halfWidth, halfHeight] = [(label.width + labelRoom) / 2, label.height / 2]
    return obstacles.some(
      ([x1, y1, x2, y2]) =>
        x - halfWidth < x2 && x + halfWidth > x1 && y - halfHeight < y2 && y + halfHeight > y1
    )
  })
  if (isBlocked) return 0
  for (const [index, edge] of labels.entries()) edge[isVertical ? "ly" : "lx"] = middles[index]!
  return 0
}

const doOverlap = (a: StackedEdge, b: StackedEdge): boolean =>
  Math.abs(a.lx - b.lx) < (a.label.width + b.label.width) / 2 + labelRoom &&
  Math.abs(a.ly - b.ly) < (a.label.height + b.label.height) / 2
