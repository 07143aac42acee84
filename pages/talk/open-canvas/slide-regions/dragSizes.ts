import type { Point, Size } from "./Box.ts"

interface FrameDrag {
  /** In pixels of the drawn slide. */
  readonly start: Point
  readonly current: Point
}

/** The same drag, held to a square that stays on the slide. */
export function squareFrameDrag({ current, start }: FrameDrag, rendered: Size): FrameDrag {
  const across = getReach(start.x, current.x, rendered.width)
  const down = getReach(start.y, current.y, rendered.height)
  const side = Math.min(Math.max(across.distance, down.distance), across.room, down.room)
  return {
    start,
    current: { x: start.x + across.direction * side, y: start.y + down.direction * side }
  }
}

function getReach(start: number, current: number, size: number) {
  const isBack = current < start
  return {
    direction: isBack ? -1 : 1,
    distance: Math.abs(current - start),
    room: isBack ? start : size - start
  }
}

/** Which way a handle pulls. 0 where it leaves a side as it is. */
export interface HandleAxes {
  readonly horizontal: number
  readonly vertical: number
}

/** One factor for both sides. At a corner the one that changes more. */
export function proportionalScale(
  { horizontal, vertical }: HandleAxes,
  scaleX: number,
  scaleY: number
): number {
  if (vertical === 0) return scaleX
  if (horizontal === 0) return scaleY
  return Math.abs(scaleX - 1) >= Math.abs(scaleY - 1) ? scaleX : scaleY
}
