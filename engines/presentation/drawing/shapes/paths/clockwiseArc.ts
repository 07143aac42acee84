/*
 * Computes the SVG arc commands between two angles on an ellipse, both clockwise and back again,
 * so that a caller can draw a band as one closed outline. The angles are clamped first, then
 * turned into points, and the sweep between them decides the large-arc flag or a split into
 * halves.
 */
import { ellipsePoint, type Point } from "../../../reading/geometry/ellipsePoint.ts"
import { FULL_TURN, HALF_TURN } from "../../../reading/geometry/guides/evaluateFormula.ts"

export interface ClockwiseArc {
  readonly start: Point
  readonly end: Point
  /** SVG arcs from the start to the end, and the same way back. */
  readonly forward: string
  /**
   * Expects the pen to be at `end` already, and leads to `start`.
   */
  readonly back: string
}

/** Equal angles mean a full turn. */
export function clockwiseArc(
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  startAngle: number,
  endAngle: number
): ClockwiseArc {
  const from = clampAngle(startAngle)
  const to = clampAngle(endAngle)
  const start = ellipsePoint(cx, cy, rx, ry, from)
  const end = ellipsePoint(cx, cy, rx, ry, to)
  const arc = (isLarge: boolean, isClockwise: boolean, { x, y }: Point) =>
    `A ${rx} ${ry} 0 ${isLarge ? 1 : 0} ${isClockwise ? 1 : 0} ${x} ${y}`

  // An end that isn't past the start lies in the next turn: from 270 to 90 degrees is -180 + 360 =
  // 180.
  const sweep = to > from ? to - from : to - from + FULL_TURN
  // Only equal angles get here, since the clamp keeps them less than a full turn apart. One arc
  // back to its own start would draw nothing, so it goes by way of the opposite point.
  if (sweep === FULL_TURN) {
    const middle = ellipsePoint(cx, cy, rx, ry, from + HALF_TURN)
    return {
      start,
      end,
      forward: `${arc(false, true, middle)} ${arc(false, true, end)}`,
      back: `${arc(false, false, middle)} ${arc(false, false, start)}`
    }
  }
  const isLarge = sweep > HALF_TURN
  return { start, end, forward: arc(isLarge, true, end), back: arc(isLarge, false, start) }
}

function clampAngle(angle: number): number {
  return Math.max(0, Math.min(FULL_TURN - 1, angle))
}
