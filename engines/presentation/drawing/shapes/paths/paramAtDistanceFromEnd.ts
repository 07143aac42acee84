import type { Point } from "../../../reading/geometry/ellipsePoint.ts"

export interface CubicCurve {
  readonly from: Point
  readonly control1: Point
  readonly control2: Point
  readonly to: Point
}

const STEPS = 64
const HALVINGS = 30

/**
 * Where on a curve the straight way to its end has a given length, as a parameter from 0 to 1. 0 when the
 * whole curve lies nearer.
 */
export function paramAtDistanceFromEnd(curve: CubicCurve, distance: number): number {
  const isNearer = (t: number) => {
    const point = pointOnCurve(curve, t)
    return Math.hypot(point.x - curve.to.x, point.y - curve.to.y) < distance
  }
  let nearer = 1
  for (let step = STEPS - 1; step >= 0; step--) {
    let farther = step / STEPS
    if (isNearer(farther)) {
      nearer = farther
      continue
    }
    for (let halving = 0; halving < HALVINGS; halving++) {
      const middle = (farther + nearer) / 2
      if (isNearer(middle)) nearer = middle
      else farther = middle
    }
    return farther
  }
  return 0
}

export function pointOnCurve({ from, control1, control2, to }: CubicCurve, t: number): Point {
  const s = 1 - t
  const mix = (axis: "x" | "y") =>
    s * s * s * from[axis] +
    3 * s * s * t * control1[axis] +
    3 * s * t * t * control2[axis] +
    t * t * t * to[axis]
  return { x: mix("x"), y: mix("y") }
}
