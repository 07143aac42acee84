/** In pixels of the page. */
export interface Point {
  readonly x: number
  readonly y: number
}

export interface Box {
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
}

/**
 * Whether the pointer is on its way from a trigger to the card: inside the triangle between the
 * point where it left the trigger and the near edge of the card.
 *
 *     trigger   origin ------.  top
 *                        \     | card
 *                          \   |
 *                            ` bottom
 */
export function isInSafeTriangle(pointer: Point, origin: Point, card: Box, side: string): boolean {
  const x = side === "right" ? card.left : card.right
  const corners = [origin, { x, y: card.top }, { x, y: card.bottom }] as const
  const [first, second, third] = corners
  if (cross(first, second, third) === 0) return false
  const sides = [
    cross(first, second, pointer),
    cross(second, third, pointer),
    cross(third, first, pointer)
  ]
  return sides.every((side) => side >= 0) || sides.every((side) => side <= 0)
}

/** On which side of the line from `start` to `end` a point lies: its sign; 0 on the line. */
function cross(start: Point, end: Point, point: Point): number {
  return (end.x - start.x) * (point.y - start.y) - (end.y - start.y) * (point.x - start.x)
}
