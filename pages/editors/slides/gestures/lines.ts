/*
 * Geometry of lines given by their two ends: length, box, fitting to a changed box and
 * straightening. It holds no state and knows no unit, so a tolerance must be in the unit of the
 * points.
 */
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { LineEnds } from "./Gesture.ts"

const STRAIGHT_STEP = Math.PI / 4

export const distance = (from: SlidePoint, to: SlidePoint): number =>
  Math.hypot(to.x - from.x, to.y - from.y)

export const lineLength = ({ start, end }: LineEnds): number => distance(start, end)

/** The box around both ends. */
export const lineBox = ({ start, end }: LineEnds): SlideBounds => ({
  x: Math.min(start.x, end.x),
  y: Math.min(start.y, end.y),
  width: Math.abs(end.x - start.x),
  height: Math.abs(end.y - start.y)
})

/** The ends of a line whose box has become another one. */
export function fitLineEnds(
  { start, end }: LineEnds,
  from: SlideBounds,
  to: SlideBounds
): LineEnds {
  // The box of an upright line has no width; a factor of 1 avoids dividing by zero and just shifts
  // it.
  const scaleX = from.width === 0 ? 1 : to.width / from.width
  const scaleY = from.height === 0 ? 1 : to.height / from.height
  const fit = ({ x, y }: SlidePoint): SlidePoint => ({
    x: to.x + (x - from.x) * scaleX,
    y: to.y + (y - from.y) * scaleY
  })
  return { start: fit(start), end: fit(end) }
}

/** The nearest end that makes a line level, upright or diagonal. */
export function straightenedEnd(from: SlidePoint, to: SlidePoint): SlidePoint {
  const angle = Math.round(Math.atan2(to.y - from.y, to.x - from.x) / STRAIGHT_STEP) * STRAIGHT_STEP
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
  // Projecting onto the rounded direction gives the closest point on it, where keeping the length
  // would not. From 0, 0 to 100, 6 the angle rounds to 0 and the end becomes 100, 0.
  const length = (to.x - from.x) * cos + (to.y - from.y) * sin
  return { x: from.x + length * cos, y: from.y + length * sin }
}

export const isStraightLine = (from: SlidePoint, to: SlidePoint, tolerance: number): boolean =>
  distance(straightenedEnd(from, to), to) <= tolerance
