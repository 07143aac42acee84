import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"

/** A place of the window, on a slide that is drawn in this frame. */
export const toSlidePoint = (
  { width, height }: Pick<SlideState, "width" | "height">,
  frame: Pick<DOMRect, "left" | "top" | "width" | "height">,
  { clientX, clientY }: { readonly clientX: number; readonly clientY: number }
): SlidePoint => ({
  x: ((clientX - frame.left) / frame.width) * width,
  y: ((clientY - frame.top) / frame.height) * height
})

/** Whether an element's box, turned as it is, lies under a point. */
export function isInside(
  { bounds, rotation }: Pick<ElementState, "bounds" | "rotation">,
  { x, y }: SlidePoint
): boolean {
  if (!bounds) return false
  const centreX = bounds.x + bounds.width / 2
  const centreY = bounds.y + bounds.height / 2
  const angle = (-rotation * Math.PI) / 180
  const [dx, dy] = [x - centreX, y - centreY]
  const across = dx * Math.cos(angle) - dy * Math.sin(angle)
  const along = dx * Math.sin(angle) + dy * Math.cos(angle)
  return Math.abs(across) <= bounds.width / 2 && Math.abs(along) <= bounds.height / 2
}
