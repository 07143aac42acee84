/** All in pixels. */
const DROPDOWN_MIN_WIDTH = 120
/**
 * The picker sets this same height on the list; placing it above the field relies on that.
 */
export const DROPDOWN_HEIGHT = 224
export const VIEWPORT_PADDING = 8
const GAP = 4

export interface DropdownPosition {
  readonly left: number
  readonly top: number
  readonly width: number
}

/** Below its field, or above where only there is room. */
export function getDropdownPosition(
  anchor: Pick<DOMRect, "left" | "top" | "bottom" | "width">
): DropdownPosition {
  const width = Math.max(anchor.width, DROPDOWN_MIN_WIDTH)
  const rightmost = innerWidth - width - VIEWPORT_PADDING
  const below = anchor.bottom + GAP
  // In a window 600 high, a field from 364 to 400 would put the list at 404 to 628. That is too
  // low, and 364 exceeds 224, so its top becomes 364 - 4 - 224 = 136.
  const isAbove = below + DROPDOWN_HEIGHT > innerHeight && anchor.top > DROPDOWN_HEIGHT
  return {
    width,
    left: Math.max(VIEWPORT_PADDING, Math.min(anchor.left, rightmost)),
    top: isAbove ? anchor.top - GAP - DROPDOWN_HEIGHT : below
  }
}
