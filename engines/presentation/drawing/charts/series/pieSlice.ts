/*
 * Writes a sector as SVG: from the centre out to the arc, along it, and back.
 */
import { round } from "../../markup/round.ts"

/** In radians, clockwise; nothing for an empty slice. */
export function pieSlice(
  cx: number,
  cy: number,
  r: number,
  start: number,
  angle: number,
  attrs: string
): string {
  // Written so that NaN draws nothing either.
  if (!(angle > 0)) return ""
  // An arc that ends where it starts draws nothing in SVG, so a full turn becomes a circle.
  if (angle >= 2 * Math.PI - 1e-9) {
    return `<circle cx="${round(cx)}" cy="${round(cy)}" r="${round(r)}" ${attrs}/>`
  }
  const radius = round(r)
  const isLarge = angle > Math.PI ? 1 : 0
  const from = pointOnCircle(cx, cy, r, start)
  const to = pointOnCircle(cx, cy, r, start + angle)
  const path = `M ${round(cx)},${round(cy)} L ${from} A ${radius} ${radius} 0 ${isLarge},1 ${to} Z`
  return `<path d="${path}" ${attrs}/>`
}

export function pointOnCircle(cx: number, cy: number, r: number, angle: number): string {
  return `${round(cx + r * Math.cos(angle))},${round(cy + r * Math.sin(angle))}`
}
