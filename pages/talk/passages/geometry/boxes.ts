/** In pixels of the window. */
export interface Box {
  readonly top: number
  readonly left: number
  /**
   * Measured from the left edge of the window, as in a DOMRect, not from the right as in CSS.
   */
  readonly right: number
  readonly bottom: number
}

/** Cuts nothing off. */
export const UNCLIPPED: Box = {
  top: -Infinity,
  left: -Infinity,
  right: Infinity,
  bottom: Infinity
}

/** Null where they share nothing. */
export function intersectBoxes(one: Box, other: Box): Box | null {
  const top = Math.max(one.top, other.top)
  const left = Math.max(one.left, other.left)
  const right = Math.min(one.right, other.right)
  const bottom = Math.min(one.bottom, other.bottom)
  // Boxes that merely touch share nothing, so a result always has some width and height.
  return top < bottom && left < right ? { top, left, right, bottom } : null
}

/** What lies outside comes to the nearest edge. */
export function clampBox(box: Box, bounds: Box): Box {
  // A box wholly outside is flattened onto the edge: with bounds ending at 40, a top of 50 and a
  // bottom of 70 both become 40.
  const toHeight = (value: number) => Math.min(Math.max(value, bounds.top), bounds.bottom)
  const toWidth = (value: number) => Math.min(Math.max(value, bounds.left), bounds.right)
  return {
    top: toHeight(box.top),
    bottom: toHeight(box.bottom),
    left: toWidth(box.left),
    right: toWidth(box.right)
  }
}

/** The smallest box that holds all. */
export function unionBoxes(boxes: readonly (Box | null | undefined)[]): Box | null {
  // Stays null for an empty list or one without boxes, which lets callers go on with `??`.
  let union: Box | null = null
  for (const box of boxes) {
    if (!box) continue
    union = union
      ? {
          top: Math.min(union.top, box.top),
          left: Math.min(union.left, box.left),
          right: Math.max(union.right, box.right),
          bottom: Math.max(union.bottom, box.bottom)
        }
      : box
  }
  return union
}
