/*
 * Tallies the edges that a ray to the right meets, plainly for even-odd and by direction for
 * nonzero.
 */
import type { Polyline } from "../geometry/flattenSegments.ts"
import type { FillRule } from "../geometry/PathTarget.ts"

/** Counts the edges right of the point; every figure counts as closed. */
export function pointInPolylines(
  polys: readonly Polyline[],
  x: number,
  y: number,
  rule: FillRule
): boolean {
  let crossings = 0
  let winding = 0
  for (const { pts } of polys) {
    for (let i = 0; pts.length >= 4 && i < pts.length; i += 2) {
      const j = (i + 2) % pts.length
      const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = [pts[i], pts[i + 1], pts[j], pts[j + 1]]
      // An edge owns its upper end but not its lower one, so a corner passed through counts once,
      // and level edges never reach the division.
      if (y0 <= y === y1 <= y || x0 + ((y - y0) * (x1 - x0)) / (y1 - y0) <= x) continue
      crossings++
      winding += y1 > y0 ? 1 : -1
    }
  }
  return rule === "evenodd" ? crossings % 2 === 1 : winding !== 0
}
