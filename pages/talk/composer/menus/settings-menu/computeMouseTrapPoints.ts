export interface Point {
  readonly x: number
  readonly y: number
}

export type Sides = Pick<DOMRectReadOnly, "left" | "right" | "top" | "bottom">

/**
 * The corners of the triangle between the pointer and a submenu. On its way there the pointer may
 * cross other items of the menu, which must not open theirs. Null: it has arrived.
 */
export function computeMouseTrapPoints(
  { x, y }: Point,
  { left, right, top, bottom }: Sides
): string | null {
  const isLeft = x <= left
  const isRight = x >= right
  const isAbove = y <= top
  const isBelow = y >= bottom
  const join = (...corners: readonly (readonly [number, number])[]): string =>
    [[x, y], ...corners].map((corner) => corner.join(",")).join(" ")
  if ((isLeft && isAbove) || (isRight && isBelow)) return join([right, top], [left, bottom])
  if ((isRight && isAbove) || (isLeft && isBelow)) return join([left, top], [right, bottom])
  if (isLeft) return join([left, top], [left, bottom])
  if (isRight) return join([right, top], [right, bottom])
  if (isAbove) return join([left, top], [right, top])
  if (isBelow) return join([left, bottom], [right, bottom])
  return null
}
