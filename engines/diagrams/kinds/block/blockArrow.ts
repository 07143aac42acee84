/*
 * Builds the outline of a thick arrow with a head on each side that it is told to point to. `fit`
 * and `draw` use the same head and wing sizes, so the room added around the text is the room that
 * the heads take up.
 */
import type { Shape } from "../../shapes/Shape.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"

/** A thick arrow with a text in it, which points one or more ways. */
export function blockArrow(ways: readonly string[]): Shape {
  // The axis names stand for both of their directions, so "x" gives a left and a right head.
  const points = (way: string, axis: string) => ways.includes(way) || ways.includes(axis)
  const [left, right] = [points("left", "x"), points("right", "x")]
  const [up, down] = [points("up", "y"), points("down", "y")]
  const head = 18
  const wing = 8
  return {
    fit: ({ width, height }) => ({
      width: width + 24 + (left ? head : 0) + (right ? head : 0) + (up || down ? 2 * wing : 0),
      height: height + 16 + (up ? head : 0) + (down ? head : 0) + (left || right ? 2 * wing : 0)
    }),
    draw: (w, h) => {
      const [sideX, sideY] = [up || down ? wing : 0, left || right ? wing : 0]
      const x1 = left ? head : sideX
      const x2 = w - (right ? head : sideX)
      const y1 = up ? head : sideY
      const y2 = h - (down ? head : sideY)
      // Goes clockwise from the top left of the shaft, and each head adds three points between two
      // shaft corners. Pointing right at 100 by 40, the shaft ends at x 82, spans y 8 to 32, and
      // the tip is at (100, 20).
      const corners: (readonly [number, number])[] = [[x1, y1]]
      if (up) corners.push([x1 - wing, y1], [w / 2, 0], [x2 + wing, y1])
      corners.push([x2, y1])
      if (right) corners.push([x2, y1 - wing], [w, h / 2], [x2, y2 + wing])
      corners.push([x2, y2])
      if (down) corners.push([x2 + wing, y2], [w / 2, h], [x1 - wing, y2])
      corners.push([x1, y2])
      if (left) corners.push([x1, y2 + wing], [0, h / 2], [x1, y1 - wing])
      return [`M${corners.map(([x, y]) => `${n(x)} ${n(y)}`).join("L")}Z`]
    }
  }
}
