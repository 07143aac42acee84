/*
 * Turns a free drag into a square one that keeps its start and its directions. The longer reach
 * sets the side, and the room left on either axis limits it.
 */
import type { SlidePoint } from "#shared/records/presentations/choices.ts"

interface FrameDrag {
  readonly start: SlidePoint
  readonly current: SlidePoint
}

interface Size {
  readonly width: number
  readonly height: number
}

/** The same drag, held to a square that stays on the slide. */
export function squareFrameDrag({ current, start }: FrameDrag, slide: Size): FrameDrag {
  const across = getReach(start.x, current.x, slide.width)
  const down = getReach(start.y, current.y, slide.height)
  // From (50, 50) to (90, 60) on a large slide, reaches of 40 and 10 give a side of 40.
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
