export const EDGE_SIZE_PX = 48
export const MAX_STEP_PX = 12

interface ScrolledArea {
  readonly pointerY: number
  readonly top: number
  readonly bottom: number
}

/** By how many pixels the area scrolls in one frame of a drag; less than 0 is up. */
export function getDragAutoScrollStep({ pointerY, top, bottom }: ScrolledArea): number {
  if (pointerY < top || pointerY > bottom) return 0
  const stepAt = (distance: number): number =>
    Math.ceil(MAX_STEP_PX * (1 - distance / EDGE_SIZE_PX))
  if (pointerY - top < EDGE_SIZE_PX) return -stepAt(pointerY - top)
  return bottom - pointerY < EDGE_SIZE_PX ? stepAt(bottom - pointerY) : 0
}
