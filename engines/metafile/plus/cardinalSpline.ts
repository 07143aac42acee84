import type { Point } from "../geometry/Matrix.ts"
import type { FigureTarget } from "../geometry/PathTarget.ts"

/**
 * A smooth curve through points. `tension` 0 makes it straight. An open one shows `pieces` of it from the
 * point `first` on.
 */
export function addCardinalSpline(
  target: FigureTarget,
  points: readonly Point[],
  tension: number,
  isClosed: boolean,
  first = 0,
  pieces = points.length
): void {
  const count = points.length
  if (count < 2 || first >= count) return
  const at = (index: number): Point =>
    isClosed ? points[(index + count) % count]! : points[Math.min(count - 1, Math.max(0, index))]!
  // A third of the slope at a point, for the curves on both sides of it.
  const pull = (index: number) => ({
    x: ((at(index + 1).x - at(index - 1).x) * tension) / 3,
    y: ((at(index + 1).y - at(index - 1).y) * tension) / 3
  })
  const last = isClosed ? count : Math.min(count - 1, first + pieces)
  target.moveTo(at(first).x, at(first).y)
  for (let i = first; i < last; i++) {
    const [from, to] = [at(i), at(i + 1)]
    const [away, back] = [pull(i), pull(i + 1)]
    target.bezierCurveTo(from.x + away.x, from.y + away.y, to.x - back.x, to.y - back.y, to.x, to.y)
  }
  if (isClosed) target.closePath()
}
