/**
 * Approximates an SVG arc by eight points, after turning its two ends into a centre and a range of
 * angles.
 */
export interface ArcStart {
  readonly x: number
  readonly y: number
}

const steps = 8

/** Appends points along an arc of an ellipse whose axes are level and upright, without its start. */
export function flattenArc(
  output: number[],
  start: ArcStart,
  radii: readonly [rx: number, ry: number],
  isLarge: boolean,
  isSweep: boolean,
  end: ArcStart
): void {
  let [rx, ry] = [Math.abs(radii[0]), Math.abs(radii[1])]
  if (rx === 0 || ry === 0 || (start.x === end.x && start.y === end.y)) {
    output.push(end.x, end.y)
    return
  }
  const dx = (start.x - end.x) / 2
  const dy = (start.y - end.y) / 2
  // Radii too small to span both ends grow alike until they just do: for ends 20 apart on a level
  // line and radii of 1, dx / rx is 10 in size, and so is the scale.
  const scale = Math.max(1, Math.hypot(dx / rx, dy / ry))
  rx *= scale
  ry *= scale
  const [a, b, c] = [rx * rx * ry * ry, rx * rx * dy * dy, ry * ry * dx * dx]
  // Rounding can push the numerator slightly below 0, and its root would be NaN.
  const factor = Math.sqrt(Math.max(0, (a - b - c) / (b + c))) * (isLarge === isSweep ? -1 : 1)
  const centreX = (factor * rx * dy) / ry + (start.x + end.x) / 2
  const centreY = (-factor * ry * dx) / rx + (start.y + end.y) / 2
  const angleOf = ({ x, y }: ArcStart) => Math.atan2((y - centreY) / ry, (x - centreX) / rx)
  const first = angleOf(start)
  let sweep = angleOf(end) - first
  // Both angles lie within half a turn of 0, so one full turn is enough to correct the direction.
  if (isSweep && sweep < 0) sweep += 2 * Math.PI
  if (!isSweep && sweep > 0) sweep -= 2 * Math.PI
  for (let step = 1; step <= steps; step++) {
    const angle = first + (sweep * step) / steps
    output.push(centreX + rx * Math.cos(angle), centreY + ry * Math.sin(angle))
  }
}
