import { flattenPath } from "../paths/flattenPath.ts"
import { renderLabel } from "../svg/renderLabel.ts"
import type { MeasuredLabel } from "../text/Label.ts"
import type { EdgeEnd } from "./writeEdgePath.ts"

/** The letters keep a little ground around them, in which the line stops. */
const look = ' fill="var(--_m)" stroke="var(--_g)" stroke-width="6" paint-order="stroke"'

/**
 * A short text where an edge meets its node, such as "1..n". It stands over a level edge. On an upright one it
 * stands in the line itself: beside it, nobody could tell which of several edges it belongs to.
 */
export function renderEndLabel(
  label: MeasuredLabel,
  end: EdgeEnd,
  signLength: number,
  path: string
): string {
  const { x, y, directionX, directionY } = end
  const room = signLength + 4
  if (directionX !== 0) {
    return renderLabel(
      label,
      x - directionX * (label.width / 2 + room),
      y - label.height / 2 - 2,
      look
    )
  }
  const middle = y - directionY * (label.height / 2 + room)
  return renderLabel(label, findX(flattenPath(path), middle, x), middle, look)
}

/** Where a path is at a height, if it gets there. */
function findX(points: readonly number[], y: number, fallback: number): number {
  for (let at = 0; at + 3 < points.length; at += 2) {
    const [x1, y1, x2, y2] = points.slice(at, at + 4) as [number, number, number, number]
    if ((y1 <= y && y <= y2) || (y2 <= y && y <= y1)) {
      return y1 === y2 ? x1 : x1 + ((x2 - x1) * (y - y1)) / (y2 - y1)
    }
  }
  return fallback
}
