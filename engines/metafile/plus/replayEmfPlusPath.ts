import type { FigureTarget } from "../geometry/PathTarget.ts"
import type { PlusPath } from "../plus-objects/PlusPath.ts"

const KIND = 0x0f
const CURVE = 3
const CLOSE = 0x80

/** Adds an EMF+ path to a path. A curve that lacks points ends the figure before it. */
export function replayEmfPlusPath(target: FigureTarget, { points, types }: PlusPath): void {
  for (let i = 0; i < points.length; i++) {
    const { x, y } = points[i]!
    const kind = types[i]! & KIND
    if (kind === 0) target.moveTo(x, y)
    else if (kind === CURVE) {
      const two = points[i + 1]
      const end = points[i + 2]
      if (!two || !end) return
      target.bezierCurveTo(x, y, two.x, two.y, end.x, end.y)
      i += 2
    } else target.lineTo(x, y)
    if (types[i]! & CLOSE) target.closePath()
  }
}
