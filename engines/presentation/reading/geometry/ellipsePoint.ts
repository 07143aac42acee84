import { toRadians } from "./guides/evaluateFormula.ts"

export interface Point {
  readonly x: number
  readonly y: number
}

/**
 * The point of an ellipse that is seen from its centre at an angle, clockwise from the right. That isn't
 * the parameter of the ellipse, which runs ahead where the ellipse is flat.
 */
export function ellipsePoint(cx: number, cy: number, rx: number, ry: number, angle: number): Point {
  const seen = toRadians(angle)
  const isFlat = rx === 0 || ry === 0
  const parameter = isFlat ? seen : Math.atan2(rx * Math.sin(seen), ry * Math.cos(seen))
  return { x: cx + rx * Math.cos(parameter), y: cy + ry * Math.sin(parameter) }
}
