/*
 * Writes a line through points as cubic curves, one for each pair of neighbours.
 */
import { round } from "../../markup/round.ts"
import type { PlottedPoint } from "./linePolylines.ts"

type Point = NonNullable<PlottedPoint>

/** Bends through all points, in the direction from the one before to the one behind. */
export function smoothPath(points: readonly Point[]): string {
  const [first, ...others] = points
  if (!first) return ""
  // Beyond either end, the end point itself stands in for the missing neighbour.
  const at = (index: number) => points[Math.min(points.length - 1, Math.max(0, index))]!
  // The index counts from the second point, so it is the start's place in points. With px 0, 6 and
  // 12, the control points of the first curve lie at 1 and 4.
  const curves = others.map((end, index) => {
    const start = at(index)
    const before = at(index - 1)
    const behind = at(index + 2)
    const leaving = write(start.px + (end.px - before.px) / 6, start.py + (end.py - before.py) / 6)
    const arriving = write(end.px - (behind.px - start.px) / 6, end.py - (behind.py - start.py) / 6)
    return `C ${leaving} ${arriving} ${write(end.px, end.py)}`
  })
  return [`M ${write(first.px, first.py)}`, ...curves].join(" ")
}

const write = (x: number, y: number): string => `${round(x)},${round(y)}`
