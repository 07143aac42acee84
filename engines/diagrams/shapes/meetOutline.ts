import type { Box, Point } from "../graph/Graph.ts"
import { flattenPath } from "../paths/flattenPath.ts"
import type { Shape } from "./Shape.ts"

/**
 * Where a straight way out of a shape leaves its outline: a rhombus or a circle is narrower than its box. The
 * end of the way where the shape has no outline there.
 */
export function meetOutline(shape: Shape, box: Box, from: Point, to: Point): Point {
  if (shape.isBox) return to
  const [left, top] = [box.x - box.width / 2, box.y - box.height / 2]
  const [wayX, wayY] = [to.x - from.x, to.y - from.y]
  let furthest = -1
  for (const path of shape.draw(box.width, box.height)) {
    const points = flattenPath(path)
    for (let at = 0; at + 3 < points.length; at += 2) {
      const [x, y] = [points[at]! + left, points[at + 1]! + top]
      const [stepX, stepY] = [points[at + 2]! + left - x, points[at + 3]! + top - y]
      const cross = wayX * stepY - wayY * stepX
      if (cross === 0) continue
      const along = ((x - from.x) * stepY - (y - from.y) * stepX) / cross
      const across = ((x - from.x) * wayY - (y - from.y) * wayX) / cross
      // Paths are written with two digits, so the end of the way may lie just inside.
      if (across >= 0 && across <= 1 && along < 1.01) furthest = Math.max(furthest, along)
    }
  }
  return furthest < 0 || furthest >= 1
    ? to
    : { x: from.x + wayX * furthest, y: from.y + wayY * furthest }
}
