import { ellipsePoint, type Point } from "./ellipsePoint.ts"
import { FULL_TURN, HALF_TURN } from "./guides/evaluateFormula.ts"

/**
 * An arc that goes on from a point, which lies on the ellipse at the angle `start`, and turns by `sweep`,
 * clockwise when that is positive.
 */
export function arcTo(
  from: Point,
  rx: number,
  ry: number,
  start: number,
  sweep: number
): { readonly commands: string; readonly end: Point } {
  if (sweep === 0) return { commands: "", end: from }
  const turn = Math.max(-FULL_TURN, Math.min(FULL_TURN, sweep))
  const atStart = ellipsePoint(0, 0, rx, ry, start)
  const pointAt = (angle: number) =>
    ellipsePoint(from.x - atStart.x, from.y - atStart.y, rx, ry, angle)
  const arc = ({ x, y }: Point) => `A ${rx} ${ry} 0 0 ${turn > 0 ? 1 : 0} ${x} ${y}`
  const end = pointAt(start + turn)
  // Where the ends of a wide arc nearly meet, they don't tell its centre any more.
  const halfWay = Math.abs(turn) > HALF_TURN ? [arc(pointAt(start + turn / 2))] : []
  return { commands: [...halfWay, arc(end)].join(" "), end }
}
