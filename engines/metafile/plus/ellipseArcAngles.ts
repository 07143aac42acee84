/**
 * Start and sweep of a surface ellipse, in radians, for an arc whose angles are those of rays from the
 * centre, in degrees.
 */
export function ellipseArcAngles(
  startDeg: number,
  sweepDeg: number,
  rx: number,
  ry: number
): { readonly start: number; readonly sweep: number } {
  const turn = 2 * Math.PI
  const parametric = (degrees: number) => {
    const a = (degrees * Math.PI) / 180
    return rx > 0 && ry > 0 ? Math.atan2(rx * Math.sin(a), ry * Math.cos(a)) : a
  }
  const clamped = Math.min(360, Math.max(-360, sweepDeg))
  const start = parametric(startDeg)
  if (Math.abs(clamped) === 360) return { start, sweep: Math.sign(clamped) * turn }
  let sweep = clamped === 0 ? 0 : parametric(startDeg + clamped) - start
  if (clamped > 0 && sweep < 0) sweep += turn
  if (clamped < 0 && sweep > 0) sweep -= turn
  return { start, sweep }
}
