import type { Point } from "../graph/Graph.ts"
import { flattenPath } from "./flattenPath.ts"

/** The rectangle of a subgraph. */
export interface ClusterArea {
  readonly box: readonly [x1: number, y1: number, x2: number, y2: number]
}

const border = 0.5

/**
 * The innermost cluster that holds an edge whole. The empty text for an edge that crosses a border, and
 * nothing for one that enters no cluster.
 */
export function findContainingCluster<Cluster extends ClusterArea>(
  edge: { readonly points: readonly Point[] },
  extraPoints: readonly Point[],
  clusters: readonly Cluster[],
  path?: string
): Cluster | "" | undefined {
  const flat = path ? flattenPath(path) : edge.points.flatMap(({ x, y }) => [x, y])
  const all = [...flat, ...extraPoints.flatMap(({ x, y }) => [x, y])]
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (let at = 0; at < all.length; at += 2) {
    left = Math.min(left, all[at]!)
    right = Math.max(right, all[at]!)
    top = Math.min(top, all[at + 1]!)
    bottom = Math.max(bottom, all[at + 1]!)
  }
  let found: Cluster | undefined
  let smallest = Infinity
  for (const cluster of clusters) {
    const [x1, y1, x2, y2] = cluster.box
    const inner = [x1 + border, y1 + border, x2 - border, y2 - border] as const
    if (right < inner[0] || left > inner[2] || bottom < inner[1] || top > inner[3]) continue
    const isInside = ({ x, y }: Point) =>
      x > inner[0] && x < inner[2] && y > inner[1] && y < inner[3]
    if (!doesEnter(flat, inner) && !extraPoints.some(isInside)) continue
    if (left < x1 || top < y1 || right > x2 || bottom > y2) return ""
    const area = (x2 - x1) * (y2 - y1)
    if (area < smallest) {
      smallest = area
      found = cluster
    }
  }
  return found
}

/** Whether some part of a polyline lies within a rectangle. */
function doesEnter(points: readonly number[], box: ClusterArea["box"]): boolean {
  for (let at = 0; at + 3 < points.length; at += 2) {
    if (doesSegmentEnter(points[at]!, points[at + 1]!, points[at + 2]!, points[at + 3]!, box))
      return true
  }
  return false
}

/** Cuts the segment at each side in turn; what is left lies inside. */
function doesSegmentEnter(
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  [left, top, right, bottom]: ClusterArea["box"]
): boolean {
  let [from, to] = [0, 1]
  const sides = [
    [x1 - x2, x1 - left],
    [x2 - x1, right - x1],
    [y1 - y2, y1 - top],
    [y2 - y1, bottom - y1]
  ] as const
  for (const [step, distance] of sides) {
    if (step === 0) {
      if (distance <= 0) return false
    } else if (step < 0) from = Math.max(from, distance / step)
    else to = Math.min(to, distance / step)
  }
  return from < to
}
