import type { Point } from "./Matrix.ts"
import type { FigureTarget } from "./PathTarget.ts"

/** An arc of an upright ellipse; angles are those of the circle that it was stretched from, in radians. */
export interface EllipseArc {
  readonly cx: number
  readonly cy: number
  readonly rx: number
  readonly ry: number
  readonly start: number
  /** Grows the angle when positive. */
  readonly sweep: number
}

export function arcPoint({ cx, cy, rx, ry }: EllipseArc, angle: number): Point {
  return { x: cx + rx * Math.cos(angle), y: cy + ry * Math.sin(angle) }
}

/** Adds the arc as curves, each point mapped, so that any transform keeps it exact. It starts where the path is. */
export function addArc(
  target: FigureTarget,
  arc: EllipseArc,
  map: (x: number, y: number) => Point
): void {
  const { cx, cy, rx, ry, start, sweep } = arc
  const pieces = Math.max(1, Math.ceil(Math.abs(sweep) / (Math.PI / 2) - 1e-9))
  const step = sweep / pieces
  const k = (4 / 3) * Math.tan(step / 4)
  for (let piece = 0; piece < pieces; piece++) {
    const from = start + piece * step
    const to = from + step
    const [c0, s0, c1, s1] = [Math.cos(from), Math.sin(from), Math.cos(to), Math.sin(to)]
    const one = map(cx + rx * (c0 - k * s0), cy + ry * (s0 + k * c0))
    const two = map(cx + rx * (c1 + k * s1), cy + ry * (s1 - k * c1))
    const end = map(cx + rx * c1, cy + ry * s1)
    target.bezierCurveTo(one.x, one.y, two.x, two.y, end.x, end.y)
  }
}
