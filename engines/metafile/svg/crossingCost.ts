import { SEGMENT, segmentLength } from "../geometry/PathBuilder.ts"
import { boundsOf, meeting } from "./SvgClip.ts"

/** Half of a pixel that is mixed by itself. */
const CROSSING_COST = 1 / 2

/**
 * What the crossings within a path cost whoever shows it. A browser keeps the edges of a path in their order
 * from row to row, and each crossing changes that. Their number is about the one of lines that lie at random:
 * the way across times the way down, for each pixel of the box around them.
 */
export function crossingCost(
  segs: readonly number[],
  { width, height }: { readonly width: number; readonly height: number }
): number {
  const surface = { left: 0, top: 0, right: width, bottom: height }
  const { left, top, right, bottom } = meeting(boundsOf(segs), surface)
  let [across, down] = [0, 0]
  let [x, y] = [0, 0]
  for (let i = 0; i < segs.length;) {
    const next = i + segmentLength(segs[i])
    for (let at = i + 1; at < next; at += 2) {
      const toX = Math.min(right, Math.max(left, segs[at]!))
      const toY = Math.min(bottom, Math.max(top, segs[at + 1]!))
      // Upright and level edges stay in their order.
      if (segs[i] !== SEGMENT.move && toX !== x && toY !== y) {
        across += Math.abs(toX - x)
        down += Math.abs(toY - y)
      }
      x = toX
      y = toY
    }
    i = next
  }
  const area = Math.max(1, right - left) * Math.max(1, bottom - top)
  // Damaged matrices make points that are no numbers.
  return ((across * down) / area) * CROSSING_COST || 0
}
